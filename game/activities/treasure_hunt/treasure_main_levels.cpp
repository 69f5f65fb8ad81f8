/*
 * Plays the doors and the two ways on from a cleared level: the next room, or the grand reward and
 * the end of the screen. changeToNextLevel swaps the room behind closed doors, sets the strip back
 * to how it stood, and then plays the step forward marker by marker. The markers are changed by
 * hand in between, and refreshLevel settles them at the end. Both ways use passLevel for the tick.
 */
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/activities/treasure_hunt/treasure_popups.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/ui_manager.h"

// Local y to which progressAnim returns the strip after its turn near the prize.
static constexpr float stripRestsAt = -50;

static Tween bump(Object& node) {
    node.setActive(true);
    return Sequence(node).append(scaleTo(node, 1.2f, 0.3)).append(scaleTo(node, 1, 0.2));
}

// The doors slam, `cover` changes what lies behind them, and they open again.
Flow<> TreasureMainController::changeSceneAnim(std::function<void()> cover) {
    const Hold lock = UIManager::Instance().LockTouches();
    // The doors start half a screen from the middle: at a height of 2000, y 1000 and -1000.
    const float away = DeviceHelper::Instance().getUIScreenSize().y / 2;
    Object &up = *view->sceneUp, &down = *view->sceneDown;
    // Only the lower door's tween is returned; the upper one takes the same time, so waiting for
    // one covers both.
    const auto moveDoors = [&](float upY, float downY, double time) {
        moveYTo(up, upY, time);
        return moveYTo(down, downY, time);
    };
    up.setPosition({0, away, 0});
    down.setPosition({0, -away, 0});
    for (Object* door : {&up, &down}) door->setActive(true);
    for (const Ref<Image>& flash : view->sceneEffect) {
        flash->setAlpha(0);
        // Runs by itself beside the doors; its wait of 0.15 s is the time they need to meet.
        Sequence(*this)
            .wait(0.15)
            .append(fadeTo(*flash, 1, 0.05))
            .append(fadeTo(*flash, 0.2f, 0.15))
            .append(fadeTo(*flash, 1, 0.2))
            .append(fadeTo(*flash, 0, 0.5));
    }
    co_await moveDoors(-250, 0, 0.15);
    // A recoil: each door gives way by 6 and returns.
    co_await moveDoors(-244, -6, 0.07);
    co_await moveDoors(-250, 0, 0.07);
    playSound("change_scene");
    // By now the doors are shut, so cover can change the room without being seen.
    cover();
    co_await seconds(0.8);
    co_await moveDoors(away, -away, 0.3);
    co_await seconds(0.1);
    for (Object* door : {&up, &down}) door->setActive(false);
}

Flow<> TreasureMainController::changeToNextLevel() {
    const Hold lock = UIManager::Instance().LockTouches();
    // The places are noted before showProgressPre moves these nodes away, as the slide back at the
    // end needs them.
    const std::pair<Object*, Vec3> controls[] = {{&*view->bagNode, view->bagNode->position()},
                                                 {&*view->hammerRoot, view->hammerRoot->position()},
                                                 {&*view->backNode, view->backNode->position()},
                                                 {&*view->infoNode, view->infoNode->position()}};
    refreshLabel();
    co_await seconds(0.3);
    co_await changeSceneAnim([&] {
        // clearJarInfo comes first, so that refreshUI doesn't build the new room from the old
        // jars. showProgressPre comes after both, as it needs the new _levelIndex.
        if (_activity) _activity->clearJarInfo();
        refreshUI();
        showProgressPre();
        for (const auto& [node, place] : controls) node->setActive(false);
    });
    co_await seconds(jarShowAnim());
    co_await progressAnim();

    for (const auto& [node, place] : controls) {
        node->setActive(true);
        moveTo(*node, place, 0.35);
    }
    // The moves above aren't awaited; this waits out the same 0.35 s.
    co_await seconds(0.35);
    refreshLevel();
}

