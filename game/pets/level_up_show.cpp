/*
 * Plays the celebration as one flow, in which each awaited step holds up the next, while tweens
 * and timers started without `co_await` run beside it. The headline makes way for the effect text
 * only after the stars have had their time to fly. `Pace` holds the times that differ from show to
 * show, and the rest are fixed here.
 */
#include "game/pets/level_up_show.h"

#include <fmt/format.h>

#include "engine/world/timer.h"
#include "game/content/audio_manager.h"
#include "game/hud/effects/flights.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(LevelUpShow);

// By default the node grows to 1.2 in 0.25 seconds and shrinks to 1 in another 0.1.
Tween popIn(Object& node, double seconds, float overshoot, double settle) {
    node.setActive(true);
    node.setScale(0.0f);
    return Sequence(node)
        .append(scaleTo(node, overshoot, seconds))
        .append(scaleTo(node, 1.0f, settle))
        .asTween();
}

// The fade runs by itself for as long as the returned scaling, so waiting for one covers both.
static Tween stamp(Graphic& part, Vec3 fromScale, float fromAlpha, double seconds) {
    part.object().setActive(true);
    part.object().setScale(fromScale);
    part.setAlpha(fromAlpha);
    fadeTo(part, 1, seconds);
    return scaleTo(part.object(), 1.0f, seconds);
}

Flow<> LevelUpShow::play(Pace pace, LevelUp news) {
    const auto sound = [](std::string_view name) { AudioManager::Instance().playEffectSound(name); };
    Object& title = lvupTitleSprite->object();
    // An earlier run ends with the headline transparent and its children inactive, so both are
    // undone before the title shows again.
    headline->setAlpha(1);
    title.setActive(true);
    title.setScale(5.0f);
    lvupTitleSprite->setAlpha(0.5f);
    fadeTo(*lvupTitleSprite, 1, pace.titleIn);
    co_await scaleTo(title, 0.8f, pace.titleIn);
    co_await scaleTo(title, 1.0f, pace.titleSettle);
    if (news.onTitle) news.onTitle();
    co_await seconds(0.5);

    if (pace.levelSounds) sound(AudioNames::GiftBoxReward);
    lvupLabel->setText(LocaleManager::LFormat(EnumTextKey::equip_level, news.level));
    lvupStarLabel->setText(fmt::format("{}x", news.stars));
    stamp(*lvupLabel, Vec3(2), 0.5f, pace.levelIn);
    stamp(*lvupStarLabel, Vec3(2), 0.5f, 0.5);
    // Only the longest of the three is awaited: 0.6 seconds, against 0.5 and at most 0.35 in the
    // paces defined here.
    co_await stamp(*lvupStarImg, Vec3(2), 1, 0.6);
    co_await seconds(1);

    flyStars(news.stars, news.starTarget);
    after(*this, pace.starSoundAt, [sound] { sound(AudioNames::BuildStar); });
    // The timer doesn't hold up the flow. In `ofSkill` its 1.8 seconds are the 1.6 and 0.2 below,
    // so it is due as the headline has faded.
    if (news.onStarsCounted) after(*this, pace.starsCountedAt, news.onStarsCounted);
    co_await seconds(1.6);
    co_await fadeTo(*headline, 0, 0.2);
    for (Object* part : headline->object().children()) part->setActive(false);

    sound(AudioNames::GiftBoxReward);
    lvupCurrentLabel->setText(news.effect);
    co_await stamp(*lvupCurrentLabel, {2, 1, 1}, 0, 0.3);
    co_await seconds(1.5);
    co_await fadeTo(*lvupCurrentLabel, 0, 0.2);
    lvupCurrentLabel->object().setActive(false);
}

void LevelUpShow::flyStars(int count, Vec3 target) {
    for (int i = 0; i < std::min<int>(count, lvupStars.size()); ++i) {
        Image& star = lvupStars[i];
        star.object().setActive(true);
        // Each star starts from the star picture again, wherever an earlier flight has left it.
        star.object().setPosition(lvupStarImg->object().position());
        star.setAlpha(1);
        Flights::starTo(star, i, target, 0.7).onDone([&star] { star.object().setActive(false); });
    }
}
