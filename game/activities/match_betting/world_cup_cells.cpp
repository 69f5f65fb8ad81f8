/*
 * Fills the tickets of the betting screen's three lists. What several views share is drawn by
 * helpers: showMatch serves both match tickets, showGuess the bet row and the popup that places a
 * bet. The cells that can be refreshed keep ids rather than records, so setMatchInfo or setBetInfo
 * has to run first, and each refresh looks the current state up in the event. Buttons only report
 * to the screen; no cell changes a bet itself.
 */
#include "game/activities/match_betting/world_cup_cells.h"

#include <fmt/format.h>

#include "game/activities/match_betting/world_cup_activity.h"
#include "game/activities/match_betting/world_cup_holders.h"
#include "game/activities/match_betting/world_cup_main_controller.h"
#include "game/core/separators.h"
#include "game/core/server_clock.h"
#include "game/core/util.h"
#include "game/data/records/bet_rules.h"
#include "game/ui/locale/locale_manager.h"

namespace {

// The channels run from 0 to 1, so byte values are divided by 255: 146 becomes about 0.57.
constexpr Color kickOffBrown{146 / 255.0f, 69 / 255.0f, 17 / 255.0f, 1};
constexpr Color liveGreen{18 / 255.0f, 152 / 255.0f, 15 / 255.0f, 1};

Ref<Sprite> flagOf(const WorldCupActivity& cup, const std::string& team) {
    return cup.getSpriteByName("team_" + team);
}

void showMatch(WorldCupMatchHelper& view, const WorldCupActivity& cup, const OddsInfo& match) {
    view.titleLabel->setText(matchTitle(match));
    view.team1Icon->setSprite(flagOf(cup, match.teamA));
    view.team2Icon->setSprite(flagOf(cup, match.teamB));
    view.team1Label->setText(cup.getTeamName(match.teamA));
    view.team2Label->setText(cup.getTeamName(match.teamB));
    view.winOddsLabel->setText(hundredthsText(match.oddsA));
    view.loseOddsLabel->setText(hundredthsText(match.oddsB));
    view.tieOddsLabel->setText(hundredthsText(match.oddsTie));
    // The draw's odds are written above in any case; only this switch tells whether the match can
    // be bet on as a draw.
    view.tieNode->setActive(Bets::allowsDraw(match));
}

}  // namespace

std::string matchTitle(const OddsInfo& match) {
    // Type 0 is a group match, and any other value reads as a knockout match.
    return LocaleManager::L(match.matchType == 0 ? EnumTextKey::worldcup_group_match
                                                 : EnumTextKey::worldcup_knockout_match);
}

// Leaves returnLabel to the caller, as the return depends on the stake and not only on the match
// and the result.
void showGuess(WorldCupGuessHelper& view, const WorldCupActivity& cup, const OddsInfo& match, int result) {
    // Whatever is neither team counts as a draw, so the result isn't checked further.
    const bool isDraw = result != Bets::TeamA && result != Bets::TeamB;
    // For a draw this holds team B, but both uses below ask isDraw first.
    const std::string team = result == Bets::TeamA ? match.teamA : match.teamB;
    view.betTeamLabel->setText(isDraw ? "" : cup.getTeamName(team));
    view.betTeamLabel->object().setActive(!isDraw);
    view.betTeamIcon->setSprite(isDraw ? cup.getSpriteByName("match_draw") : flagOf(cup, team));
    view.winLabel->setText(
        LocaleManager::L(isDraw ? EnumTextKey::worldcup_match_draw : EnumTextKey::worldcup_match_win));
    view.teamALabel->setText(cup.getTeamName(match.teamA));
    view.teamBLabel->setText(cup.getTeamName(match.teamB));
    view.oddsLabel->setText("@" + hundredthsText(Bets::oddsOf(match, result)));
}

