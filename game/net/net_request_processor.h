#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/net/request.h"

// A request that a feature keeps, to send it once or again and again, with its callbacks and its spinner. It
// also hears what the server pushes under the name of its reply. Dropping it releases it.
// For patch scripts: the game itself asks through `request`.
class NetRequestProcessor : public Entity {
public:
    static constexpr double INTERVAL = 10;  // the usual time-out
    using OnTimeout = std::function<void(const std::string& s2cName)>;

    // Sends nothing yet. `onResponse` only ever gets replies of the class `s2cName`. `spareLoading` shows the
    // spinner when the reply is slow.
    static std::unique_ptr<NetRequestProcessor> Create(Shared<C2S> c2s, OnTimeout onTimeout,
                                                       std::string s2cName, NetManager::Handler onResponse,
                                                       bool showNetWaiting = false,
                                                       double timeoutDuration = INTERVAL,
                                                       bool spareLoading = false);

    void Process(Shared<C2S> newC2s = nullptr);  // each call is a request of its own
    void Release() { endLife(); }                // gives up what is under way, for good

private:
    Flow<> exchange();

    Shared<C2S> _c2s;
    std::string _s2cName;
    NetManager::Handler _onResponse;
    OnTimeout _onTimeout;
    RequestOptions _options;
    bool _registered = false;
};
