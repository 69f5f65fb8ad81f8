/*
 * Plays back on the pass's screen how its badges grew from an old total to a new one. Both
 * entries, at opening and after a change, hold a touch lock and end in checkProgress, which fills
 * the bar stage by stage, celebrates each full one and then moves the rows on or, past the last
 * stage, sends spins into the safe. The bar and rows must stand at the old total before that
 * starts, which setLastStatus sees to at opening.
 */
#include "game/activities/battle_pass/battle_pass_bank.h"
#include "game/activities/battle_pass/battle_pass_cell_controller.h"
#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/content/audio_manager.h"
#include "game/core/util.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/effect_manager.h"

Flow<> BattlePassIntroduceController::replayAtOpening(int lastTotal, int total) {
    const Hold lock = UIManager::Instance().LockTouches();
    setLastStatus(lastTotal, total);
    co_await seconds(0.3);
    co_await checkProgress(lastTotal, total);
}

Flow<> BattlePassIntroduceController::showValueChanged(int lastTotal, int total) {
    if (!activity || !activity->isOpen()) co_return;
    const Hold lock = UIManager::Instance().LockTouches();
    // Cleared before the first wait, with the difference already held in the two totals passed in.
    activity->clearChangedValue();
    co_await flyActivityIcons(activity->getFlyIconPrefab(), total - lastTotal, Vec3(0),
                              view->battlePassIcon->worldPosition());
    co_await seconds(0.1);
    co_await checkProgress(lastTotal, total);
}

void BattlePassIntroduceController::setLastStatus(int lastTotal, int total) {
    const int lastStage = track.stageOf(lastTotal), curStage = track.stageOf(total);
    showProgress(lastTotal);
    if (bonusCell) bonusCell->setProgressValue(track.bankOf(lastTotal));
    // Rows passed since the old total get back the look they had at the old stage. A missing row
    // ends the loop, so a stage beyond the list does no harm.
    for (int index = lastStage; index < curStage && row(index); ++index) row(index)->setLastStatus(lastStage);
    if (row(curStage) && lastStage < curStage) row(curStage)->hideMarkers();
    scrollViewAdapt(false, lastStage);
}

Flow<> BattlePassIntroduceController::checkProgress(int lastTotal, int total) {
    constexpr int mostStages = 5;  // the player can do nothing meanwhile
    const int lastStage = track.stageOf(lastTotal), curStage = track.stageOf(total);
    // Only the last five stages are animated. From stage 2 to 10 this gives 5: rows 2 to 4 are
    // refreshed at once, the list scrolls to 5, and stages 5 to 9 play one by one.
    const int firstShown = std::max(lastStage, curStage - mostStages);
    for (int index = lastStage; index < firstShown && row(index); ++index) row(index)->refreshStatus();
    if (firstShown > lastStage) scrollViewAdapt(true, firstShown);

    // When stages were skipped, the first one shown starts from an empty bar, since the old
    // progress belonged to an earlier stage.
    int count = firstShown > lastStage ? 0 : track.progressOf(lastTotal);
    for (int stage = firstShown; stage < curStage; ++stage) {
        // Only the first stage starts from the old progress; the exchange leaves 0 for those after
        // it. If no stage was completed, the last call below still gets the old progress.
        co_await progressAnim(std::exchange(count, 0), track.lengthOf(stage), stage);
        celebrate(stage);
        co_await seconds(0.6);
        if (stage > track.maxStage()) co_await fillBank();
        else co_await reachRow(stage, curStage);
    }
    co_await progressAnim(count, track.progressOf(total), curStage);
    co_await seconds(0.3);
}

Flow<> BattlePassIntroduceController::progressAnim(int count, int end, int stage) {
    const int length = track.lengthOf(stage);
    refreshCurStageLabel(stage);
    // The time grows with the part of the bar that is covered, on top of half a second, so small
    // gains can still be seen.
    co_await view->bar().countUp(count, end, length, CountBar::share(end - count, length) + 0.5);
}

void BattlePassIntroduceController::celebrate(int stage) {
    playBurst("daily_bonus_item_boom", *view->animNode, view->animNode->worldPosition());
    view->pulse->startPulse();
    // Bonus units count on past the last stage, but the label stops there: with a last stage of
    // 30, finishing stage 31 still shows 30.
    view->currentStage->setText(std::to_string(std::min(stage + 1, track.maxStage())));
    AudioManager::Instance().playEffectSound(AudioNames::BattlePassLevelUp);
    if (bonusCell) bonusCell->refreshTextStatus();
}

Flow<> BattlePassIntroduceController::reachRow(int stage, int curStage) {
    const int next = stage + 1;
    if (row(stage)) co_await row(stage)->lastProgressAnim(curStage <= track.maxStage());
    if (next > track.maxStage()) scrollViewAdapt(true, next);
    else if (next == curStage && row(next)) co_await row(next)->curProgressAnim();
}

Flow<> BattlePassIntroduceController::fillBank() {
    // flyRewardAnim uses the bonus cell without asking, so a missing one has to end it here. The
    // spins on the bar, which that flight hides, come back at the end.
    if (!bonusCell) co_return;
    co_await flyRewardAnim();
    if (activity) co_await bonusCell->countUpTo(activity->getBonusBankSpins());
    view->spinNode->setActive(true);
}

// The spins of a bonus unit leave the bar, show in the middle of the screen, and drop into the safe.
Flow<> BattlePassIntroduceController::flyRewardAnim() {
    AudioManager::Instance().playEffectSound(AudioNames::ActReward);
    AudioManager::Instance().playEffectSound(AudioNames::SymbolFly);
    Object &spins = *view->flyRewardNode, &glow = view->flyBackAlpha->object();
    const Vec3 start = view->spinNode->worldPosition();
    view->spinNode->setActive(false);
    view->flyRewardLabel->setText(std::to_string(track.unitRewardSpins));
    spins.setActive(true);
    spins.setWorldPosition(start);
    spins.setScale(0.4f);
    glow.setScale(1.0f);

    // Neither scaling is awaited, so both run while the spins fly along the path; only the path
    // holds up the next step.
    scaleTo(spins, 1, 0.2);
    scaleTo(glow, 25, 0.15);
    co_await pathTo(spins, Util::getAverageBezierPath(start, Vec3(0), true), 0.45).ease(Ease::InOutSine);
    co_await seconds(0.8);
    co_await scaleTo(spins, 0, 0.2);
    spins.setActive(false);
    co_await EffectManager::Instance().DoPlayFlyEffect(std::make_shared<Item>(ItemType::Spins, 1),
                                                       &bonusCell->safeBox());
}
