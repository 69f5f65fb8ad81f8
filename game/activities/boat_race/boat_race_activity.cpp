/*
 * Runs the boat race on the device: it builds or restores a race, turns symbols, attacks and raids
 * into points, and steers the robots around a drawn place for the player. Points come in through
 * addPoints to scoreUpdate, which caps the score, redraws the place if a new time section has
 * begun, moves the robots and saves. The race is kept in one member and one storage entry, while
 * the activity data says whether it is running. Login checks, the entrance and the main screen
 * read the standing from here.
 */
#include "game/activities/boat_race/boat_race_activity.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/base/log.h"
#include "game/activities/boat_race/boat_race_entrance_controller.h"
#include "game/activities/boat_race/boat_race_main_controller.h"
#include "game/activities/boat_race/boat_race_robot.h"
#include "game/activities/boat_race/boat_race_screens.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/core/util.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/collect_payout.h"
#include "game/flow/popup_order.h"

namespace {

constexpr std::string_view savedRaceKey = "BoatRace";

}  // namespace

Flow<Then> checkBoatRaceStart(CheckRun&) {
    if (const BoatRaceActivity* event = BoatRaceActivity::getBoatRaceActivity();
        event && !event->isRacing()) {
        // Set by the screen's callback. The login sequence waits on it, so the following check
        // can't put its window over this one.
        const Later<bool> shown;
        BoatRaceIntroduceController::createAndPopup(*event, [shown] { shown.set(true); });
        co_await shown;
    }
    co_return Then::GoOn;
}

Flow<Then> checkBoatRaceReward(CheckRun&) {
    if (const BoatRaceActivity* event = BoatRaceActivity::getFinishedRaceActivity()) {
        const Later<bool> shown;
        event->openRaceMain([shown] { shown.set(true); }, true);
        co_await shown;
    }
    co_return Then::GoOn;
}

// These objects register the event class and its two login checks when they are constructed;
// nothing needs to call them by name.
static const ActivityClass<BoatRaceActivity> boatRaceClass{ActivityType::BOAT_RACE};
static const PopupCheck raceStartAtLogin{LoginCheck::BoatRaceStart, checkBoatRaceStart};
static const PopupCheck raceRewardAtLogin{LoginCheck::BoatRaceReward, checkBoatRaceReward};

BoatRaceActivity* BoatRaceActivity::getBoatRaceActivity() {
    return ActivityManager::getOpen<BoatRaceActivity>(ActivityType::BOAT_RACE);
}

BoatRaceActivity* BoatRaceActivity::getFinishedRaceActivity() {
    // Looks through all events and not just the open ones, since a race whose time has run out
    // belongs to an event that is no longer open.
    for (BoatRaceActivity* event : ActivityManager::getAll<BoatRaceActivity>())
        if (event->activityEnd()) return event;
    return nullptr;
}

// The configuration

void BoatRaceActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    readCountingRules(config);
    _ranksGroupRule = member(config, "ranksGroupRule");
    readRewardsGroup(member(config, "rewardsGroup"));
    _minGoalScore = as<int>(member(config, "minGoal"));
    const CollectPayout pays(_collectPayout);
    // What a single result can pay, handed to the robots for their own scores. Entries of zero or
    // less are dropped, just as addPoints refuses them for the player.
    _payoutList = {pays.attackBet,   pays.attackBlockBet, pays.raidPerfectBet, pays.raidBet,
                   pays.slot1Symbol, pays.slot2Symbol,    pays.slot3Symbol};
    std::erase_if(_payoutList, [](int payout) { return payout <= 0; });
}

void BoatRaceActivity::readRewardsGroup(const Json& group) {
    _targetCoeff = as<float>(member(group, "targetCoeff"));
    _rewardList = as<List<Items>>(member(group, "rewards"));
    for (Items& items : _rewardList) std::erase(items, nullptr);
    if (const Json& minGoal = member(group, "minGoal"); !minGoal.is_null()) _minGoalScore = as<int>(minGoal);
}

