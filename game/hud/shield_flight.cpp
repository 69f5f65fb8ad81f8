/*
 * Flies a number of shields from the bar to one end point and fills the empty places there. start
 * creates an object that owns the whole flight; its lead flow shows one large shield, sends the
 * small ones ahead and follows as the last. Each landing goes through arrive, which fills a place
 * or breaks the shield. The object then removes itself shortly after the large one has landed.
 */
#include "game/hud/shield_flight.h"

#include "engine/widgets/animator.h"
#include "engine/widgets/widgets.h"
#include "game/content/audio_manager.h"
#include "game/core/skeleton_anim_helper.h"
#include "game/hud/effects/effect_manager.h"

namespace {

constexpr double pace = 0.7;  // all times of the flight are multiples of it
constexpr float flyingScale = 0.2f;
constexpr int orderAhead = 12;  // over the mask and the rays, below the large one

Object* placeEffect(std::string_view name, Object& parent) {
    return EffectManager::Instance().getEffectObject("Effect/Prefab/" + std::string(name), &parent);
}

// What moves of a shield: its mask stays where it is.
Object& bodyOf(Object& shield) {
    const Skeleton* skeleton = shield.inChildren<Skeleton>();
    return skeleton ? skeleton->object() : shield;
}

}  // namespace

void ShieldFlight::start(Object& bar, int count, Vec3 end, std::vector<Ref<Object>> emptyPlaces,
                         std::function<void()> onArrived) {
    // The flows run on this object, not on the caller, so the flight's state lives as long as they
    // do.
    auto& flight = Object::create("ShieldFlight", &bar).add<ShieldFlight>();
    flight.end_ = end;
    flight.emptyPlaces_ = std::move(emptyPlaces);
    run(flight, flight.lead(count, std::move(onArrived)));
}

Flow<> ShieldFlight::lead(int count, std::function<void()> onArrived) {
    Object& shield = createShield();
    Object& body = bodyOf(shield);
    Skeleton* skeleton = body.get<Skeleton>();
    if (Object* light = placeEffect("Shield_light", body)) {
        light->setScale(0);
        scaleTo(*light, 1, 0.3);
    }
    flyAudio_ = AudioManager::Instance().playSound(AudioNames::ShieldAppear);
    // The speed 1 / pace fits the wait below: a clip of one second ends after 0.7. The looping
    // clip is queued behind it and fills the time until take-off.
    SkeletonAnimHelper::playAnim(skeleton, 0, "chuxian", false, {}, 1 / pace);
    SkeletonAnimHelper::addAnim(skeleton, 0, "xunuan", true, 0);
    co_await seconds(pace);

    // With 3 shields the interval is 0.105 seconds: small ones leave at 0 and 0.105, the large one
    // at 0.315. From 5 on it shrinks to 0.035, so that many shields don't take much longer.
    const double interval = (count < 5 ? 0.15 : 0.05) * pace;
    // One fewer than count, as the large shield is the last of them.
    for (int index = 0; index < count - 1; ++index) run(*this, goAhead(index, interval * index));
    co_await seconds(interval * count);

    SkeletonAnimHelper::playAnim(skeleton, 0, "fei", true);
    scaleTo(body, {flyingScale, flyingScale, 1}, 0.8 * pace).ease(Ease::InOutSine);
    if (auto* mask = shield.find("mask") ? shield.find("mask")->get<Image>() : nullptr)
        fadeTo(*mask, 0, pace);
    co_await fly(body, pace);
    shield.destroy();
    // The large one leaves later and flies longer than the small ones, so it lands last and takes
    // the highest index. onArrived can therefore rely on all places being filled.
    arrive(count - 1);

    AudioManager::Instance().stopAudio(flyAudio_);
    object().destroyAfter(1);  // with the last splinters
    onArrived();
}

// The small shield is created before its delay, so it waits in view, already at flying size. Its
// mask is hidden because the large shield brings one of its own.
Flow<> ShieldFlight::goAhead(int index, double delay) {
    Object& shield = createShield();
    Object& body = bodyOf(shield);
    if (Object* mask = shield.find("mask")) mask->setActive(false);
    for (Image* picture : body.allInChildren<Image>()) picture->order = orderAhead;
    placeEffect("Shield_light", body);
    body.setScale({flyingScale, flyingScale, 1});
    SkeletonAnimHelper::playAnim(body.get<Skeleton>(), 1, "fei", true);

    co_await seconds(delay);
    co_await fly(body, 0.9 * pace);
    shield.destroy();
    arrive(index);
}

// Without its view the flight is unseen, and takes its time all the same.
Object& ShieldFlight::createShield() {
    Object* shield = placeEffect("slot_result_shield", object());
    return shield ? *shield : Object::create("shield", &object());
}

// Every shield heads for the same end_, not for its own place. InQuart starts slowly and is
// fastest at the end.
Tween ShieldFlight::fly(Object& shield, double seconds) {
    flyAudio_ = AudioManager::Instance().playSound(AudioNames::ShiledFly);
    return pathTo(shield, {end_, {0.9f, -1.76f, 1}, {1.74f, 2.03f, 1}}, seconds).ease(Ease::InQuart);
}

void ShieldFlight::arrive(int index) {
    // With 2 empty places and 3 shields, indexes 0 and 1 fill places and index 2 breaks at end_. A
    // place that has been destroyed meanwhile gets the sound only.
    const bool fits = index < std::ssize(emptyPlaces_);
    AudioManager::Instance().playSound(fits ? AudioNames::ShieldObtain : AudioNames::ShieldBreak);
    if (!fits) {
        if (Object* splinters = placeEffect("Shield_Sui", object())) splinters->setWorldPosition(end_);
    } else if (const Ref<Object> place = emptyPlaces_[index]) {
        place->setActive(true);
        place->setScale(1.6f);
        scaleTo(*place, 1, 0.3).ease(Ease::OutBack);
    }
}
