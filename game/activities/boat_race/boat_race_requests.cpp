/*
 * Asks the server to start or end a race and applies its answer to the event. Both requests are
 * coroutines whose reference to the event may be empty once they have waited, so it is tested
 * again before the event is touched. A start takes over the new activity data, then the rewards
 * and the race, and only then triggers RefreshRank. An end works from copies taken before the
 * wait, forgets the race and triggers RaceEnd. The callback runs on failure as well, or goes on to
 * the reward popup.
 */
#include "game/activities/activity_request.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/core/event_manager.h"
#include "game/net/messages/race.h"
#include "game/net/net_error_code.h"
#include "game/rewards/popups/voyage_multi_reward_controller.h"

// Both run for the manager: a relogin may replace the event while they wait.

void BoatRaceActivity::startRace(std::function<void(bool)> callback) const {
    run(ActivityManager::Instance(), askToStart(*this, std::move(callback)));
}

void BoatRaceActivity::endRace(Callback callback) const {
    run(ActivityManager::Instance(), askToEnd(*this, std::move(callback)));
}

Flow<> BoatRaceActivity::askToStart(ActivityRef<BoatRaceActivity> event, std::function<void(bool)> callback) {
    C2SStartRace ask;
    ask.activityId = event.id();
    const auto answer =
        co_await requestForActivity<S2CStartRace>(ask, event->getActivityName(), "start race");
    // An answer without activity data, or one whose event has gone, counts as a failure too. It
    // carries no error text of its own, so the notice then shows the one for a wrong race status.
    if (!answer.succeeded() || !answer->activityData || !event) {
        co_await noticeRead(answer.succeeded()
                                ? NetErrorCode::getDescription(NetErrorCode::BoatRaceError::WRONG_RACE_STATUS)
                                : answer.errorText());
        co_return callback(false);
    }

    event->activityData = answer->activityData;
    ActivityManager::Instance().updateOneActivity(answer->activityData, false);
    event->readRewardsGroup(answer->rewardsGroup);
    event->initRaceInfo();
    LogManager::Instance().logBoatRaceJoin(event.id(), answer->activityData->raceId, event->race.goal);
    EventManager::Instance().TriggerEvent(EventKeys::RefreshRank);
    callback(true);
}

Flow<> BoatRaceActivity::askToEnd(ActivityRef<BoatRaceActivity> event, Callback callback) {
    if (!event->isRacing()) co_return callback();
    // Name, race and time are copied now, because the log and the popup need them after the wait,
    // when the event may be gone or its race forgotten.
    const std::string name = event->getActivityName();
    const Race ended = event->race;
    const std::int64_t time = event->raceTime();
    C2SEndRace ask;
    ask.activityId = event.id();
    ask.raceId = event->activityData->raceId;
    // A race that the event's end cuts off short of the goal sends the complement of its rank: 0
    // becomes -1 and 2 becomes -3. Being negative, it also fails the prize test below, so no
    // reward popup opens.
    ask.rank = ended.score < ended.goal && event->activityEnd() ? ~ended.rank : ended.rank;
    const auto answer = co_await requestForActivity<S2CEndRace>(ask, name, "end race");
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        co_return callback();
    }

    if (event) event->forgetRace();
    EventManager::Instance().TriggerEvent(EventKeys::RaceEnd);
    LogManager::Instance().logBoatRaceReward(ask.activityId, ask.raceId, ended.goal, ask.rank, time,
                                             answer->items);
    if (ask.rank < 0 || ask.rank >= prizePlaces) co_return callback();
    VoyageMultiRewardController::createAndPopup(answer->items, answer->cardPackRewards, std::move(callback),
                                                fmt::format("{}_{}_{}", name, ask.activityId, ask.raceId));
}
