/*
 * Draws one piece of the merge board, counts down its wait and plays its moves. `setEquipInfo` is
 * the entry for new data: it clears what the former state left running, starts or ends the
 * tutorial and redraws the piece, at once or behind a flash. While the piece waits, a timer
 * refreshes the time each second, until the hourglass takes its place. The moves share one tween
 * and the resting place `tilePos`, so a new move first kills the one before it.
 */
#include "game/pets/merge/views/weapon_item_controller.h"

#include "game/analytics/log_manager.h"
#include "game/core/release_order.h"
#include "game/core/time_util.h"
#include "game/hud/effects/effect_manager.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(WeaponItemController);

void WeaponItemController::setEquipInfo(const EquipInfo& info, bool isFinish) {
    equipInfo_ = info;
    // The timer and the endlessly turning hourglass belong to the former state and wouldn't stop
    // by themselves.
    timer.cancel();
    killTweens(*hourGlass);
    hourGlass->setActive(false);
    if (MergeBoard::isWaiting(info)) CheckGuideCountdown();
    else CheckEndGuideCountdown();

    if (!isFinish) return refreshIcon();
    showMergeEffect();
    // The picture changes while the body is scaled to nothing, 0.4 seconds in, so the player never
    // sees the swap itself.
    Sequence(*this)
        .append(scaleTo(*body, 1.2f, 0.2))
        .append(scaleTo(*body, 0.0f, 0.2))
        .call([this] { refreshIcon(); })
        .append(scaleTo(*body, 1.0f, 0.5));
}

void WeaponItemController::refreshIcon() {
    const bool waits = MergeBoard::isWaiting(equipInfo_);
    weaponIcon->setSprite(MergeManager::getWeaponIconName(equipInfo_.itemId));
    weaponIcon->gray = waits;
    levelLabel->setText(std::to_string(MergeManager::levelOf(equipInfo_.itemId)));
    // The hourglass replaces the time, so the two don't show together.
    timeNode->setActive(waits && !hourGlass->isActive());
    timer.cancel();
    if (!waits) return;
    refreshTime();
    timer = every(*this, 1, [this] { refreshTime(); });
}

void WeaponItemController::refreshTime() {
    const auto band = cdStatus();
    // In the `Automatic` band neither icon is touched: the one shown last stays.
    if (band != MergeManager::WaitBand::Automatic) {
        speedIcon->setActive(band == MergeManager::WaitBand::SpeedUp);
        freeIcon->setActive(band == MergeManager::WaitBand::Free);
    }
    const int32_t left = MergeManager::secondsLeft(equipInfo_);
    timeLabel->setText(TimeUtil::getLetterTime(left, false));
    if (left < 1) showHourGlassAnim();
}

void WeaponItemController::showHourGlassAnim() {
    // `refreshTime` calls this at every tick once the time is up; without this test each call
    // would lay another loop over the first.
    if (hourGlass->isActive()) return;
    timeNode->setActive(false);
    hourGlass->setActive(true);
    hourGlass->setAngles(Vec3(0));
    Sequence(*hourGlass)
        .wait(0.5)
        .append(turnTo(*hourGlass, {0, 0, -180}, 0.75))
        .wait(0.5)
        .append(turnTo(*hourGlass, Vec3(0), 0.75))
        .asTween()
        .loop();
}

// `tilePos` is where the piece belongs, not where it is at the moment. `moveToPosition` sets it at
// the start of its move too, so a move that is cut short still leaves the right place to return
// to.
void WeaponItemController::setPosition(Vec2 pos) {
    moving.kill();
    object().setPosition({tilePos = pos, 0});
}

void WeaponItemController::moveToPosition(Vec2 pos, double duration) {
    moving.kill();
    moving = moveTo(object(), {tilePos = pos, 0}, duration);
}

void WeaponItemController::lift() {
    moving.kill();
    object().moveToFront();
    object().setScale(1.3f);
}

void WeaponItemController::putDown() { object().setScale(1.0f); }

void WeaponItemController::showCanMergeAnim(Vec2 aim) {
    constexpr float farthest = 30;
    // The lean goes at most 30 units towards the aim. From (0, 0) to (120, 0) the share is 30 /
    // 120, which gives (30, 0); an aim within 30 units is taken as it is, which also keeps a
    // distance of 0 out of the division.
    const float distance = glm::distance(aim, tilePos);
    const Vec2 lean = distance > farthest ? glm::mix(tilePos, aim, farthest / distance) : aim;
    setPosition(tilePos);
    moving = Sequence(*this)
                 .wait(0.3)
                 .append(moveTo(object(), {lean, 0}, 0.7).ease(Ease::OutSine))
                 .append(moveTo(object(), {tilePos, 0}, 0.3))
                 .wait(0.1)
                 .asTween()
                 .loop();
}

