/*
 * Two players of clips that write their pictures as poses onto the tree below their object. The
 * Animator runs one clip at a time: triggers wait by name, update() moves the time on, and the end
 * of a clip calls its action before the next trigger gets its turn. The Skeleton keeps numbered
 * tracks, each with its own time and queue, and signals every end. Both hold bare pointers into
 * the set that their ClipsSetting has loaded, so changing the set has to drop these pointers too.
 */
#include "engine/widgets/animator.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/stage.h"
#include "engine/widgets/clips.h"
#include "engine/world/object.h"

REGISTER_COMPONENT(Animator);
REGISTER_COMPONENT(Skeleton);

void ClipsSetting::operator=(std::string name) {
    Setting::operator=(std::move(name));
    loaded_ = nullptr;
}

const std::shared_ptr<const Clips>& ClipsSetting::loaded() const {
    if (!loaded_) loaded_ = Clips::load(get(), home_.get());
    return loaded_;
}

bool ClipsSetting::set(std::string_view name) {
    *this = std::string(name);
    // Has to stand before loaded(), which looks in this bundle first. The assignment above has
    // already dropped the old set, so the check reads the new one.
    home_ = Bundle::asking;
    return name.empty() || !loaded()->all.empty();
}

void ClipsSetting::copy(const Binding& from, const Counterpart& counterpart) {
    Setting::copy(from, counterpart);
    home_ = static_cast<const ClipsSetting&>(from).home_;
    loaded_ = static_cast<const ClipsSetting&>(from).loaded_;
}

void Animator::load(std::string_view name) {
    clips = std::string(name);
    // It points into the old set, which this component no longer keeps alive. Triggers and numbers
    // outlast the change.
    clip_ = nullptr;
    playing_ = false;
}

void Animator::shown() {
    for (const Clip& clip : clips.loaded()->all)
        if (clip.start && !playing_) return begin(clip);
}

// The first picture shows at once, so that nothing flashes up in its old place before the next frame.
void Animator::begin(const Clip& clip) {
    clip_ = &clip;
    time_ = 0;
    playing_ = true;
    clip.show(object(), 0);
}

void Animator::setTrigger(std::string_view name) {
    if (std::ranges::find(triggers_, name) == triggers_.end()) triggers_.emplace_back(name);
    // With nothing playing, the first test spares the look at clip_, which may be null. A trigger
    // without a clip of its name stays in the list and interrupts nothing.
    if (!playing_ || clip_->loop || clip_->cut) beginNext();
}

void Animator::play(std::string_view name) {
    triggers_.clear();
    if (const Clip* clip = clips.loaded()->find(name)) begin(*clip);
}

void Animator::resetTrigger(std::string_view name) {
    std::erase_if(triggers_, [=](auto& set) { return set == name; });
}

bool Animator::hasClip(std::string_view name) const { return clips.loaded()->find(name); }

void Animator::beginNext() {
    for (std::size_t i = 0; i < triggers_.size(); i++)
        if (const Clip* clip = clips.loaded()->find(triggers_[i])) {
            triggers_.erase(triggers_.begin() + i);
            return begin(*clip);
        }
}

void Animator::setFloat(std::string_view name, float value) { numbers_[std::string(name)] = value; }

std::string_view Animator::stateName() const {
    return clip_ ? std::string_view(clip_->state) : std::string_view();
}

void Animator::update(float seconds) {
    if (!playing_) return;
    const Clip& clip = *clip_;
    // A number below zero counts as zero, so the clip stands still instead of running backwards.
    if (auto speed = numbers_.find(clip.speed); speed != numbers_.end())
        seconds *= std::max(speed->second, 0.0f);
    time_ += seconds;
    clip.show(object(), std::min(time_, clip.seconds));
    if (time_ < clip.seconds) return;
    if (clip.loop && clip.seconds > 0) {
        // The rest carries over: with a length of 0.5, a time of 0.6 goes on from 0.1. A loop
        // without length ends below like any other clip.
        time_ = std::fmod(time_, clip.seconds);
        return;
    }
    // Before the action, so that a trigger set by it begins at once. The test after the call then
    // leaves such a new clip alone, and the Ref tells whether the animator outlived the action.
    playing_ = false;
    auto keep = clips.loaded();  // the action may load other clips
    Ref<Animator> self = this;
    if (!clip.call.empty()) callAction(object(), clip.call);
    if (self && !playing_) beginNext();
}

void Skeleton::load(std::string_view name) {
    clips = std::string(name);
    // The tracks point into the old set, and their queues name its clips.
    tracks_.clear();
}

float Skeleton::play(std::string_view name, bool loop, int track) {
    const Clip* clip = clips.loaded()->find(name);
    // Replaces the whole track, its queue too, even when there is no such clip.
    tracks_[track] = {clip, loop, 0, {}};
    if (!clip) return 0;
    clip->show(object(), 0);
    return clip->seconds;
}

void Skeleton::queue(std::string_view name, bool loop, double delay, int track) {
    if (!tracks_[track].clip && delay <= 0) play(name, loop, track);
    else tracks_[track].queue.push_back({std::string(name), loop, float(delay)});
}

void Skeleton::clear(int track) { tracks_.erase(track); }
void Skeleton::toSetupPose() { Clips::rest(object()); }

void Skeleton::mirror(bool on) {
    Vec3 scale = object().scale();
    scale.x = on ? -std::abs(scale.x) : std::abs(scale.x);
    object().setScale(scale);
}

Object* Skeleton::bone(std::string_view name) const { return object().findBelow(name); }

Vec3 Skeleton::bonePosition(std::string_view name) const {
    glm::vec4 at(0, 0, 0, 1);
    const Object* found = bone(name);
    // From the bone up through all parents, each with its pose, as the point starts in the bone's
    // own space. An unknown name gives the place of the skeleton's object.
    for (const Object* node = found ? found : &object(); node; node = node->parent()) {
        Look look{.world = node->matrix()};
        if (const Pose* pose = node->get<Pose>()) pose->shape(look);
        at = look.world * at;
    }
    return at;
}

void Skeleton::update(float seconds) {
    // The numbers are copied, as a listener of onComplete may clear or add tracks, or destroy the
    // skeleton, in the middle of the loop.
    std::vector<int> tracks;
    for (auto& [track, playing] : tracks_) tracks.push_back(track);
    Ref<Skeleton> self = this;
    for (int track : tracks)
        if (self && tracks_.contains(track)) advance(track, seconds * timeScale);
}

void Skeleton::advance(int number, float seconds) {
    Track& track = tracks_[number];
    const Clip* clip = track.clip;
    float length = clip ? std::max(clip->seconds, 1e-6f) : 0;  // one without any length still ends
    // True in the one step that crosses the end: time runs on beyond it, which also measures the
    // delay of the next in the queue.
    bool ends = clip && track.time < length && track.time + seconds >= length;
    track.time += seconds;
    if (clip) clip->show(object(), std::min(track.time, length));

    bool nextIsDue = !track.queue.empty() && track.time >= length + track.queue.front().in;
    if (nextIsDue) {
        // Taken out first, because play() empties the track; what is left goes back behind the new
        // clip.
        auto queue = std::move(track.queue);
        play(queue.front().name, queue.front().loop, number);
        tracks_[number].queue.assign(queue.begin() + 1, queue.end());
    } else if (ends && track.loop && track.queue.empty()) {
        track.time = std::fmod(track.time, length);
    }
    // Last of all, since a listener may remove this track or the skeleton itself.
    if (ends) onComplete(std::string(clip->name));
}
