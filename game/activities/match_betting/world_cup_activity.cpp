/*
 * Keeps the matches, the bets and the seen results of a betting event. The config fills the match
 * table and the upcoming list; finished matches are fetched on request, and finishedMatchIds stays
 * unset until they arrive. An odds update changes the table, moves ids between the lists, and
 * fetches the bets again if one of them is concerned; WorldCupUpdate is raised when that is done.
 * The bets live in the activity data, while the losses already seen are kept in local storage for
 * the red dot.
 */
#include "game/activities/match_betting/world_cup_activity.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <set>

#include "game/activities/activity_request.h"
#include "game/activities/activity_screens.h"
#include "game/activities/match_betting/world_cup_main_controller.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/bet_rules.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/bets.h"
#include "game/ui/locale/locale_manager.h"

namespace {

const ActivityClass<WorldCupActivity> worldCupClass{ActivityType::WORLD_CUP};

constexpr std::string_view resultsSeenKey = "WorldCupResultSeen";

// Needs both parts, since there may be bets on several results of one match. Match 12 with result
// 1 gives "12_1".
Str betKeyOf(const BetInfo& bet) { return fmt::format("{}_{}", bet.matchId, bet.result); }

void addOnce(std::vector<std::int32_t>& ids, std::int32_t id) {
    if (std::ranges::count(ids, id) == 0) ids.push_back(id);
}

}  // namespace

Flow<Then> checkWorldCupMessage(CheckRun&) {
    // Without an open event the check passes at once; otherwise the login waits until the popup is
    // closed.
    if (const auto* cup = ActivityManager::getOpen<WorldCupActivity>(ActivityType::WORLD_CUP))
        co_await closed(WorldCupMainController::createAndPopup(*cup));
    co_return Then::GoOn;
}
static const PopupCheck worldCupAtLogin{LoginCheck::WorldCupMessage, checkWorldCupMessage};

void WorldCupActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    matches.clear();
    // Entries that can't be parsed are left out, so the table gets no null match from the config.
    for (const Json& node : member(config, "matches"))
        if (const auto match = OddsInfo::Parse(node)) matches[match->id] = match;
    upcomingMatchIds = as<List<std::int32_t>>(member(config, "upcomingMatchIds"));
    betList = as<List<std::int32_t>>(member(config, "betList"));
    seenResultList = as<List<Str>>(parseJson(LocalStorage::GetString(resultsSeenKey)));
}

std::string WorldCupActivity::getLeftTimeInStr() const { return leftDaysText(getLeftTime()); }

void WorldCupActivity::onEntranceClicked() {
    if (checkAppVersion()) WorldCupMainController::createAndPopup(*this);
}

// Matches

Shared<OddsInfo> WorldCupActivity::getMatchById(int matchId) const {
    // An unknown id gives a fresh, empty match instead of null, so callers may read its fields. It
    // is not added to the table.
    const auto found = matches.find(matchId);
    return found == matches.end() ? std::make_shared<OddsInfo>() : found->second;
}

WorldCupActivity::Matches WorldCupActivity::getUpcomingMatches() const {
    Matches upcoming;
    // The list may still name matches that have begun since it was made, so the clock decides. A
    // match that starts right now already counts as begun, here and in getFinishMatches.
    for (const int id : upcomingMatchIds)
        if (const auto match = getMatchById(id); match->startTime > ServerClock::now())
            upcoming.push_back(match);
    return upcoming;
}

WorldCupActivity::Matches WorldCupActivity::getFinishMatches() const {
    // Unset means that the finished matches have not been fetched; the result stays empty until
    // then, even if upcoming ones have begun.
    if (!finishedMatchIds) return {};
    // The set puts the highest id first and drops duplicates. Finished 3 and 5, with 7 from the
    // upcoming list already begun, give 7, 5, 3.
    std::set<int, std::greater<>> ids(finishedMatchIds->begin(), finishedMatchIds->end());
    for (const int id : upcomingMatchIds)
        if (getMatchById(id)->startTime <= ServerClock::now()) ids.insert(id);
    Matches begun;
    for (const int id : ids)
        if (matches.contains(id)) begun.push_back(matches.at(id));
    return begun;
}

Flow<> WorldCupActivity::requestFinishMatches(ActivityRef<WorldCupActivity> event) {
    // Fetches once: even an empty list counts as fetched. After a failure it stays unset, so the
    // next call asks again.
    if (!event || event->finishedMatchIds) co_return;
    C2SGetFinishedMatches ask;
    ask.activityId = event.id();
    const auto answer =
        co_await requestForActivity<S2CGetFinishedMatches>(ask, event->getActivityName(), "get");
    if (!answer.succeeded()) co_await noticeRead(answer.errorText());
    // The event is tested again because it may have gone during the request or while the notice
    // was read.
    if (!answer.succeeded() || !event) co_return;

    event->finishedMatchIds = std::vector<std::int32_t>();
    for (const Shared<OddsInfo>& match : answer->finishedMatches) {
        if (!match) continue;
        event->matches[match->id] = match;
        event->finishedMatchIds->push_back(match->id);
    }
}