void WeaponItemController::stopCanMergeAnim(bool force) {
    if (force) setPosition(tilePos);
    else moveToPosition(tilePos, 0.1);
}

// Takes 0.6 seconds in all, and the object is destroyed at the end, so nobody may hold a bare
// pointer to it beyond that.
void WeaponItemController::vanishInto(Vec2 aim) {
    moving.kill();
    Sequence(*this)
        .append(moveTo(object(), {aim, 0}, 0.3))
        .append(scaleTo(object(), 1.2f, 0.15))
        .append(scaleTo(object(), 0.0f, 0.15))
        .call([this] { object().destroy(); });
}

void WeaponItemController::showAppearAnim(bool isUpgraded) {
    constexpr double growing = 0.5;
    body->setScale(0.0f);
    timeNode->setActive(false);
    // The wait is 1.1 - 0.5 = 0.6 seconds, just as long as `vanishInto` takes, so the new piece
    // starts to grow when the old ones are gone. The time stays hidden until the final
    // `refreshIcon`.
    Sequence(*this)
        .wait(mergeSeconds - growing)
        .call([=, this] {
            if (isUpgraded) showMergeEffect();
        })
        .append(scaleTo(*body, 1.0f, growing))
        .call([this] { refreshIcon(); });
}

void WeaponItemController::showMergeEffect() {
    if (Object* flash = EffectManager::Instance().getEffectObject("Effect/Prefab/merge", &object()))
        flash->destroyAfter(1);
}

void WeaponItemController::CheckGuideCountdown() {
    const bool isFirst = !GuideUtil::IsGuideFinished(GuideStep::EquipCountdown);
    const GuideStep step = isFirst ? GuideStep::EquipCountdown : GuideStep::EquipCountdown2;
    // A tap on a longer wait would be refused again and again, with all requests behind it.
    const bool canFinish = cdStatus() != MergeManager::WaitBand::SpeedUp;
    // A piece that is already being pointed at isn't started again when new data for it comes in.
    if (!guidedStep.empty() || !canFinish || GuideUtil::IsGuideFinished(step)) return;
    // Marked before anything shows, so that another waiting piece gets the second step and not the
    // first one again.
    GuideUtil::SetGuideFinished(step);
    guidedStep = isFirst ? "free1" : "free2";
    guiding = run(*this, guideCountdown(isFirst));
}

Flow<> WeaponItemController::guideCountdown(bool explains) {
    // Touches are locked until this coroutine ends, so the player can't tap in the half second
    // before the pointer stands.
    const Hold lock = UIManager::Instance().LockTouches();
    co_await seconds(0.5);
    UIGuider& guider = UIGuider::Instance();
    guider.Hide();
    if (!explains) co_return pointAtFreeFinish();
    guider.GuideRect(object(), {.touchToHide = false});
    guider.GuideDialog(GuideDialogId::EquipCountdown, true, [piece = Ref(*this)] {
        if (piece) piece->pointAtFreeFinish();
    });
}

void WeaponItemController::pointAtFreeFinish() {
    UIGuider::Instance().GuideRect(object(), {.pointer = GuidePointer::Hand, .scale = 0.7f},
                                   [piece = Ref(*this)] {
                                       if (!piece) return;
                                       // The tutorial ends before the board handles the tap, so
                                       // the pointer is gone by the time the board reacts.
                                       piece->CheckEndGuideCountdown();
                                       if (auto* screen = piece->object().inParents<MergeMainController>())
                                           screen->OnClickItemFree(*piece);
                                   });
}

// Reached from the tap, from new data without a wait and from the destruction. Whichever comes
// first empties `guidedStep`, so the step is logged once.
void WeaponItemController::CheckEndGuideCountdown() {
    if (guidedStep.empty()) return;
    guiding.stop();
    LogManager::Instance().LogNewbie(std::exchange(guidedStep, {}));
    UIGuider::Instance().Hide();
}

void WeaponItemController::destroyed() {
    // During the release at a restart the log and the guide are left alone, since they may be
    // going away too.
    if (!ReleasedAtRestart::isReleasing()) CheckEndGuideCountdown();
}