void WorldCupCellController::setMatchInfo(const WorldCupActivity& cup, const OddsInfo& match,
                                          WorldCupMainController& screen) {
    // Has to be set before refreshBetInfo at the end, which finds the match and its bets by it.
    matchId = match.id;
    auto& view = object().getOrAdd<WorldCupCellHelper>();
    showMatch(view, cup, match);
    // Each handler holds its own copy of the id and needs nothing from the cell. The screen is
    // held by reference, so it has to outlive the handlers.
    view.winEvent.listen(screen, [&screen, id = matchId] { screen.onBet(id, Bets::TeamA); });
    view.loseEvent.listen(screen, [&screen, id = matchId] { screen.onBet(id, Bets::TeamB); });
    view.tieEvent.listen(screen, [&screen, id = matchId] { screen.onBet(id, Bets::Draw); });
    refreshBetInfo(cup);
}

// Runs at the first fill and again after a bet is placed, so it sets only what time and bets can
// change.
void WorldCupCellController::refreshBetInfo(const WorldCupActivity& cup) {
    auto& view = object().getOrAdd<WorldCupCellHelper>();
    const std::int64_t kickOff = cup.getMatchById(matchId)->startTime;
    // The second of the kick-off itself already counts as live.
    const bool isLive = ServerClock::now() >= kickOff;
    view.timeLabel->setText(isLive ? std::string(LocaleManager::L(EnumTextKey::worldcup_match_live))
                                   : cup.getGameStartTimeLocal(kickOff));
    view.timeLabel->color = isLive ? liveGreen : kickOffBrown;
    // The results are also the indexes of the three lists, so the view has to order its nodes by
    // them.
    for (const int result : {Bets::TeamA, Bets::TeamB, Bets::Draw}) {
        const bool isPlaced = cup.findBet(matchId, result) != nullptr;
        view.gemList[result].setActive(isPlaced);
        // This node and the button are never on together: a placed bet shows the gem and this
        // node, a live match without a bet only this node, and an open one only the button.
        view.betedList[result].setActive(isPlaced || isLive);
        view.betBtnList[result].setActive(!isPlaced && !isLive);
    }
}

void WorldCupFinishCellController::setMatchInfo(const WorldCupActivity& cup, const OddsInfo& match) {
    auto& view = object().getOrAdd<WorldCupFinishCellHelper>();
    showMatch(view, cup, match);
    // Goes by the result, not by the clock as the ticket of a coming match does.
    const bool isLive = match.result == Bets::Undecided;
    view.liveLabel->object().setActive(isLive);
    view.scoreLabel->object().setActive(!isLive);
    view.scoreLabel->setText(fmt::format("{}   :   {}", match.scoreA, match.scoreB));
    for (const int result : {Bets::TeamA, Bets::TeamB, Bets::Draw})
        view.resultNode[result].setActive(result == match.result);
}

void WorldCupBetCellController::setBetInfo(const WorldCupActivity& cup, const BetInfo& bet,
                                           WorldCupMainController& screen) {
    // The match and the result together are the key by which refreshStatus finds the bet again.
    matchId = bet.matchId;
    result = bet.result;
    auto& view = object().getOrAdd<WorldCupBetCellHelper>();
    const Shared<OddsInfo> match = cup.getMatchById(matchId);
    // The same amount goes to the row's label and, through the handler, to the claim popup, so the
    // two agree.
    const int returnGems = Bets::returnOf(Bets::oddsOf(*match, result), bet.bet);
    showGuess(view, cup, *match, result);
    view.gemLabel->setText(Util::toThreeParts(bet.bet));
    view.returnLabel->setText(Util::toThreeParts(returnGems));
    view.claimEvent.listen(screen,
                           [this, &screen, returnGems] { screen.onClaim(matchId, result, returnGems); });
    refreshStatus(cup);
}

void WorldCupBetCellController::refreshStatus(const WorldCupActivity& cup) {
    const Shared<BetInfo> bet = cup.findBet(matchId, result);
    // Without a bet for this key the row keeps the stamps it has.
    if (!bet) return;
    auto& view = object().getOrAdd<WorldCupBetCellHelper>();
    // Each node is set on every pass, so a bet that goes from Won to Claimed loses its claim
    // button as it gains its stamp.
    view.pendingNode->setActive(bet->status == Bets::Pending);
    view.claimNode->setActive(bet->status == Bets::Won);
    view.loseNode->setActive(bet->status == Bets::Lost);
    view.claimedNode->setActive(bet->status == Bets::Claimed);
}