// The strip as it was before the level was cleared, and nothing else beside the jars.
void TreasureMainController::showProgressPre() {
    // levelsShown starts no later than one level back, so from level 1 on the cleared level is in
    // view: at level 3 of 10, the marker of level 2 becomes current again.
    if (TreasureLevelItem* cleared = markerOf(_levelIndex - 1)) {
        cleared->curImage->setActive(true);
        cleared->passNode->setActive(false);
    }
    if (TreasureLevelItem* next = markerOf(_levelIndex)) next->curImage->setActive(false);
    for (Object* node : {&*view->bagNode, &*view->hammerRoot})
        node->setPosition({node->position().x, -200, 0});
    view->backNode->setPosition({-400, view->backNode->position().y, 0});
    view->infoNode->setPosition({400, view->infoNode->position().y, 0});
    view->rewardRoot->setScale(0.0f);
    view->levelRoot->setAlpha(0);
}

Flow<> TreasureMainController::progressAnim() {
    Object &strip = view->levelRoot->object(), &prize = *view->rewardRoot;
    strip.setWorldPosition({strip.worldPosition().x, prize.worldPosition().y - 0.7f, 0});
    strip.setScale(0.0f);
    fadeTo(*view->levelRoot, 1, 0.5);
    co_await passLevel(_levelIndex - 1);

    if (TreasureLevelItem* next = markerOf(_levelIndex)) {
        playBurst("daily_bonus_boom", next->object(), next->object().worldPosition(), 0.4f);
        co_await bump(*next->curImage);
    }
    co_await seconds(0.3);
    scaleTo(strip, 1, 0.3);
    co_await moveYTo(strip, stripRestsAt, 0.3);
    co_await scaleTo(prize, {1.1f, 0.9f, 1}, 0.2).delay(0.2);
    co_await scaleTo(prize, {0.9f, 1.1f, 1}, 0.13);
    co_await scaleTo(prize, 1, 0.25);
}

// The strip comes forward, and that level gets its tick.
Flow<> TreasureMainController::passLevel(int level) {
    Object& strip = view->levelRoot->object();
    co_await scaleTo(strip, 1.3f, 0.5);
    co_await scaleTo(strip, 1, 0.18);
    // Left enlarged; progressAnim takes it back to 1.
    co_await scaleTo(strip, 1.15f, 0.3);
    AudioManager::Instance().playEffectSound("dailybonus_star");
    if (TreasureLevelItem* marker = markerOf(level)) {
        marker->curImage->setActive(false);
        co_await bump(*marker->passNode);
    }
}

Flow<> TreasureMainController::showGrandReward(Items grandReward) {
    logReward("grand_reward");
    // Released by hand further down, so that the final popup can be tapped.
    Hold lock = UIManager::Instance().LockTouches();
    view->blackImage->object().setActive(true);
    view->blackImage->setAlpha(0);
    fadeTo(*view->blackImage, 0.7f, 0.4);
    worldMoveYTo(view->levelRoot->object(), view->rewardRoot->worldPosition().y - 0.7f, 0.5);
    co_await passLevel(_levelCount - 1);

    view->boxEffect->setActive(true);
    playSound("grand_reward");
    co_await scaleTo(*view->boxNode, 1.2f, 0.3);
    co_await seconds(0.7);
    fadeTo(*view->blackImage, 0, 0.3);
    fadeTo(*view->levelRoot, 0, 0.3);
    co_await scaleTo(*view->boxNode, 0.1f, 0.3);
    view->boxNode->setActive(false);

    lock.release();
    if (_activity)
        co_await closed(TreasureFinalBoxController::createAndpopup(
            _activity->getViewPath("FinalBoxPop"), view->bagNode->worldPosition(), grandReward));
    refreshLabel();
    co_await seconds(0.5);
    // Goes through Close rather than the base, so the doors run and a bag that still holds
    // something is claimed.
    Close();
}
