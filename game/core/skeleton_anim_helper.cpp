/*
 * Checks that there is a view, then hands the animation on to it. The forms that take an Object
 * look up its Skeleton first, and the short forms fill in track 0 and no loop. A missing view is
 * logged and the call dropped, so its callback isn't called either.
 */
#include "game/core/skeleton_anim_helper.h"

#include "engine/base/log.h"
#include "engine/widgets/animator.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"

namespace {

bool isThere(const Skeleton* view) {
    if (!view) logWarning("skeleton is null");
    return view != nullptr;
}

Skeleton* skeletonOf(Object& object) {
    auto* view = object.get<Skeleton>();
    if (!view) logWarning("{} has no skeleton view", object.name());
    return view;
}

// The waiter owns the listening, and the listener holds the waiter, so neither goes before the
// event comes. Its life ends at the first event, which makes the callback a single one even for a
// loop. That happens before the callback runs, as the callback may itself play an animation and
// wait for the next end.
void atNextEnd(Skeleton& view, SkeletonAnimHelper::Callback callback) {
    struct Waiter : Entity {
        using Entity::endLife;
    };
    const auto waiter = std::make_shared<Waiter>();
    view.onComplete.listen(*waiter, [waiter, callback = std::move(callback)](const std::string&) {
        waiter->endLife();
        callback();
    });
}

}  // namespace

void SkeletonAnimHelper::playAnim(Skeleton* view, int trackIndex, std::string_view animName, bool loop,
                                  Callback callback, float timeScale) {
    if (!isThere(view)) return;
    const float length = view->play(animName, loop, trackIndex);
    // The speed belongs to the view, not to the track: a call that leaves it at 1 also resets what
    // an earlier call set for another track.
    view->timeScale = timeScale;
    if (!callback) return;
    if (length > 0) atNextEnd(*view, std::move(callback));
    else after(*view, 0, std::move(callback));  // an animation that isn't there would never end
}

void SkeletonAnimHelper::playAnim(Skeleton* view, std::string_view animName, Callback callback) {
    playAnim(view, 0, animName, false, std::move(callback));
}

void SkeletonAnimHelper::playAnim(Object& object, int trackIndex, std::string_view animName, bool loop,
                                  Callback callback) {
    if (Skeleton* view = skeletonOf(object)) playAnim(view, trackIndex, animName, loop, std::move(callback));
}

void SkeletonAnimHelper::playAnim(Object& object, std::string_view animName, Callback callback) {
    playAnim(object, 0, animName, false, std::move(callback));
}

void SkeletonAnimHelper::addAnim(Skeleton* view, int trackIndex, std::string_view animName, bool loop,
                                 float delay) {
    if (isThere(view)) view->queue(animName, loop, delay, trackIndex);
}

void SkeletonAnimHelper::stopAnim(Skeleton* view, int trackIndex, float /*mixDuration*/) {
    if (isThere(view)) view->clear(trackIndex);  // clips don't blend: the character stays as it stands
}

void SkeletonAnimHelper::stopAnim(Object& object, int trackIndex, float mixDuration) {
    if (Skeleton* view = skeletonOf(object)) stopAnim(view, trackIndex, mixDuration);
}
