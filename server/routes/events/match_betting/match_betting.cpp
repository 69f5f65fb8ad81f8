/*
 * Takes gem bets on simulated matches that kick off at even intervals through an event. A match is
 * computed anew on each call from the event's id, its own id, the config and the clock, and its
 * result stays undecided until the final whistle. placeBet stores a bet before kick-off, refresh
 * settles it once the match is over, and claimWorldCupWin works out the odds again and pays. A
 * change to the seeds, the order of the rolls or the config during an event therefore alters
 * matches on which bets already stand.
 */
#include <algorithm>
#include <random>

#include "game/data/records/bet_rules.h"
#include "game/net/net_error_code.h"
#include "server/routes/events/player_events.h"
#include "server/tick.h"

namespace {

using BetError = NetErrorCode::ActivityError;

// A cup whose matches are spread over the event. Teams, odds and results follow from the ids of event and match,
// so only the bets are stored.
struct MatchBetting : ServerEvent {
    int32_t groupMatches() const { return as<int32_t>(config("groupMatches")); }
    int32_t matchCount() const { return groupMatches() + as<int32_t>(config("knockoutMatches")); }
    bool hasMatch(int64_t matchId) const { return matchId >= 1 && matchId <= matchCount(); }

    // The two spare intervals leave room before the first match and after the last. With 14
    // matches in 16 hours an interval is one hour: match 1 runs from 1:00 to 1:45 and match 14
    // from 14:00 to 14:45, so matches never overlap and end in the order of their ids.
    int64_t interval() const { return (record().endTime - record().startTime) / (matchCount() + 2); }
    int64_t kickOff(int32_t matchId) const { return record().startTime + matchId * interval(); }
    int64_t finalWhistle(int32_t matchId) const { return kickOff(matchId) + interval() * 3 / 4; }
    bool isOver(int32_t matchId) const { return realm().now() >= finalWhistle(matchId); }

    // In each round every team plays once.
    void drawTeams(OddsInfo& match) const {
        auto teams = as<List<Str>>(config("teams"));
        const std::size_t pairs = teams.size() / 2, index = match.id - 1;
        if (pairs == 0) return;
        // The seed changes only with the round, so all matches of a round see the same shuffle and
        // take different pairs from it. With 8 teams, match 6 has index 5: round 1, teams at
        // places 2 and 3.
        std::mt19937 dice(static_cast<uint32_t>(id() + index / pairs));
        // The shuffle is written out because std::shuffle may order differently from one standard
        // library to another, while the output of mt19937 is fixed by the standard.
        for (std::size_t left = teams.size(); left > 1; --left)
            std::swap(teams[left - 1], teams[dice() % left]);
        match.teamA = teams[index % pairs * 2];
        match.teamB = teams[index % pairs * 2 + 1];
    }

    // As far as it is known now. The odds pay back 95 in 100.
    Shared<OddsInfo> match(int32_t matchId) const {
        const auto match = std::make_shared<OddsInfo>();
        match->id = matchId;
        match->startTime = kickOff(matchId);
        match->matchType = matchId > groupMatches() ? 1 : 0;
        drawTeams(*match);

        // The rolls below must keep their order and number, since each depends on how many came
        // before. The ones for the result come last, so the odds are the same before and after the
        // match.
        std::mt19937 dice(static_cast<uint32_t>(id()) * 100 + matchId);
        const auto roll = [&](int32_t sides) { return static_cast<int32_t>(dice() % sides); };
        const auto oddsAt = [](int32_t percent) { return percent > 0 ? 9500 / percent / 5 * 5 : 0; };
        const int32_t tie = Bets::allowsDraw(*match) ? 22 + roll(9) : 0;
        // With a tie of 25 and a share of 60, first is 75 * 60 / 100 = 45 and second is 30. The
        // odds, rounded down to a multiple of 5, are then 210, 315 and 380 for the tie.
        const int32_t first = (100 - tie) * (25 + roll(51)) / 100, second = 100 - tie - first;
        match->oddsA = oddsAt(first);
        match->oddsB = oddsAt(second);
        match->oddsTie = oddsAt(tie);
        match->result = Bets::Undecided;
        if (!isOver(matchId)) return match;

        const int32_t luck = roll(100), lead = 1 + roll(3);
        // The three chances split the range 0 to 99: with 45, 30 and 25, a luck of 44 is a win for
        // A, 74 for B and 75 a draw. Without a tie, first and second add up to 100 and a draw
        // can't come up.
        match->result = luck < first ? Bets::TeamA : luck < first + second ? Bets::TeamB : Bets::Draw;
        match->scoreA = match->scoreB = roll(3);
        if (match->result == Bets::TeamA) match->scoreA += lead;
        if (match->result == Bets::TeamB) match->scoreB += lead;
        return match;
    }

