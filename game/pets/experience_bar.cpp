/*
 * Shows a pet's experience as a number and as a filled share of what the level needs, and animates
 * both. `show` has to come first, as it sets `needed`, which the label and the bar are measured
 * against. `shownExp` keeps the number on the label, from which the next count starts.
 */
#include "game/pets/experience_bar.h"

#include "game/core/game_util.h"
#include "game/core/util.h"
#include "game/data/records/pet.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/place_view.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(ExperienceBar);

void ExperienceBar::show(const PetInfo& pet) {
    const auto row = TableManager::getPetData(pet.id, pet.level, true);
    // Without a row for this level `needed` is 0, and `shareOf` then gives a full bar.
    needed = row ? row->exp : 0;
    levelLabel->setText(std::to_string(pet.level));
    write(pet.curExp);
    expProgress->setFill(shareOf(pet.curExp));
}

void ExperienceBar::write(std::int64_t exp) {
    shownExp = exp;
    expLabel->setText(Util::toThreeParts(exp) + "/" + Util::toThreeParts(needed));
}

float ExperienceBar::shareOf(std::int64_t exp) const {
    // 50 of 200 gives 0.25, and 300 of 200 stays at 1.
    return needed > 0 ? std::clamp(static_cast<float>(exp) / needed, 0.0f, 1.0f) : 1;
}

Tween ExperienceBar::fillUpTo(std::int64_t exp) {
    const float from = expProgress->fill, to = shareOf(exp);
    // A target below the present fill counts as no difference, never as a negative one.
    const double duration = GameUtil::getDiffPercentTime(std::max(from, to), from);
    fillTo(*expProgress, to, duration).ease(Ease::Linear);
    // Bar and number run linearly for the same time and so keep in step. The caller gets only the
    // tween of the number.
    return countTo(*this, shownExp, exp, duration, [this](std::int64_t count) { write(count); })
        .ease(Ease::Linear);
}

Flow<> ExperienceBar::catchStars(Object& layer, Vec3 from, Vec3 nearStart, Vec3 nearEnd) {
    constexpr double flight = 0.8;
    for (int i = 0; i < 5; ++i) {
        Image& star = placeView<Image>(petFlyStarPrefab.get(), layer);
        Object& node = star.object();
        // The last star starts at 0.48 and lands at 1.28 seconds, after this flow has ended at
        // 0.8.
        const double delay = i * 0.12;
        node.setWorldPosition(from);
        node.setScale(0.0f);
        pathTo(node, {place(), nearStart, nearEnd}, flight).delay(delay).ease(Ease::Linear);
        fadeTo(star, 0.1f, flight).delay(delay).ease(Ease::InExpo);
        // 0.16 to grow, 0.48 to hold and 0.16 to shrink make up the 0.8 seconds of the flight.
        Sequence(node)
            .wait(delay)
            .append(scaleTo(node, 1.0f, 0.16).ease(Ease::Linear))
            .wait(0.48)
            .append(scaleTo(node, 0.0f, 0.16).ease(Ease::Linear));
        node.destroyAfter(delay + flight);
    }
    co_await seconds(flight);
}

std::string petLevelUpText(int petId, int level) {
    const auto texts = TableManager::getPetDesCfg(petId);
    const auto row = TableManager::getPetData(petId, level, true);
    if (!texts || !row) return "";
    return LocaleManager::FillIn(LocaleManager::L(texts->contentLevelUp),
                                 {LocaleManager::Percent(row->skillValue)});
}
