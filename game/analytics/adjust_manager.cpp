/*
 * Reports milestones to the attribution service. Each log method builds a milestone name and
 * passes it to track, which looks up the token in the settings and sends nothing when there is
 * none. init must have run before getAdjustId can return an id. The retention check compares the
 * registration day with today and keeps the last day sent in local storage.
 */
#include "game/analytics/adjust_manager.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/profile.h"
#include "services/attribution.h"

namespace {
constexpr int lastRetentionDay = 4;

// The tokens that the service has issued are settings; a milestone without one is not sent.
void track(std::string_view milestone, Attribution::Milestone values = {}) {
    values.token = Options::text(fmt::format("attribution.events.{}", milestone));
    if (values.token.empty()) return;
    logInfo("[AdjustManager] {}", milestone);
    Attribution::track(values);
}
}  // namespace

void AdjustManager::init() {
    if (std::exchange(inited, true)) return;
    Attribution::start(Options::text("attribution.appToken"),
                       [](std::string_view line) { logInfo("[AdjustManager] {}", line); });
}

std::string AdjustManager::getAdjustId() {
    // An empty answer is not kept, so the next call asks the service again; a found id is kept.
    if (adid.empty() && inited) adid = Attribution::deviceId();
    return adid;
}

void AdjustManager::logRegistration() { track("registration"); }

void AdjustManager::checkRetentionEvent() {
    constexpr std::string_view sentKey = "RetentionDay";
    const auto& profile = KProfileManager::Instance().Profile();
    const int sent = LocalStorage::GetInt(sentKey);
    if (!profile || sent >= lastRetentionDay) return;
    // Registered on day 100 and back on day 102 gives 1 + 102 - 100 = 3, so retention3 is sent and
    // 3 is stored.
    const int day = 1 + TimeUtil::getDayByTs(ServerClock::now()) -
                    TimeUtil::getDayByTs(profile->creationTime);  // the first is that of the registration
    // Later checks on the same day stop here, since day equals sent.
    if (day < 2 || day > lastRetentionDay || day == sent) return;
    if (day == 2) track("secondDay");
    track(fmt::format("retention{}", day));
    LocalStorage::SetInt(sentKey, day);
}

void AdjustManager::LogPurchase(float price, std::string_view currency, std::string_view receiptId) {
    track("purchase",
          {.revenue = price, .currency = std::string(currency), .transactionId = std::string(receiptId)});
}

void AdjustManager::logFirstPurchase(float, std::string_view, std::string_view) { track("firstPurchase"); }

// Island 7 needs a token under attribution.events.island7.
void AdjustManager::logLevelUp(int islandId) { track(fmt::format("island{}", islandId)); }

void AdjustManager::logAdStart() { track("adView"); }

void AdjustManager::logAdCompleted() { track("adCompleted"); }
