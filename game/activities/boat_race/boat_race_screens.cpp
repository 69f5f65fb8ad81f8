/*
 * Opens the introduction, the rules and the reward tip of the race, and carries the callback of
 * its popups to their end. A popup stores the callback in begin and runs it when it is destroyed.
 * When the introduction's button has started a race, it hands the callback to the race screen, so
 * whoever waits goes on only after that screen is done. If the start fails, the callback stays and
 * runs as the introduction goes.
 */
#include "game/activities/boat_race/boat_race_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_screens.h"
#include "game/activities/boat_race/boat_race_main_controller.h"
#include "game/activities/tournament/tournament_info_screens.h"
#include "game/analytics/log_manager.h"
#include "game/data/records/collect_payout.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(BoatRaceIntroduceController);
REGISTER_COMPONENT(BoatRaceInfoController);
REGISTER_COMPONENT(BoatRaceRankRewardTipController);

void BoatRacePopup::begin(const BoatRaceActivity& event, Callback callback) {
    _activity = event;
    _callback = std::move(callback);
    UIPopupBase::Open();
}

void BoatRacePopup::DestroySelf() {
    // Taken out before the base class tears the popup down, and run last, so the callback can open
    // another screen without touching members of this one.
    const Callback callback = handOnCallback();
    UIPopupBase::DestroySelf();
    if (callback) callback();
}

// The introduction

void BoatRaceIntroduceController::createAndPopup(const BoatRaceActivity& event, Callback callback) {
    // When nothing opens there is no popup whose destruction would run the callback, so it runs
    // here.
    if (!openActivityScreen<BoatRaceIntroduceController>(event.getIntroducePath(), event, callback) &&
        callback)
        callback();
}

void BoatRaceIntroduceController::Open(const BoatRaceActivity& event, Callback callback) {
    logicCanCloseFlag = false;
    begin(event, std::move(callback));
    showEndsIn(*timeLabel, event);
    LogManager::Instance().logActivityShow(event.getActivityName());
}

void BoatRaceIntroduceController::onClick() {
    if (!_activity) return Close();
    // The flag is never reset, so a second click sends no second request while the first is
    // waiting or the popup is on its way out.
    if (IsClosing() || std::exchange(starting, true)) return;
    // The answer may come after the popup is gone; the reference is then empty and the answer is
    // ignored here.
    _activity->startRace([popup = Ref<BoatRaceIntroduceController>(*this)](bool started) {
        if (popup) popup->onStarted(started);
    });
}

void BoatRaceIntroduceController::onStarted(bool started) {
    // A popup that is already closing opens no race screen and keeps its callback. Otherwise the
    // callback has to be handed on before Close, or it would run while the race is still on show.
    if (started && !IsClosing())
        BoatRaceMainController::createAndPopup(*_activity.get(), BoatRaceMainController::Opening::AtTheStart,
                                               handOnCallback());
    Close();
}

void BoatRaceIntroduceController::onClickInfo() {
    if (_activity) TournamentCommonDesController::createAndPopup(*_activity.get(), infoBtn->worldPosition());
}

// The rules

void BoatRaceInfoController::createAndPopup(const BoatRaceActivity& event, Callback callback) {
    if (!openActivityScreen<BoatRaceInfoController>(event.getViewPath("InfoPopup"), event, callback) &&
        callback)
        callback();
}

void BoatRaceInfoController::Open(const BoatRaceActivity& event, Callback callback) {
    backAlpha = 200;
    begin(event, std::move(callback));
    // Close clicks count only after half a second. The timer starts before the early return below,
    // so it also runs when there are no payouts to show.
    after(*this, 0.5, [this] { _clickFlag = true; });
    if (event.getCollectPayout().empty()) return delayClose();
    const CollectPayout pays(event.getCollectPayout());
    const auto shows = [](Text& label, int points) {
        label.setText(std::to_string(points));
        return points > 0;
    };
    // A section shows only if both of its values are above zero. When the first is not, the second
    // label isn't even written, which doesn't matter as the node is hidden.
    attackNode->setActive(shows(*attackBetLabel, pays.attackBet) &&
                          shows(*attackBlockBetLabel, pays.attackBlockBet));
    raidNode->setActive(shows(*raidBetLabel, pays.raidBet) &&
                        shows(*raidPerfectBetLabel, pays.raidPerfectBet));
    slotNode->setActive(shows(*slot3SymbolLabel, pays.slot3Symbol));
}

void BoatRaceRankRewardTipController::Open(const Items& items, Vec3 fromPos, int rank) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    for (const Shared<Item>& item : items) RewardItemController::createRewardItem(*rewardTransform, item);
    standAt(fromPos);
    // The place counts from 1 and picks the text: the winner's is boatrace_reward1.
    tipLabel->setText(LocaleManager::L(fmt::format("boatrace_reward{}", rank)));
}