    void describe(Json& entry) override {
        for (const char* own : {"teams", "groupMatches", "knockoutMatches"}) entry.erase(own);
        Json matches = Json::object(), upcoming = Json::array();
        for (int32_t matchId = 1; hasMatch(matchId); ++matchId) {
            matches[std::to_string(matchId)] = match(matchId)->ToJson();
            // A match that is being played still counts as upcoming here, as only the final
            // whistle takes it off the list.
            if (!isOver(matchId)) upcoming.push_back(matchId);
        }
        entry["matches"] = std::move(matches);
        entry["upcomingMatchIds"] = std::move(upcoming);
    }

    // Bets

    Shared<BetInfo> betOf(const Request& request) const {
        // A bet is identified by match and result together, so a player may hold bets on different
        // results of one match but not two on the same.
        for (const Shared<BetInfo>& bet : record().worldCupBetList)
            if (bet->matchId == request.number("matchId") && bet->result == request.number("result"))
                return bet;
        return nullptr;
    }

    void refresh() override {
        // Only pending bets are touched, so a claimed one never turns back into a won one. The
        // isOver test is needed because an undecided result would match no bet and mark it lost.
        for (const Shared<BetInfo>& bet : record().worldCupBetList)
            if (bet->status == Bets::Pending && isOver(bet->matchId))
                bet->status = match(bet->matchId)->result == bet->result ? Bets::Won : Bets::Lost;
    }

    bool owes() const override {
        return std::ranges::count(record().worldCupBetList, int32_t{Bets::Won}, &BetInfo::status) > 0;
    }

    // News

    void onJoin() override { state()["announced"] = realm().now(); }

