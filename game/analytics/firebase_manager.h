#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/analytics/log_event.h"
#include "game/core/singleton.h"

// The bridge to the outside services for analytics, crash reports, remote configuration and push messages.
// Events that are logged while the services start are kept and sent after them; all else is dropped until
// then.
class FirebaseManager : public Singleton<FirebaseManager> {
public:
    void Init();  // starts the services, once in a run

    void trackEvent(std::string_view eventName, const LogEvent& event);
    void trackPurchaseEvent(std::string_view productId, float price);
    void LogError(std::string_view errorType, std::string_view errorMessage, std::string_view customKey);

    // What the services know about the player
    void setUserInfo(std::string_view uid, int iapTotal, int iapCount, std::int64_t creationTime);
    void setIapInfo(std::string_view key, std::string_view value);
    void setIslandId();
    void setCreationTime(std::int64_t creationTime);
    void setABTestGroup(int groupVer, std::string_view group);
    void setServerGroup(std::string_view groupJson);

    // Push messages: the server learns where to reach the player, topics reach many at once.
    void initCloudMessage();
    void subscriteNowIslandTopic(int islandId);

private:
    enum class State { Starting, Ready, Unavailable };
    struct cacheEvent {
        std::string event_name;
        LogEvent logEvent;
    };

    bool ready() const { return state == State::Ready; }
    void setUp();
    void setUserProperty(std::string_view name, std::string_view value);
    void setUserId(std::string_view uid);
    void fetchRemoteConfig();
    void uploadToken();
    void subscribeTopic(std::string topic, std::string_view cacheKey);

    State state = State::Starting;
    std::vector<cacheEvent> cacheEventList;
    std::string myUid;
    std::string fcmToken;
};
