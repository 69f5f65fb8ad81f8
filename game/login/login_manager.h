#pragma once

#include <cstdint>
#include <string>

#include "engine/base/signal.h"
#include "engine/motion/flow.h"
#include "engine/world/timer.h"
#include "game/content/screen_calls.h"
#include "game/core/singleton.h"
#include "game/net/net_manager.h"

struct S2CLogin;

// Logs the player in, and again when the connection drops.
class LoginManager : public Singleton<LoginManager> {
public:
    static constexpr double LoginTimeoutDuration = 10;  // seconds for one attempt

    LoginManager();

    // One attempt. It ends in the event "OnLoginSuccess" or "OnLoginFailed", in the update dialog, or in
    // silence.
    void Login(const Credentials& credentials, bool isReconnect = false);
    Signal<> onReply;  // the server has answered; the patch script may still have to come
    void Relogin();

    // No request goes out while one of these is false, but for the login itself.
    bool ConnectedToConnectorServer() const { return _connectedToConnectorServer; }
    bool IsLogin() const { return _isLogin; }
    void RegisterNetWork();  // follows the states of the connection that was just made

    std::int64_t getServerTime() const;  // UTC ms
    void updateServerTime(std::int64_t serverTime);

    std::string projectVersionMd5;  // of the content that the server expects
    std::string loginType;          // "facebook", "apple" or "guest", for the event log

private:
    void OnLogin(Shared<S2C> reply);
    void _onLogin(S2CLogin& reply);
    void OnLoginRefused(const S2CLogin& reply, bool isReconnect);
    bool TakeReconnect(const S2CLogin& reply);  // false: the app restarts
    void checkOffLineItemChange();

    void OnNetWorkStateChanged(pomelo::NetWorkState state);
    void EndRelogin();
    void ReloginTimeout();
    Flow<> reloginDownload();
    void onRestartApp() { _restartingApp = true; }

    bool _isLogin = false;
    bool _connectedToConnectorServer = false;
    bool _hasLoginOnce = false;
    bool _restartingApp = false;

    bool _relogingin = false;
    Timer _reloginTimer;
    WaitingHold _waitingForRelogin;
    Routine _reloginDownload;
};
