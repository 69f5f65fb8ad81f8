/*
 * Keeps the pass's icon current: it asks the server for new quests once their time is over, and
 * plays newly gained badges on a bar that slides out. A changed value starts showPendingValue,
 * which waits for its turn among the popups before it asks the pass to show the gain.
 * showActivityAnim runs slideBar beside itself and opens the track only if a stage was gained. The
 * pass can go away during any wait, so it is looked up again afterwards.
 */
#include "game/activities/battle_pass/battle_pass_entrance_controller.h"

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/net/messages/battle_pass.h"
#include "game/net/request.h"
#include "game/pets/merge/equip_chest_manager.h"

void BattlePassEntranceController::setActivity(int id) {
    holder = object().getOrAdd<BattlePassEntranceHelper>();
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
    EventManager::Instance().AddListener(EventKeys::RefreshBattlePassRedDot,
                                         {this, &BattlePassEntranceController::refreshBattlePassRedDot});
    CheckManager::Instance().battlePassShowValueChanged.listen(*this,
                                                               [this] { run(*this, showPendingValue()); });
}

// Null when there is no activity or it is of another type, so callers test it first.
BattlePassActivity* BattlePassEntranceController::pass() const {
    return dynamic_cast<BattlePassActivity*>(activity());
}

void BattlePassEntranceController::refreshTime() {
    ActivityEntranceController::refreshTime();
    checkActivityTaskUpdate();
}

void BattlePassEntranceController::onClick() {
    if (pass() && canOpenActivity()) pass()->onEntranceClicked();
    refreshBattlePassRedDot();
}

void BattlePassEntranceController::checkActivityTaskUpdate() {
    // The exchange stands last, so the flag is set only when a request really goes out.
    if (!pass() || ServerClock::now() < pass()->getTaskUpdateTime() || std::exchange(renewing, true)) return;
    C2SRefreshPassQuests ask;
    ask.activityId = activityId;
    request<S2CRefreshPassQuests>(*this, ask, [this](const Answer<S2CRefreshPassQuests>& answer) {
        // Without an answer the flag clears and a later refresh tries again; a refusal leaves it
        // set. After a success, the new data must move the update time ahead, or the next refresh
        // asks once more.
        renewing = answer && !answer.succeeded();
        if (answer.succeeded() && pass()) pass()->updateActivityData(answer->activityData);
    });
}

// New badges

// A new stage opens the track in the end, so the turn is kept until then.
Flow<> BattlePassEntranceController::showPendingValue() {
    const auto isDue = [this] { return object().isShown() && pass() && pass()->getChangedValue() > 0; };
    if (!isDue()) co_return;
    const Turn turn = co_await nextTurn(*this);
    // Checked again, because the gain may have been shown or the icon hidden while waiting for the
    // turn.
    if (!isDue()) co_return;
    const Later<bool> shown;
    pass()->showValueChanged([shown] { shown.set(true); });
    co_await shown;
}

// Several parts of the game may ask at once, and the open track shows its gains itself.
Flow<> BattlePassEntranceController::showActivityAnim() {
    if (showing || UIManager::Instance().ExistsUI<BattlePassIntroduceController>()) co_return;
    showing = true;
    Hold lock = UIManager::Instance().LockTouches();
    co_await seconds(0.1);

    bool rises = false;
    if (pass()) {
        const int lastTotal = pass()->getLastTotalCollectCount();
        rises = pass()->getTrack().stageOf(lastTotal) < pass()->getCurStage();
        const Later<bool> filled;
        // An earlier slide may still be on its way back; two would move the same bar.
        slide.stop();
        slide = run(*this, slideBar(lastTotal, filled));
        // With a new stage the flow waits until the bar is full. Otherwise it goes on almost at
        // once, and the bar finishes by itself.
        if (rises) co_await filled;
        else co_await seconds(0.02);
    }
    // Touches come back before the wait below, which can last as long as the player keeps another
    // screen open.
    lock.release();
    // The track would open on top of the chest that a build has just dropped, or of what the player has opened.
    const auto isCovered = [] {
        return EquipChestManager::Instance().IsProcessingGetEquip() || UIManager::Instance().TopScreen();
    };
    while (rises && isCovered()) co_await nextFrame();
    // Stays set through that wait, so a second call meanwhile returns at once.
    showing = false;
    if (!rises || !pass()) co_return;

    pass()->clearChangedValue();
    const Later<bool> seen;
    pass()->openBattlePassMain([seen] { seen.set(true); }, true);
    co_await seen;
}

// Plays one stage only. With a length of 10 and 7 held before, a gain of 2 runs from 7 to 9, while
// a gain of 5 stops at 10, as the stage has changed.
Flow<> BattlePassEntranceController::slideBar(int lastTotal, Later<bool> filled) {
    // A factor on durations, so smaller is quicker: the slide takes 0.5 * 0.7 = 0.35 s.
    constexpr double speed = 0.7, slideTime = 0.5 * speed;
    constexpr float hiddenX = -340;
    const PassTrack track = pass()->getTrack();
    const int stage = track.stageOf(lastTotal), length = track.lengthOf(stage),
              from = track.progressOf(lastTotal);
    const int to = stage == pass()->getCurStage() ? track.progressOf(pass()->getTotalCollectCount()) : length;

    holder->stageLabel->setText(std::to_string(std::min(stage, track.maxStage())));
    holder->bonusSpinLabel->setText(std::to_string(track.unitRewardSpins));
    holder->stageNode->setActive(stage <= track.maxStage());
    holder->spinNode->setActive(stage > track.maxStage());
    holder->bar().show(from, length);
    Object& bar = *holder->progressNode;
    // Stopping the routine need not end a move it had begun, so that is cut off before the bar is
    // placed anew.
    killTweens(bar);
    bar.setPosition({hiddenX, 0, 0});
    bar.setActive(true);

    co_await moveXTo(bar, 0, slideTime);
    co_await holder->bar().countUp(from, to, length, CountBar::usualTime(from, to, length) * speed);
    // Signalled before the pause and the way back, so that the caller needn't wait for them.
    filled.set(true);
    co_await seconds(0.7);
    co_await moveXTo(bar, hiddenX, slideTime);
    bar.setActive(false);
}