void WorldCupActivity::updateOddsInfo(const Map<int32_t, Shared<OddsInfo>>& updatedMatches) {
    if (updatedMatches.empty()) return;
    for (const auto& [id, match] : updatedMatches) {
        matches[id] = match;
        if (match->result == Bets::Undecided) {
            addOnce(upcomingMatchIds, id);
        } else {
            std::erase(upcomingMatchIds, id);
            // An unset list must stay unset. If it were created here with this one id,
            // requestFinishMatches would take it for the complete list and not ask.
            if (finishedMatchIds) addOnce(*finishedMatchIds, id);
        }
    }

    C2SUpdateMyBets ask;
    ask.activityId = activityId;
    // Collects the matches with a bet, each once: bets on 4, 4 and 9 ask for 4 and 9.
    if (activityData)
        for (const Shared<BetInfo>& bet : activityData->worldCupBetList)
            if (bet) addOnce(ask.matchIds, bet->matchId);
    // Runs on the manager, so the flow isn't tied to this event. In this case WorldCupUpdate
    // follows from updateMyBets, so that listeners find the new bets.
    if (std::ranges::any_of(ask.matchIds, [&](int id) { return updatedMatches.contains(id); }))
        run(ActivityManager::Instance(), updateMyBets(ask, activityName));
    else EventManager::Instance().TriggerEvent(EventKeys::WorldCupUpdate);
}

// Raises WorldCupUpdate even if the request fails, since the matches have changed in any case. A
// refusal by the server is reported, but not a missing answer.
Flow<> WorldCupActivity::updateMyBets(C2SUpdateMyBets ask, std::string name) {
    const auto answer = co_await request<S2CUpdateMyBets>(ask, {.spinner = Spinner::WhenSlow});
    if (answer.succeeded()) ActivityManager::Instance().updateOneActivity(answer->activityData, true);
    else if (answer) reportRefusal(name, "update", *answer.reply);
    EventManager::Instance().TriggerEvent(EventKeys::WorldCupUpdate);
}

std::string WorldCupActivity::getTeamName(const std::string& code) {
    return LocaleManager::L("worldcup_team_" + code, "");
}

std::string WorldCupActivity::getGameStartTimeLocal(std::int64_t utcTime) {
    // The time comes in milliseconds, while time_t counts seconds. Below, tm_mon starts at 0 for
    // January, hence the 1 added to it.
    const std::time_t time = utcTime / 1000;
    std::tm local{};
    localtime_r(&time, &local);
    return LocaleManager::FillIn(LocaleManager::L("worldcup_kick_off"),
                                 {std::to_string(local.tm_mon + 1), std::to_string(local.tm_mday),
                                  fmt::format("{:02}:{:02}", local.tm_hour, local.tm_min)});
}

// Bets

std::vector<Shared<BetInfo>> WorldCupActivity::getBetInfos() const {
    if (!activityData) return {};
    // Sorts a copy, so the order in the activity data stays as it is.
    std::vector<Shared<BetInfo>> bets = activityData->worldCupBetList;
    std::erase(bets, nullptr);
    // Won bets come first, then pending ones, then the rest, with the higher match id first in
    // each group. Lost 9, pending 4 and won 2 become 2, 4, 9.
    std::ranges::stable_sort(bets, std::greater(), [](const Shared<BetInfo>& bet) {
        return std::tuple(bet->status == Bets::Won, bet->status == Bets::Pending, bet->matchId);
    });
    return bets;
}

Shared<BetInfo> WorldCupActivity::findBet(int matchId, int result) const {
    if (!activityData) return nullptr;
    for (const Shared<BetInfo>& bet : activityData->worldCupBetList)
        if (bet && bet->matchId == matchId && bet->result == result) return bet;
    return nullptr;
}

// A relogin may have brought it before its answer came.
void WorldCupActivity::updateBetInfo(Shared<BetInfo> bet) {
    if (activityData && bet && !findBet(bet->matchId, bet->result))
        activityData->worldCupBetList.push_back(std::move(bet));
}

bool WorldCupActivity::isUnseenLoss(const BetInfo& bet) const {
    return bet.status == Bets::Lost && std::ranges::count(seenResultList, betKeyOf(bet)) == 0;
}

// A won bet counts as long as it has that status, whether seen or not; a loss counts until
// updateRedDotInfo has noted it. Two won bets, a noted loss and a new one give 3.
int WorldCupActivity::getRedDotCount() const {
    return static_cast<int>(std::ranges::count_if(
        getBetInfos(), [&](const auto& bet) { return bet->status == Bets::Won || isUnseenLoss(*bet); }));
}

// Marks all present losses as seen and stores the whole list, which onInit reads back. Only losses
// not yet listed are added, so no key is entered twice.
void WorldCupActivity::updateRedDotInfo() {
    for (const Shared<BetInfo>& bet : getBetInfos())
        if (isUnseenLoss(*bet)) seenResultList.push_back(betKeyOf(*bet));
    if (!seenResultList.empty())
        LocalStorage::SetString(resultsSeenKey, writeJson(writeValue(seenResultList)));
}