Items BoatRaceActivity::getRankReward(int rank) const {
    // A place without a configured reward gets an empty list: with three rewards, places 3 and 4
    // receive nothing.
    return rank >= 0 && rank < std::ssize(_rewardList) ? _rewardList[rank] : Items();
}

Items BoatRaceActivity::getAllRewards() const {
    Items all;
    for (const Items& items : _rewardList) all.insert(all.end(), items.begin(), items.end());
    return all;
}

// Building a race, saving it and finding it again

void BoatRaceActivity::setActivityData(Shared<ActivityData> data) {
    // Comes first, because isRacing reads the data that is stored here.
    ActivityBase::setActivityData(std::move(data));
    if (!isRacing()) return;
    resumeRace();
    // The score stays as it is, but the pass through scoreUpdate brings the time section and the
    // robots up to date and saves the result.
    scoreUpdate(race.score);
    EventManager::Instance().TriggerEvent(EventKeys::RefreshRank);
}

void BoatRaceActivity::resumeRace() {
    const Shared<Race> saved = Race::Parse(parseJson(LocalStorage::GetString(savedRaceKey)));
    // A save is used only if it belongs to this event and passes isSound. Missing, foreign or
    // damaged ones lead to a fresh race with a score of 0.
    if (saved && saved->activityId == activityId && saved->isSound()) race = *saved;
    else initRaceInfo();
}

void BoatRaceActivity::initRaceInfo() {
    race = {};
    race.activityId = activityId;
    // Seat 0 is the player's, so the robots share out 1 to 4 in random order. If the server sent
    // fewer than four names, the remaining robots get an empty one.
    std::vector<int> seats{1, 2, 3, 4};
    Util::shuffle(seats);
    const List<Str>& names = activityData->names;
    for (std::size_t i = 0; i < seats.size(); ++i)
        race.robots.push_back(BoatRaceRobot::createRobot(i < names.size() ? names[i] : Str(""), seats[i]));
    // Needs the robots in place, as it gives them their ranks. The reset race has section -1,
    // which no lookup returns, so a first place is certain to be drawn.
    checkRobotRank();
    const int goal = goalFor(_targetCoeff, KProfileManager::Instance().Spins());
    logInfo("min goal : {} , goal : {}", _minGoalScore, goal);
    race.goal = std::max(_minGoalScore, goal);
    save();
}

int BoatRaceActivity::goalFor(float targetCoeff, int spins) {
    const float wanted = targetCoeff * static_cast<float>(spins);
    // The cap keeps the later conversion to int in range, and a product that is negative or zero
    // gives a goal of 0, which the caller raises to the minimum.
    const float raw = wanted > 0 ? std::floor(std::min(wanted, 1e9f)) : 0;
    // The step grows with the size of the goal. A raw value of 225 uses steps of 50: 4.5 steps
    // round to 4 and give 200, whereas 275 is 5.5 steps and gives 300.
    const int step = raw <= 200 ? 10 : raw <= 1000 ? 50 : raw <= 5000 ? 100 : raw <= 10000 ? 500 : 1000;
    return step *
           static_cast<int>(std::nearbyint(raw / static_cast<float>(step)));  // ties go to the even one
}

// The player's place is drawn anew whenever the race enters another section of its time.
void BoatRaceActivity::checkRobotRank() {
    const auto sections = as<List<Json>>(_ranksGroupRule);
    const auto current = std::ranges::find_if(sections, [elapsed = raceTime()](const Json& section) {
        const Json& range = member(section, "timeRange");
        const auto from = as<std::int64_t>(element(range, 0)), to = as<std::int64_t>(element(range, 1));
        // The start belongs to the section and the end doesn't, so neighbours can share a
        // boundary; -1 as the end means it never closes. If no section fits, the first one is
        // used.
        return from <= elapsed && (to == -1 || elapsed < to);
    });
    const int section = current == sections.end() ? 0 : static_cast<int>(current - sections.begin());
    // Stores the new section and compares it with the old one in a single step. Within the same
    // section the drawn place stays.
    if (std::exchange(race.timeSection, section) == section) return;

    const auto weights = as<List<int32_t>>(member(element(_ranksGroupRule, section), "weights"));
    race.rank = Util::getRandomValueWithWeight({0, 1, 2, 3, 4}, weights);
    // A draw that yields no place puts the player last.
    if (race.rank < 0) race.rank = boats - 1;
    // The robots take the places the player left free, in list order. With the player on 2 they
    // get 0, 1, 3 and 4.
    for (int i = 0; i < std::ssize(race.robots); ++i) race.robots[i]->rank = i < race.rank ? i : i + 1;
}