    // The matches that have begun or ended since the last time.
    void announce() {
        const int64_t since = as<int64_t>(member(state(), "announced")), now = realm().now();
        // The span leaves out its start and includes its end, so a whistle exactly at now is told
        // in this call and not again in the next.
        const auto isNews = [&](int64_t time) { return since < time && time <= now; };
        Json news = Json::object();
        for (int32_t matchId = 1; hasMatch(matchId); ++matchId)
            if (isNews(kickOff(matchId)) || isNews(finalWhistle(matchId)))
                news[std::to_string(matchId)] = match(matchId)->ToJson();
        // Without news the old time can stay, because the span just searched held nothing and
        // searching it again finds nothing.
        if (news.empty()) return;
        state()["announced"] = now;
        realm().push(player()._id, {{"type", "S2CPushMatches"}, {"updatedMatches", std::move(news)}});
    }
};

const EventClass<MatchBetting> matchBettingRules{ActivityType::WORLD_CUP};

void announceMatches(Player& player, Realm& realm) {
    const auto isCup = [](const auto& run) { return run->record->activityType == ActivityType::WORLD_CUP; };
    // Players with no cup among their joined events leave here, before joinedEvents is called for
    // them.
    if (std::ranges::none_of(player.state<PlayerEvents>().joined, isCup)) return;
    for (const auto& event : joinedEvents(player, realm))
        if (const auto cup = std::dynamic_pointer_cast<MatchBetting>(event)) cup->announce();
}
const EverySecond matchNews{announceMatches};

Json placeBet(Request& request) {
    const auto cup = openEvent<MatchBetting>(request.player, request.realm);
    // The id is checked at full width before it is narrowed to int32_t, so a huge number can't
    // wrap round to a valid match.
    if (!cup || !cup->hasMatch(request.number("matchId")))
        return failure(BetError::WORLD_CUP_ODDS_INVALID_SCHEDULE_ID);
    const auto match = cup->match(static_cast<int32_t>(request.number("matchId")));
    const int64_t result = request.number("result"), stake = request.number("bet");
    const bool canHappen =
        result == Bets::TeamA || result == Bets::TeamB || (result == Bets::Draw && Bets::allowsDraw(*match));
    // Bets close at the very moment of kick-off. The stake has to be one of betList, and a draw is
    // accepted only where the match allows one.
    if (request.realm.now() >= match->startTime || !canHappen ||
        std::ranges::count(as<List<int32_t>>(cup->config("betList")), stake) == 0)
        return failure(BetError::WORLD_CUP_ODDS_CAN_NOT_BET);
    if (cup->betOf(request)) return failure(BetError::WORLD_CUP_ODDS_DUPLICATE_BET);
    if (request.player.gems < stake) return failure(NetErrorCode::Common::INSUFFICIENT_GEMS);

    const auto bet = std::make_shared<BetInfo>();
    bet->matchId = match->id;
    bet->result = static_cast<int32_t>(result);
    bet->bet = static_cast<int32_t>(stake);
    request.player.gems -= bet->bet;
    cup->record().worldCupBetList.push_back(bet);
    return {{"betInfo", bet->ToJson()}};
}

Json claimWorldCupWin(Request& request) {
    const auto cup = joinedEvent<MatchBetting>(request);
    const Shared<BetInfo> bet = cup ? cup->betOf(request) : nullptr;
    if (bet && bet->status == Bets::Claimed) return failure(BetError::WORLD_CUP_ODDS_BET_HAS_CLAIMED);
    if (!bet || bet->status != Bets::Won) return failure(BetError::WORLD_CUP_ODDS_BET_NOT_EXIST);

    // The status changes before the gems are given, so a repeated claim meets the Claimed test
    // above.
    bet->status = Bets::Claimed;
    const int32_t win = Bets::returnOf(Bets::oddsOf(*cup->match(bet->matchId), bet->result), bet->bet);
    request.realm.give(request.player, Item(ItemType::Gem, win));
    return {{"activityId", cup->id()},
            {"matchId", bet->matchId},
            {"result", bet->result},
            {"win", win},
            {"status", bet->status}};
}

Json updateMyBets(Request& request) {
    const auto cup = joinedEvent<MatchBetting>(request);
    return cup ? Json{{"activityInfo", cup->tell()}} : failure(BetError::ACTIVITY_NOT_FOUND);
}

Json getFinishedMatches(Request& request) {
    const auto cup = joinedEvent<MatchBetting>(request);
    if (!cup) return failure(BetError::ACTIVITY_NOT_FOUND);
    Json finished = Json::array();
    // The loop can stop at the first match that isn't over, since later ids end later.
    for (int32_t matchId = 1; cup->hasMatch(matchId) && cup->isOver(matchId); ++matchId)
        finished.push_back(cup->match(matchId)->ToJson());
    return {{"finishedMatches", std::move(finished)}};
}

const Same sameBet{{}, Same::WhenRefused};

const Route bettingRoutes[] = {
    {"logic.activityHandler.placeBet", "S2CPlaceBet", placeBet, sameBet},
    {"logic.activityHandler.claimWorldCupWin", "S2CClaimWorldCupWin", claimWorldCupWin, sameBet},
    {"logic.activityHandler.updateMyBets", "S2CUpdateMyBets", updateMyBets},
    {"logic.activityHandler.getFinishedMatches", "S2CGetFinishedMatches", getFinishedMatches}};

}  // namespace
