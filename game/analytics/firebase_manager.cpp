/*
 * Starts the analytics, crash report, configuration and push services and passes events, errors
 * and facts about the player to them. Init asks whether the services are available; setUp then
 * makes the state Ready, sets the known properties, sends the kept events and starts push messages
 * and the remote configuration. At login the user info step adds the player's data and tries the
 * push token again. User properties reach the services only in the Ready state.
 */
#include "game/analytics/firebase_manager.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "game/analytics/ab_test_manager.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/log_manager.h"
#include "game/core/device_helper.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/records/profile.h"
#include "game/net/messages/account.h"
#include "game/net/request.h"
#include "game/social/social_reward_manager.h"
#include "services/analytics.h"
#include "services/availability.h"
#include "services/crash_reports.h"
#include "services/push_messages.h"
#include "services/remote_config.h"

namespace {
const ReleasedAtRestart firebaseAtRestart{ReleaseStep::Firebase, FirebaseManager::Release};

// The profile is used without a check, so it must be loaded before this login step runs.
const AtLogin userInfoAtLogin{LoginStep::UserInfo, [](const S2CLogin&) {
                                  const auto& profile = KProfileManager::Instance().Profile();
                                  auto& services = FirebaseManager::Instance();
                                  services.setUserInfo(profile->_id, profile->iapTotal, profile->iapCount,
                                                       profile->creationTime);
                                  services.initCloudMessage();
                              }};

constexpr double sessionTimeout = 5;  // seconds
constexpr std::string_view edition = "release";
}  // namespace

void FirebaseManager::Init() {
    checkServices(*this, [this](bool available, const std::string& status) {
        if (available) return setUp();
        ::logError("[FirebaseManager] the services are not available: {}", status);
        state = State::Unavailable;
        cacheEventList.clear();
    });
}

void FirebaseManager::setUp() {
    Analytics::start(sessionTimeout);
    CrashReports::start();
    // Must come before the calls below: while the state is Starting, setUserProperty drops its
    // value and trackEvent puts events back on the list.
    state = State::Ready;

    // The device id itself logs a guest in.
    setUserProperty("client_uuid", Files::sha256(DeviceHelper::Instance().GetUDID()));
    if (const std::string adid = AdjustManager::Instance().getAdjustId(); !adid.empty())
        setUserProperty("adid", adid);
    setUserProperty("edition", edition);
    CrashReports::setCustomKey("edition", edition);
    // setUserInfo stored this id, in an earlier run or while the services were starting, so the
    // player is known without waiting for a login.
    if (const std::string uid = LocalStorage::GetString(LocalStorage::Key::MWUid, "", false); !uid.empty())
        setUserId(uid);
    SocialRewardManager::Instance().Init();

    LogManager::Instance().logFirebaseInit();
    // The list is emptied first; the state is Ready, so trackEvent sends each event and adds none
    // back.
    for (const auto& [name, event] : std::exchange(cacheEventList, {})) trackEvent(name, event);

    // The token may come before the login; uploadToken then returns for want of a profile, and
    // fcmToken holds it until initCloudMessage tries again.
    PushMessages::onToken.listen(*this, [this](const std::string& token) {
        fcmToken = token;
        uploadToken();
    });
    PushMessages::onMessage.listen(
        *this, [](const std::string& sender) { logInfo("[FirebaseManager] message from {}", sender); });
    PushMessages::start();
    fetchRemoteConfig();
}

// Events, purchases and errors

void FirebaseManager::trackEvent(std::string_view eventName, const LogEvent& event) {
    if (ready()) Analytics::logEvent(eventName, event.toFirebaseParameters());
    else if (state == State::Starting) cacheEventList.push_back({std::string(eventName), event});
}

void FirebaseManager::trackPurchaseEvent(std::string_view productId, float price) {
    if (!ready()) return;
    Analytics::logEvent("InAppPurchase", {{Analytics::currencyParameter, "USD"},
                                          {Analytics::valueParameter, static_cast<double>(price)},
                                          {"product_id", productId}});
}

// An errorType of UIError with the message x gives the event UIError, the log line UIError:x and
// the exception UIError. The exception comes last, after the log line and the key that belong to
// it.
void FirebaseManager::LogError(std::string_view errorType, std::string_view errorMessage,
                               std::string_view customKey) {
    if (!ready()) return;
    Analytics::logEvent(errorType);
    CrashReports::log(fmt::format("{}:{}", errorType, errorMessage));
    if (!customKey.empty()) CrashReports::setCustomKey(errorType, customKey);
    CrashReports::recordException(errorType);
}

// The player