void BoatRaceActivity::Race::keys(Keys& key) {
    key("activityId", activityId)("score", score)("rank", rank)("timeSection", timeSection)("goal", goal);
    key("lastShowScore", lastShowScore)("robot", robots);
}

bool BoatRaceActivity::Race::isSound() const {
    const auto isPlace = [](int place) { return place >= 0 && place < boats; };
    const auto isTaken = [&](int seat) {
        return std::ranges::any_of(
            robots, [&](const auto& robot) { return robot && robot->seat == seat && isPlace(robot->rank); });
    };
    // Exactly four robots with all four seats taken means that none is missing and no seat is used
    // twice. Code that finds a lane by its seat or a robot by its index relies on this.
    return isPlace(rank) && score >= 0 && std::ssize(robots) == boats - 1 &&
           std::ranges::all_of(std::array{1, 2, 3, 4}, isTaken);
}

void BoatRaceActivity::save() const {
    LocalStorage::SetString(savedRaceKey, writeJson(race.ToJson()));
    logInfo("Save Boat Info");
}

// The save names no race: left behind, it would pass for the next one.
void BoatRaceActivity::forgetRace() {
    LocalStorage::DeleteKey(savedRaceKey);
    race = {};
    // Makes isRacing false at once, without waiting for new data from the server.
    if (activityData) activityData->raceStatus = 0;
}

// Scoring

bool BoatRaceActivity::checkRaceValueChanged(int symbolCount, int bet) {
    return addPoints(CollectPayout(_collectPayout).ofSymbols(symbolCount), bet);
}

bool BoatRaceActivity::checkRaceAttackRaidResult(bool isAttack, bool isPerfect, int bet) {
    // Attacks and raids happen away from the event, so this looks up the open one itself and
    // reports false if there is none.
    BoatRaceActivity* event = getBoatRaceActivity();
    if (!event) return false;
    const CollectPayout pays(event->_collectPayout);
    return event->addPoints(isAttack ? pays.ofAttack(isPerfect) : pays.ofRaid(isPerfect), bet);
}

bool BoatRaceActivity::addPoints(int payout, int bet) {
    if (!isOpen() || !isRacing() || payout <= 0 || bet <= 0) return false;
    // The gain is kept uncapped for the icons that fly, while the score stops at the goal: 300
    // points on 900 of 1000 leave changedValue at 300 and the score at 1000. Both calculations
    // saturate, so large bets can't overflow.
    changedValue = saturatedProduct(payout, bet);
    scoreUpdate(saturatedSum(race.score, changedValue));
    return true;
}

void BoatRaceActivity::scoreUpdate(int score) {
    // After the player has reached the goal or the time is over, nothing moves any more, the
    // robots included.
    if (activityEnd() || race.score >= race.goal) return;
    race.score = std::min(score, race.goal);
    // Must precede the robots' update, which is given the player's place and has to see the newly
    // drawn one.
    checkRobotRank();
    std::array<int, boats - 1> robotScores{};
    for (std::size_t i = 0; i < robotScores.size(); ++i) {
        race.robots[i]->robotScoreUpdate(race.score, race.goal, race.rank, _payoutList);
        robotScores[i] = race.robots[i]->score;
    }
    save();
    LogManager::Instance().logBoatRaceCollect(activityId, activityData->raceId, race.goal, race.score,
                                              robotScores, raceTime());
}

// How the race stands

