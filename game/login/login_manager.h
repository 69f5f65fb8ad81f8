#pragma once

#include <cstdint>
#include <string>

#include "game/core/singleton.h"
#include "game/net/pomelo/client.h"

// Logs the player in, again when the connection drops, and keeps the server's clock.
class LoginManager : public Singleton<LoginManager> {
public:
    // No request goes out while one of these is false, but for the login itself.
    bool ConnectedToConnectorServer() const { return _connectedToConnectorServer; }
    bool IsLogin() const { return _isLogin; }
    void RegisterNetWork();  // follows the states of the connection that was just made

    std::int64_t getServerTime() const;  // UTC ms
    void updateServerTime(std::int64_t serverTime);

    std::string projectVersionMd5;  // of the content that the server expects

private:
    bool _isLogin = false;
    bool _connectedToConnectorServer = false;
    std::int64_t _serverTimeAtLogin = 0;
    std::int64_t _realtimeSinceStartupAtLogin = 0;
};
