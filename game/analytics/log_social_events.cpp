/*
 * Sends the events about friends, the island level, the daily wheel and progress in timed events.
 * Arguments pass through FIELDS to sendToServer unchanged, and no state is kept between calls. Two
 * methods do more: logNativeShare makes its own show_id, and logLevelUp also reports to
 * AdjustManager.
 */
#include "engine/base/clock.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"

// Friends

void LogManager::logFriendRequest(std::int64_t show_id, const Str& result, const Str& friend_id) {
    sendToServer("friend_request", FIELDS(show_id, result, friend_id));
}

void LogManager::logNativeShare(const Str& show_from, int current_native, int current_fb) {
    // Taken from Clock and not from ServerClock, which the pet events use, so the two kinds of id
    // need not share a time base.
    const std::int64_t show_id = Clock::utcMs();
    sendToServer("native_share", FIELDS(show_id, show_from, current_native, current_fb));
}

void LogManager::logInviteReward(const Str& friend_id, int spin_amount, int reason) {
    sendToServer("invite_reward", FIELDS(friend_id, spin_amount, reason));
}

void LogManager::logFriendVisit(const Str& friend_id) { sendToServer("friend_visit", FIELDS(friend_id)); }

void LogManager::logFriendRemove(const Str& friend_id) { sendToServer("friend_remove", FIELDS(friend_id)); }

// Island and daily wheel

void LogManager::logLevelUp() {
    // The event has no fields of its own; the island comes from the stamp, and the next line reads
    // it again for Adjust. Both use the profile as it is now, so it must already hold the island
    // to be reported.
    sendToServer("level_up");
    AdjustManager::Instance().logLevelUp(KProfileManager::Instance().IslandId());
}

void LogManager::logWheelShow(std::int64_t show_id, int current_level) {
    sendToServer("wheel_show", FIELDS(show_id, current_level));
}

void LogManager::logWheelSpin(int wheel_type, int wheel_result, int current_level, std::int64_t coin_amount) {
    sendToServer("wheel_spin", FIELDS(wheel_type, wheel_result, current_level, coin_amount));
}

// Progress of timed events

void LogManager::logActivityChange(int collectCount, int section, const Str& activityName, int activityId,
                                   int collectMax, int oldCount, int oldSection) {
    // The old count and section go along because no difference is worked out here.
    sendToServer("activity_change",
                 FIELDS(collectCount, section, activityName, activityId, collectMax, oldCount, oldSection));
}

void LogManager::logActivityCollect(int collectCount, int section, const Str& activityName, int activityId,
                                    int collectMax) {
    sendToServer("activity_collect", FIELDS(collectCount, section, activityName, activityId, collectMax));
}

void LogManager::logActivityRank(const Str& activityName, int activityId, int rank, int collectCount,
                                 int section, const Str& group) {
    sendToServer("activity_rank", FIELDS(activityName, activityId, rank, collectCount, section, group));
}

void LogManager::logCrossPromotion(std::string_view eventName, int activity_id, const Str& sub_type) {
    sendToServer(eventName, FIELDS(activity_id, sub_type));
}
