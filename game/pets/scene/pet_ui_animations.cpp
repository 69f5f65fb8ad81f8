// What the pet screen plays after the server has said yes.
#include "engine/world/timer.h"
#include "game/data/table_manager.h"
#include "game/hud/counters/star_controller.h"
#include "game/pets/experience_bar.h"
#include "game/pets/level_up_show.h"
#include "game/pets/pet_manager.h"
#include "game/pets/scene/pet_cell_item_controller.h"
#include "game/pets/scene/pet_ui_controller.h"
#include "game/rewards/cells/place_view.h"
#include "game/ui/locale/locale_manager.h"

Flow<> PetUIController::showEatFoodAnim(ItemType foodType) {
    constexpr double flight = 0.75;
    const bool isCommon = foodType == ItemType::PetFoodComm;
    Image& icon = placeView<Image>(petFlyFoodPrefab.get(), *animLayer);
    Object& food = icon.object();
    if (isCommon) icon.setSprite("pet_icon_food");
    // The food starts from the button that was used, the bought or the free one.
    food.setWorldPosition((isCommon ? *foodImage : freeFoodImg->object()).worldPosition());
    food.setScale(0.8f);
    frontCell().petEatFood();

    // These three run beside the path and take just as long. Only the path is awaited, and the
    // food is destroyed when all four are done.
    scaleTo(food, 0.4f, flight).ease(Ease::InOutSine);
    fadeTo(icon, 0.1f, flight).ease(Ease::InExpo);
    turnTo(food, {0, 0, 360}, flight);
    // The first point is the end of the path, the pet's mouth; the other two only bend it.
    const std::vector<Vec3> bend{frontCell().geteMousePos(), stage->toWorld({-10, -440, 0}),
                                 stage->toWorld({300, 80, 0})};
    co_await pathTo(food, bend, flight).ease(Ease::InOutSine);
    food.destroy();

    playOnPet(petEatFoodPrefab.get(), *frontCell().petNode);
    scaleTo(*hungryNode, 0.0f, 0.2);
    // Reads the hunger anew, so that the idle after the meal is already that of a fed pet.
    frontCell().refreshPetInfo();
    co_await seconds(0.1);
    co_await expBar->catchStars(*animLayer, frontCell().getPetPos() + Vec3(1.5f, 0.3f, 0),
                                stage->toWorld({310, 150, 0}), stage->toWorld({190, 510, 0}));
}

// Ends when the fourth of the five has landed.
Flow<> PetUIController::showEatExpAnim() {
    constexpr double flight = 0.8, gap = 0.1;
    const Vec3 from = expImage->worldPosition(), to = expBar->place();
    frontCell().petEatExp();
    for (int i = 0; i < 5; ++i) {
        if (i > 0) co_await seconds(gap);
        Image& icon = placeView<Image>(petFlyExpPrefab.get(), *animLayer);
        Object& drop = icon.object();
        drop.setWorldPosition(from);
        pathTo(drop, {to, {from.x, (from.y + to.y) / 2, 0}, {from.x, to.y, 0}}, flight).ease(Ease::Linear);
        scaleTo(drop, 0.4f, flight).ease(Ease::InQuad);
        fadeTo(icon, 0.1f, flight).ease(Ease::InExpo);
        turnTo(drop, {0, 0, 30}, flight).ease(Ease::InOutSine);
        // Each drop has to remove itself, because the flow ends before the last one has landed.
        drop.destroyAfter(flight);
    }
    // The drops start at 0, 0.1, 0.2, 0.3 and 0.4 seconds and fly for 0.8. Another 0.7 after the
    // last start makes 1.1, when the drop from 0.3 lands; the last one lands at 1.2, while the bar
    // is filling already.
    co_await seconds(flight - gap);
}

// From the record that is still shown to the server's. One show stands for any number of levels.
Flow<> PetUIController::progressAnim(int diffStar) {
    const auto grown = PetManager::Instance().getPetInfo(petShowId);
    // Within the same level the bar just moves on to the new value, and diffStar is not used.
    if (grown->level == petInfo->level) co_return co_await expBar->fillUpTo(grown->curExp);
    // The bar runs full only once, even over several levels; refreshPetInfo then shows the level
    // and the value that were reached.
    co_await expBar->fillUp();
    scaleTo(*hungryNode, 0.0f, 0.2);  // the show needs its place

    LevelUp news{.level = grown->level,
                 .stars = diffStar,
                 .starTarget = starCtrl->starFlyToHolder->worldPosition(),
                 .effect = petLevelUpText(petShowId, grown->level)};
    news.onTitle = [this] {
        frontCell().petUpgrade();
        after(*this, 0.25, [this] { playOnPet(petLvUpEffectPrefab.get(), *frontCell().petNode); });
    };
    // The counter waits until the show has counted its stars, so it does not run ahead of them.
    news.onStarsCounted = [this] { starCtrl->Refresh(); };
    co_await levelUp->play(LevelUpShow::ofFeeding, news);
}

Flow<> PetUIController::showPetActiveAnim() {
    co_await scaleTo(skillCDLabel->object(), 1.4f, 0.2);
    co_await scaleTo(skillCDLabel->object(), 1.0f, 0.1);
    activeEffectObj->setActive(true);
    co_await seconds(0.45);
    // Off again, so that the next meal can switch the effect on anew.
    activeEffectObj->setActive(false);
}

Flow<> PetUIController::showUnlockAnim() {
    if (const auto texts = TableManager::getPetDesCfg(petShowId))
        nameUnlockLabel->setText(LocaleManager::L(texts->petName));
    // The three appear a quarter of a second apart, the heading with a stronger bounce. The button
    // to collect comes last, so the news is complete before the player can put it away.
    for (Object* node : {&*congratulationNode, &*nameUnlockNode, &*unlockTipLabel}) {
        popIn(*node, 0.25, node == congratulationNode.get() ? 1.4f : 1.2f, 0.2);
        co_await seconds(0.25);
    }
    co_await popIn(*collectNode);
}

Flow<> PetUIController::petChangeAnim() {
    constexpr double duration = 0.5;
    for (Object* mark : {&*hungryNode, &*selectNode, &*selectedNode}) {
        // refreshPetInfo may still be scaling these marks up to 1 when the pet is changed again
        // soon; without this the two tweens would pull against each other.
        killTweens(*mark);
        scaleTo(*mark, 0.0f, 0.2);
    }
    // Every cell moves, not just the two that change places. None is awaited by itself, as one
    // wait of the same length covers them all.
    for (int id = 1; id <= PetManager::petMax; ++id) {
        moveTo(petCells[id - 1]->object(), placeOfCell(id), duration);
        scaleTo(petCells[id - 1]->object(), scaleOfCell(id), duration);
    }
    co_await seconds(duration);
}
