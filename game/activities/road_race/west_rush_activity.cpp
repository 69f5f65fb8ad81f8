/*
 * Keeps the rules and the standing of the race. onInit reads the wheel, the bets and the road from
 * the configuration, and the getters work out tokens, steps and due boxes from the latest
 * activityData. runWheel sends a spin and stores the record that comes back, so the getters give
 * the new standing before anything has moved on the screen. Those that read a number from the
 * record give 0 while there is none.
 */
#include "game/activities/road_race/west_rush_activity.h"

#include <algorithm>

#include "game/activities/activity_request.h"
#include "game/activities/road_race/west_rush_entrance_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/collect_item.h"
#include "game/net/messages/race.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"

static const ActivityClass<WestRushActivity> westRushClass{ActivityType::WEST_RUSH};
static constexpr std::string_view storedBet = "WestRushBet";

void WestRushActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    readCountingRules(config);
    grids = as<List<std::int32_t>>(member(config, "grids"));
    betList = as<List<std::int32_t>>(member(config, "betList"));
    stageLen = as<int>(member(config, "stageLen"));
    stageConfig = member(config, "stageConfig");
}

// Covers what other code takes for granted: the wheel reads grid values 0 to 11, and the screen
// falls back on the first bet of the list.
bool WestRushActivity::isPlayable() const {
    constexpr int longestRoad = 1'000'000;
    return getMaxTrailIndex() >= 1 && getMaxTrailIndex() <= longestRoad && stageLen >= 1 &&
           grids.size() == 12 && !betList.empty() && std::ranges::min(betList) >= 1;
}

void WestRushActivity::updateActivityData(Shared<ActivityData> data) {
    // The old count has to be read before the record is replaced. With 8 tokens before and 11
    // after, changedValue is 3, which the entrance uses for its flying icons.
    const int before = getSteps();
    activityData = std::move(data);
    changedValue = getSteps() - before;
    LogManager::Instance().logWestRushCollect(activityId, changedValue, 1, "");
}

void WestRushActivity::handleReLogin() {
    // The stored bet isn't compared with betList here; the screen does that when it opens.
    if (const int bet = LocalStorage::GetInt(storedBet); bet > 0) setCurrentBet(bet);
}

Ref<ActivityEntranceBase> WestRushActivity::createEntrance(bool fromLogin) {
    return ActivityEntranceController::create<WestRushEntranceController>(*this, fromLogin);
}

void WestRushActivity::onEntranceClicked() {
    if (checkAppVersion() && isOpen()) GameManager::Instance().SwitchToWestRush();
}

Ref<Sprite> WestRushActivity::getRewardIcon(ItemType type, bool isBig, int) const {
    if (type != ItemType::TrailWheelToken || !isOpen()) return nullptr;
    return getSpriteByName(isBig ? "west_rush_token_big" : "west_rush_token");
}

// The wheel

int WestRushActivity::getCurrentBet() {
    // A currentBet of 0 means that none has been chosen. The first bet is then used without being
    // stored, and with an empty list the answer stays 0.
    if (currentBet == 0 && !betList.empty()) currentBet = betList.front();
    return currentBet;
}

void WestRushActivity::setCurrentBet(int bet) { LocalStorage::SetInt(storedBet, currentBet = bet); }

int WestRushActivity::getSteps() const { return activityData ? std::max(activityData->collectCount, 0) : 0; }

// Static, because the race can go while the request is out. After the wait race is dereferenced
// only where moved has proved that it still exists, and errorType is built beforehand for the same
// reason.
Flow<std::optional<WestRushActivity::WheelResult>> WestRushActivity::runWheel(
    ActivityRef<WestRushActivity> race, int bet) {
    C2SRunTrailWheel spin;
    spin.activityId = race.id();
    spin.bet = bet;
    spin.seq = ProtocolSequencer::TrailWheelSeq();
    const std::string errorType = "ActivityError_" + race->activityName;
    const auto answer = co_await requestUntilAnswered<S2CRunTrailWheel>(spin);
    if (!answer.succeeded()) {
        LogManager::Instance().logError(errorType, fmt::format("wheel {}", answer->errorCode));
        co_await noticeRead(answer.errorText());
        co_return std::nullopt;
    }

    // Reached only after a success, so a refused spin doesn't advance the sequence.
    ProtocolSequencer::AddSequence(ProtocolSequencer::TrailWheel);
    const Shared<ActivityData> record = answer->activityData;
    // A record that is absent or belongs to another activity changes nothing, and neither does one
    // that arrives after the race has gone. The result then says so, and the screen plays no move.
    const bool moved = race && record && record->activityId == race.id();
    if (moved) {
        ActivityManager::Instance().updateOneActivity(record, false);
        race->setActivityData(record);
    }
    LogManager& log = LogManager::Instance();
    log.logWestRushSpin(race.id(), answer->gridIndex, bet, answer->hasDash);
    if (answer->trailItem && record)
        log.logWestRushReward(race.id(), record->trailCount, "step", std::vector{answer->trailItem}, -1,
                              record->rewardListIndex);
    co_return WheelResult{answer->gridIndex, answer->hasDash == 1, moved, answer->trailItem};
}

// The road

int WestRushActivity::getMaxTrailIndex() const {
    return _collectItems.empty() ? 0 : _collectItems.back()->collectCount;
}

int WestRushActivity::getTrailCount() const {
    // Kept on the road: if the last milestone is at 200, a trailCount of 203 reads as 200 and one
    // of -1 as 0.
    return activityData ? std::max(0, std::min(activityData->trailCount, getMaxTrailIndex())) : 0;
}

int WestRushActivity::getTrailMax() const { return activityData ? activityData->collectMax : 0; }
int WestRushActivity::getClaimedCount() const {
    return activityData ? std::max(activityData->collectRewardIndex, 0) : 0;
}

bool WestRushActivity::isBoxDue() const {
    // With the next milestone at 40, the box is due at step 40 but not at 39. The second test ends
    // this after the last box, when no milestone is left to claim.
    return activityData && getTrailCount() >= getTrailMax() && getClaimedCount() < std::ssize(_collectItems);
}

bool WestRushActivity::paysSpins(const CollectItem& milestone) {
    return std::ranges::count(milestone.items, ItemType::Spins, &Item::itemType) > 0;
}

bool WestRushActivity::isMapped(int step) const {
    return activityData && stageLen >= 1 && activityData->stageMap.contains(step / stageLen);
}

TrailMark WestRushActivity::getItemByStep(int step) const {
    if (!isMapped(step)) return TrailMark::None;
    // An entry is the tile within its stage times ten, plus the mark. With a stageLen of 20, step
    // 47 is tile 7 of stage 2, and an entry of 72 there means a Dash. An entry of 76 is passed
    // over, since marks end at 5, and the first match wins.
    for (const std::int32_t entry : activityData->stageMap.at(step / stageLen))
        if (entry >= 0 && entry / 10 == step % stageLen && entry % 10 <= static_cast<int>(TrailMark::Final))
            return static_cast<TrailMark>(entry % 10);
    return TrailMark::None;
}
