#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/core/singleton.h"
#include "game/net/messages/message.h"
#include "game/net/pomelo/client.h"

// Who logs in. The device id goes with every login; what a player doesn't have stays empty.
struct Credentials {
    std::string fbToken, fbId, appleId;
    std::string fbName, fbFullName, email;
};

// The one place through which the game talks to its server. Features ask through `request` (request.h).
class NetManager : public SingletonPersistent<NetManager> {
public:
    enum class TimeoutReason { Timeout, NotConnected, NotLogin };

    // Connects anew and sends the login request. It has no time-out: whoever logs in keeps a timer.
    void Login(const Credentials& credentials, bool isReconnect, std::function<void(Shared<S2C>)> onLogin);
    void Disconnect();

    // Of the present connection only.
    void RegisterNetWorkStateChangedEvent(const Owner& owner, std::function<void(pomelo::NetWorkState)> listener);
    void UnregisterNetWorkStateChangedEvent(const Entity& owner);

    void LogConnectServer(int step, std::string_view extraInfo = {});

    int LOGIN_FLAG = 0;
    std::string scriptMd5;  // of the patch script that the login reply names
};