void FirebaseManager::setUserInfo(std::string_view uid, int iapTotal, int iapCount,
                                  std::int64_t creationTime) {
    // Stored even while the services are not ready, because setUp reads it once they are.
    LocalStorage::SetString(LocalStorage::Key::MWUid, uid, false);
    setIapInfo("iapTotal", std::to_string(iapTotal));
    setIapInfo("iapCount", std::to_string(iapCount));
    setIslandId();
    setCreationTime(creationTime);
    // A repeated login of the same player does not set the id again; another uid replaces the old
    // one.
    if (ready() && uid != myUid) setUserId(uid);
}

void FirebaseManager::setIapInfo(std::string_view key, std::string_view value) {
    if (!ready()) return;
    logInfo("iap info : {} : {}", key, value);
    setUserProperty(key, value);
    CrashReports::setCustomKey(key, value);
}

void FirebaseManager::setIslandId() {
    setUserProperty("islandId", std::to_string(KProfileManager::Instance().IslandId()));
}

void FirebaseManager::setCreationTime(std::int64_t creationTime) {
    setUserProperty("creationTime", std::to_string(creationTime));
}

void FirebaseManager::setABTestGroup(int groupVer, std::string_view group) {
    // Version 3 with group b becomes the property g3 with the value b.
    setUserProperty(fmt::format("g{}", groupVer), group);
}

void FirebaseManager::setServerGroup(std::string_view groupJson) {
    setUserProperty("serverGroup", groupJson);
}

void FirebaseManager::setUserProperty(std::string_view name, std::string_view value) {
    if (ready()) Analytics::setUserProperty(name, value);
}

// Only the property is gated by ready(); the crash report call is not, so callers make sure of the
// Ready state first.
void FirebaseManager::setUserId(std::string_view uid) {
    myUid = uid;
    setUserProperty("MWUid", uid);
    CrashReports::setUserId(uid);
}

// Remote configuration: every value is a number and names the player's group in a test.

void FirebaseManager::fetchRemoteConfig() {
    RemoteConfig::fetch(*this, [](RemoteConfig::Fetch result) {
        switch (result) {
            case RemoteConfig::Fetch::Success: logInfo("[RemoteConfig] Fetch completed successfully!"); break;
            case RemoteConfig::Fetch::Canceled: return logInfo("[RemoteConfig] Fetch canceled.");
            case RemoteConfig::Fetch::Throttled: return logInfo("[RemoteConfig] Fetch throttled");
            case RemoteConfig::Fetch::Failed:
                return logInfo("[RemoteConfig] Fetch failed for unknown reason");
            case RemoteConfig::Fetch::Pending:
                return logInfo("[RemoteConfig] Latest Fetch call still pending.");
        }
        Json groups = Json::object();
        for (const auto& [key, text] : RemoteConfig::values()) {
            std::int64_t number = 0;
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
            // The whole text must be a number: 12 is taken, while 12a leaves end at the letter.
            // One such value gives up the whole set, and setServerGroup is not called.
            if (error != std::errc() || end != text.data() + text.size()) return;
            groups[key] = number;
        }
        ABTestManager::Instance().setServerGroup(groups);
    });
}

// Push messages

void FirebaseManager::uploadToken() {
    const auto& profile = KProfileManager::Instance().Profile();
    if (!ready() || fcmToken.empty() || !profile || profile->fcmToken == fcmToken) return;
    C2SUploadNotification upload;
    upload.token = fcmToken;
    // The lambda holds its own copy, as fcmToken may have changed by the time the answer comes.
    request<S2CUploadNotification>(*this, upload, [token = fcmToken](const auto& answer) {
        if (answer.succeeded()) LocalStorage::SetString("fcmToken", token);
    });
}

void FirebaseManager::initCloudMessage() {
    uploadToken();
    const auto& profile = KProfileManager::Instance().Profile();
    if (!ready() || !profile) return;
    subscribeTopic("all", "fcmAll");
    subscribeTopic("country_" + profile->country, "fcmCountry");
    if (!LocalStorage::GetString("fcmIsland").empty()) return;
    const int current = KProfileManager::Instance().IslandId();
    // Without a record the player joins the topics of all islands so far: on island 3 these are
    // island_1, island_2 and island_3, and island_3 is stored. Later islands come one by one
    // through subscriteNowIslandTopic, under the same key.
    for (int island = 1; island <= current; ++island)
        PushMessages::subscribe(fmt::format("island_{}", island));
    LocalStorage::SetString("fcmIsland", fmt::format("island_{}", current));
}

void FirebaseManager::subscriteNowIslandTopic(int islandId) {
    subscribeTopic(fmt::format("island_{}", islandId), "fcmIsland");
}

// The last topic is kept under cacheKey, so a repeated call with the same topic ends before it
// reaches the service.
void FirebaseManager::subscribeTopic(std::string topic, std::string_view cacheKey) {
    if (!ready() || LocalStorage::GetString(cacheKey) == topic) return;
    PushMessages::subscribe(topic);
    LocalStorage::SetString(cacheKey, topic);
}
