// What the game manager does when the app goes to the background and comes back.

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/game_util.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_turn.h"
#include "game/store/ad_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "services/notifications.h"

namespace {

constexpr std::int64_t restartAfterMs = 15 * 60 * 1000;
constexpr int remindedDays = 5;

// What calls the player back.
std::vector<LocalNotification> reminders(const KProfileManager& player) {
    const std::string title(Constants::displayName);
    std::vector<LocalNotification> list;
    // With full spins there is nothing to wait for, and this reminder is left out.
    if (player.Spins() < player.MAX_SPIN_COUNT) {
        // Spins below zero count as zero. The division rounds down and one interval is added: 23
        // missing at 5 a time give 4 + 1 = 5 intervals, and so do 20 missing. A step of zero gives
        // one interval.
        const int missing = player.MAX_SPIN_COUNT - std::max(player.Spins(), 0),
                  step = player.RECOVER_SPINS_EACH_TIME;
        list.push_back({"spins", ((step ? missing / step : 0) + 1) * Constants::RECOVER_SPINS_INTERVAL, title,
                        LocaleManager::L("slot_reminder")});
    }
    // A day after the last login, but not before midnight.
    const std::int64_t now = TimeUtil::getTimeStamp();
    // A login time ahead of this clock counts as just now, so the difference is never negative.
    const std::int64_t sinceLogin = now - std::clamp<std::int64_t>(player.Profile()->lastLoginTime, 0, now);
    // Five hours after the login 19 hours are left, or 68,400 seconds. More than a day after it
    // this is negative, and the time to midnight wins.
    const auto untilDayIsOver = static_cast<int>((TimeUtil::MILLISECS_PER_DAY - sinceLogin) / 1000);
    list.push_back({"dailybonus", std::max(TimeUtil::getSecondsLeftOfToday(), untilDayIsOver), title,
                    LocaleManager::L("dailybonus_reminder")});
    return list;
}

}  // namespace

void GameManager::initLocalNotification() {
    Util::unscheduleAllLocalNotification();
    Notifications::registerChannel({"AndroidChannel", "Default Android Channel", "Generic notifications"});
}

void GameManager::OnPause() {
    AdManager::Instance().OnApplicationPause(true);
    scheduleLocalNotification();
    _hideTime = TimeUtil::getTimeStamp();
    LogManager::Instance().logEnterBackGround(_hideTime);
}

void GameManager::OnResume() {
    AdManager::Instance().OnApplicationPause(false);
    // The next pause schedules the reminders anew, from the player's counts at that time.
    Util::unscheduleAllLocalNotification();
    // A hide time of zero means that no absence was noted: then there is neither a restart nor an
    // ad, and the log gets -1 as the time of return.
    const bool wasHidden = _hideTime > 0;
    const std::int64_t showTime = wasHidden ? TimeUtil::getTimeStamp() : -1;
    // An absence of exactly 15 minutes already restarts.
    const bool restart = wasHidden && showTime - _hideTime >= restartAfterMs;

    if (restart) DeviceHelper::Instance().RestartApplication();
    else if (wasHidden && !AdManager::Instance().getInterForbid())
        after(*this, 1, [this] {
            openInTurn(*this, [] { AdManager::Instance().checkShowInterstitial({}, "background"); });
        });
    LogManager::Instance().logEnterForeGround(_hideTime, showTime, restart);
    // The name is taken out before the listeners run, so one that a listener sets stays for the
    // next return. A restart doesn't fire it.
    if (!restart && !gameOnResumeEvent.empty())
        EventManager::Instance().TriggerEvent(std::exchange(gameOnResumeEvent, {}));
}

void GameManager::scheduleLocalNotification() {
    // The reminders are worked out from the profile, so before there is one none is scheduled.
    if (!KProfileManager::InstanceExists() || !KProfileManager::Instance().Profile()) return;
    for (const auto& [id, delay, title, text] : reminders(KProfileManager::Instance())) {
        logInfo("notify id : {} , notify time : {}s , title : {} , content : {}", id, delay, title, text);
        // The day in the id keeps the repeats apart: a delay of 3600 gives spins_0 at 3600
        // seconds, spins_1 at 90,000 and so on to spins_4 at 349,200.
        for (int day = 0; day < remindedDays; ++day)
            Util::scheduleLocalNotification(fmt::format("{}_{}", id, day), delay + day * 86'400, title, text);
    }
}
