#include "game/login/login_manager.h"

#include "engine/clock.h"
#include "game/net/net_manager.h"

static std::int64_t runTimeMs() { return static_cast<std::int64_t>(Clock::realTime() * 1000); }

std::int64_t LoginManager::getServerTime() const {
    return _serverTimeAtLogin + runTimeMs() - _realtimeSinceStartupAtLogin;
}

void LoginManager::updateServerTime(std::int64_t serverTime) {
    _serverTimeAtLogin = serverTime;
    _realtimeSinceStartupAtLogin = runTimeMs();
}

void LoginManager::RegisterNetWork() {
    NetManager::Instance().RegisterNetWorkStateChangedEvent(*this, [this](pomelo::NetWorkState state) {
        _connectedToConnectorServer = state == pomelo::NetWorkState::CONNECTED;
    });
}