bool BoatRaceActivity::isRacing() const { return activityData && activityData->raceStatus == 1; }

bool BoatRaceActivity::activityEnd() const { return isRacing() && !isOpen(); }

std::int64_t BoatRaceActivity::raceTime() const {
    return activityData ? saturatedDifference(ServerClock::now(), activityData->raceStartTime) : 0;
}

BoatRaceActivity::EndStatus BoatRaceActivity::getRaceEndStatus() const {
    if (!isRacing() || race.robots.empty()) return EndStatus::NoRace;
    // Tested before the win, so a player who reached the goal still gets TimeOver once the event
    // has closed. The order of the enum's values matters too, as screens compare them with <=
    // Running and >= PrizesTaken.
    if (activityEnd()) return EndStatus::TimeOver;
    if (race.score >= race.goal && race.rank < prizePlaces) return EndStatus::Won;
    const auto hasPrize = [this](const auto& robot) {
        return robot->score >= race.goal && robot->rank < prizePlaces;
    };
    // Either the player arrived outside the prizes, or three robots already hold them all.
    if (race.score >= race.goal || std::ranges::count_if(race.robots, hasPrize) >= prizePlaces)
        return EndStatus::PrizesTaken;
    return EndStatus::Running;
}

std::vector<int> BoatRaceActivity::getSortPlayerSeat() const {
    struct Standing {
        int seat, score;
        std::string name;
        int finalRank;
    };
    std::vector<Standing> standings{
        {0, race.score, AvatarAndNameHelper::Instance().GetSelfName(), race.rank}};
    for (const auto& robot : race.robots)
        standings.push_back({robot->seat, robot->score, robot->name, robot->rank});
    std::ranges::stable_sort(standings, [this](const Standing& one, const Standing& other) {
        // Boats at the goal have equal scores to show, so their drawn ranks decide. The others go
        // by score and then by name, and the stable sort leaves the player ahead in a full tie.
        if (one.score >= race.goal && other.score >= race.goal) return one.finalRank < other.finalRank;
        return one.score == other.score ? one.name < other.name : one.score > other.score;
    });
    std::vector<int> seats;
    for (const Standing& standing : standings) seats.push_back(standing.seat);
    return seats;
}

int BoatRaceActivity::getShowRank() const {
    // At the goal the drawn place is final. An empty race also ends here, since its score and goal
    // are both 0, and returns its rank of -1.
    if (race.score >= race.goal) return race.rank;
    const std::vector<int> seats = getSortPlayerSeat();
    return static_cast<int>(std::ranges::find(seats, 0) - seats.begin());
}

void BoatRaceActivity::updateLastShowScore() {
    race.lastShowScore = race.score;
    // The next visit starts the boats from these values and moves them on to the scores of that
    // time.
    for (const auto& robot : race.robots) robot->showScore = robot->score;
    save();
}

// Screens

Ref<ActivityEntranceBase> BoatRaceActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<BoatRaceEntranceController>(*this, fromLogin);
}

void BoatRaceActivity::onEntranceClicked() {
    // Without data from the server there is no status to go by. Status 0 leads to the
    // introduction, 1 to the race, and others do nothing.
    if (!checkAppVersion() || !activityData) return;
    if (activityData->raceStatus == 0) return BoatRaceIntroduceController::createAndPopup(*this, {});
    if (!isRacing()) return;
    resumeRace();
    openRaceMain({}, false);
}

Flow<> BoatRaceActivity::onOver() {
    // Only a race that was cut off by the end of the event needs its screen; the flow then waits
    // until that screen calls back.
    if (!activityEnd()) co_return;
    const Later<bool> seen;
    openRaceMain([seen] { seen.set(true); }, false);
    co_await seen;
}

void BoatRaceActivity::openRaceMain(Callback callback, bool finish) const {
    using Opening = BoatRaceMainController::Opening;
    BoatRaceMainController::createAndPopup(*this, finish ? Opening::AfterItsTime : Opening::Visit,
                                           std::move(callback));
}
