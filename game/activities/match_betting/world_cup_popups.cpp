/*
 * Sends bets and claims to the server and books the answers. Each popup keeps a guess, made of the
 * event, the screen, the match and the result, and hands a copy to a flow run on ActivityManager,
 * so the answer is booked even if the popup has closed meanwhile. After waiting, the flow tests
 * its references to popup, event and screen before using them. The event is updated before the
 * screen, which redraws from it. The popup's _netFlag keeps a second request from starting while
 * one is under way.
 */
#include "game/activities/match_betting/world_cup_popups.h"

#include <fmt/format.h>

#include "game/activities/activity_request.h"
#include "game/activities/activity_screens.h"
#include "game/activities/match_betting/world_cup_activity.h"
#include "game/activities/match_betting/world_cup_cells.h"
#include "game/activities/match_betting/world_cup_holders.h"
#include "game/activities/match_betting/world_cup_main_controller.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/records/bet_rules.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/bets.h"
#include "game/store/store_controller.h"

// Placing a bet

void WorldCupBetController::createAndPopup(const WorldCupActivity& cup, WorldCupMainController& screen,
                                           int matchId, int result) {
    openActivityScreen<WorldCupBetController>(cup.getViewPath("WorldCupBetPopup"), cup, screen, matchId,
                                              result);
}

void WorldCupBetController::Open(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId,
                                 int result) {
    UIPopupBase::Open();
    guess = {cup, screen, matchId, result};
    betList = cup.getBetList();
    view = object().getOrAdd<WorldCupBetHelper>();
    view->betEvent.listen(*this, [this] { onClickBet(); });
    view->minusEvent.listen(*this, [this] { refreshBet(betIndex - 1); });
    view->addEvent.listen(*this, [this] { refreshBet(betIndex + 1); });
    view->closeEvent.listen(*this, [this] { Close(); });

    const Shared<OddsInfo> match = cup.getMatchById(matchId);
    _odds = Bets::oddsOf(*match, result);
    view->matchLabel->setText(matchTitle(*match));
    showGuess(*view, cup, *match, result);
    // Without stakes the button is dead and grey, and refreshBet below returns without touching
    // the labels.
    view->betButton->interactable = !betList.empty();
    view->betButton->object().getOrAdd<Image>().gray = betList.empty();
    // Needs the view, the stakes and the odds, so it comes last.
    refreshBet(0);
}

void WorldCupBetController::refreshBet(int index) {
    // Stops the plus and minus buttons at the ends. With three stakes, plus at index 2 asks for 3
    // and changes nothing, as does minus at 0, which asks for -1.
    if (index < 0 || index >= std::ssize(betList)) return;
    betIndex = index;
    view->gemBetLabel->setText(Util::toThreeParts(betList[index]));
    view->returnLabel->setText(Util::toThreeParts(Bets::returnOf(_odds, betList[index])));
}

void WorldCupBetController::onClickBet() {
    if (betList.empty() || _netFlag) return;
    if (!guess.cup) return Close();
    // Checked before _netFlag is set, so the popup stays usable with the same stake after a visit
    // to the store.
    if (KProfileManager::Instance().Gems() < betList[betIndex])
        return StoreController::createAndPopup(StoreController::OpenType::Gems);
    _netFlag = true;
    run(ActivityManager::Instance(), place(*this, guess, betList[betIndex]));
}

// Everything is taken by value, because the flow goes on after the click handler has returned. The
// stake is the one that was sent, whatever the popup shows later.
Flow<> WorldCupBetController::place(Ref<WorldCupBetController> popup, Guess guess, int stake) {
    // Copied before the wait, since the event may be gone when the name is needed for the gems.
    const std::string name = guess.cup->getActivityName();
    C2SPlaceBet ask;
    ask.matchId = guess.matchId;
    ask.result = guess.result;
    ask.bet = stake;
    const auto answer = co_await requestForActivity<S2CPlaceBet>(ask, name, "place bet");
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        // Released only after the notice has been read, so no new bet can be sent behind it.
        if (popup) popup->_netFlag = false;
        co_return;
    }

    if (guess.cup) guess.cup->updateBetInfo(answer->betInfo);
    // Redraws from the event, so the bet has to be booked there first.
    if (guess.screen) guess.screen->updateBetInfo();
    // The gems are taken only once the server has accepted the bet, and even if the popup and the
    // screen are gone.
    KProfileManager::Instance().CostGems(stake, name);
    if (popup) popup->Close();
}

// Claiming a win

void WorldCupClaimController::createAndPopup(const WorldCupActivity& cup, WorldCupMainController& screen,
                                             int matchId, int result, int returnGems) {
    openActivityScreen<WorldCupClaimController>(cup.getViewPath("WorldCupClaimPopup"), cup, screen, matchId,
                                                result, returnGems);
}

void WorldCupClaimController::Open(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId,
                                   int result, int returnGems) {
    UIPopupBase::Open();
    guess = {cup, screen, matchId, result};
    auto& view = object().getOrAdd<WorldCupClaimHelper>();
    view.claimEvent.listen(*this, [this] { onClaim(); });
    view.closeEvent.listen(*this, [this] { Close(); });
    // Only for show: the request doesn't carry this amount.
    view.gemLabel->setText(Util::toThreeParts(returnGems));
}

void WorldCupClaimController::onClaim() {
    // The exchange sets the flag and returns its old value, so a second tap finds true and starts
    // nothing.
    if (!guess.cup) Close();
    else if (!std::exchange(_netFlag, true)) run(ActivityManager::Instance(), claim(*this, guess));
}

Flow<> WorldCupClaimController::claim(Ref<WorldCupClaimController> popup, Guess guess) {
    const std::string name = guess.cup->getActivityName();
    C2SClaimWorldCupWin ask;
    ask.activityId = guess.cup.id();
    ask.matchId = guess.matchId;
    ask.result = guess.result;
    const auto answer = co_await requestForActivity<S2CClaimWorldCupWin>(ask, name, "claim");
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        if (popup) popup->_netFlag = false;
        co_return;
    }

    // The bet is looked up by the answer's own ids. Its record is shared with the event, so the
    // new status is what the rows find when they refresh.
    if (const Shared<BetInfo> bet = guess.cup ? guess.cup->findBet(answer->matchId, answer->result) : nullptr)
        bet->status = answer->status;
    if (guess.screen) guess.screen->updateClaimStatus();
    // The popup is hidden but not closed until the reward has been shown.
    if (popup && !popup->IsClosing()) popup->FakeHide();
    // The amount comes from the server's answer, not from the return shown in the popup.
    const Items won{std::make_shared<Item>(ItemType::Gem, answer->win)};
    co_await EffectManager::Instance().showRewardAnim(won, name);
    if (popup) popup->Close();
}
