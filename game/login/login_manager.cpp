/*
 * Sends login requests, carries the answer through the patch script into the rest of the game, and
 * logs in again when the connection drops. An answer passes OnLogin, the hot fix and _onLogin,
 * which tells apart refusals, outdated apps, first logins and reconnects. A drop goes through
 * OnNetWorkStateChanged to Relogin, whose attempt normally ends in TakeReconnect, or in
 * ReloginTimeout with its retry notice. _hasLoginOnce separates the first login from reconnects,
 * and _relogingin marks a reconnect under way.
 */
#include "game/login/login_manager.h"

#include "engine/assets/scenes.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/patch/hot_fix_manager.h"
#include "game/content/download/download_manager.h"
#include "game/core/constants.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/core/server_clock.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/items.h"
#include "game/net/messages/login.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/social/social_reward_manager.h"
#include "game/ui/notice_controller.h"

namespace {

const ReleasedAtRestart loginAtRestart{ReleaseStep::Login, LoginManager::Release};

std::string storedAppleId() { return LocalStorage::GetString("appleId", "", false); }

// The island counts as part of the player, because TakeReconnect later reads the stored profile's
// island without a check.
bool hasPlayer(const S2CLogin& reply) {
    return reply.profile && !reply.profile->_id.empty() && reply.profile->island;
}

void fire(std::string_view event) { EventManager::Instance().TriggerEvent(event); }

}  // namespace

LoginManager::LoginManager() {
    EventManager::Instance().AddListener(EventKeys::RestartApp, {this, &LoginManager::onRestartApp});
}

void LoginManager::Login(const Credentials& credentials, bool isReconnect) {
    NetManager::Instance().Login(credentials, isReconnect, [self = Ref(this)](Shared<S2C> reply) {
        if (self) self->OnLogin(std::move(reply));
    });
}

void LoginManager::OnLogin(Shared<S2C> reply) {
    NetManager::Instance().LogConnectServer(100);
    logInfo("LoginManager: OnLogin()");
    const auto login = std::dynamic_pointer_cast<S2CLogin>(reply);
    // A reply of another type leaves the timers running, so the attempt can still end by timeout.
    if (!login) return;
    // Cancelled at the answer, not after the patch, so a slow script doesn't count as a timeout.
    // _relogingin stays set, so a connection lost during the patch still leads to ReloginTimeout.
    _reloginTimer.cancel();
    onReply();
    HotFixManager::Instance().startHotFix([self = Ref(this), login] {
        if (self) self->_onLogin(*login);
    });
}

void LoginManager::_onLogin(S2CLogin& reply) {
    // Whatever the reply says, a run has one first login, and that one must bring the player.
    const bool isReconnect = _hasLoginOnce;
    // Turned into an error so that it takes the refusal path below. A reconnect is exempt, since
    // TakeReconnect copes with a reply that has no profile.
    if (reply.Succeed() && !isReconnect && !hasPlayer(reply))
        reply.errorCode = NetErrorCode::ClientErrorCode::CANNOT_CONNECT_SERVER;

    if (!reply.Succeed()) return OnLoginRefused(reply, isReconnect);
    // Returns before _isLogin is set, so ordinary requests stay held back in an app that is too
    // old. A version equal to the minimum passes.
    if (reply.minAppVersion > Constants::AppVersion) return GameManager::Instance().ShowUpdateVersion();

    _isLogin = true;
    updateServerTime(reply.serverTime);
    if (isReconnect) {
        // False means that the app is restarting for another player or island, so the rest of the
        // reply must not be applied to the old one.
        if (!TakeReconnect(reply)) return;
    } else {
        _hasLoginOnce = true;
        // These steps run at the first login only; the range from IslandMessages to Bets further
        // down runs after a reconnect too.
        AtLogin::run(LoginStep::Config, LoginStep::AbTests, reply, isReconnect);
        checkOffLineItemChange();
    }
    projectVersionMd5 = reply.projectVersionMD5;
    AtLogin::run(LoginStep::IslandMessages, LoginStep::Bets, reply, isReconnect);
    GameManager::Instance().OnLogin(reply, isReconnect);

    if (isReconnect) {
        // The connection may drop again while an earlier download is still going; that one is
        // stopped so that two don't run side by side.
        _reloginDownload.stop();
        _reloginDownload = run(*this, reloginDownload());
    }
    if (reply.recoverSpinCount > 0)
        LogManager::Instance().logPropGet(ItemType::Spins, reply.recoverSpinCount,
                                          ItemChangeReason::SPIN_AUTO_RECOVER);
    // The connection may have dropped while the patch script came.
    if (!_connectedToConnectorServer) OnNetWorkStateChanged(pomelo::NetWorkState::DISCONNECTED);
}

void LoginManager::OnLoginRefused(const S2CLogin& reply, bool isReconnect) {
    logError("[LoginManager] OnLogin(): S2CLogin error code={}", reply.errorCode);
    GameManager::Instance().OnLogin(reply, isReconnect);
    // A refused first login needs nothing more here; the steps below are for a player who was
    // already in the game.
    if (!isReconnect) return;

    LogManager::Instance().LogReconnect("failed", std::to_string(reply.errorCode));
    // The token is emptied before the restart, because ChooseLogin logs in by itself with whatever
    // token it finds.
    if (reply.errorCode == NetErrorCode::Social::FACEBOOK_QUERY_INFO_ERROR) {
        FacebookManager::Instance().cacheFbToken("");
        DeviceHelper::Instance().RestartApplication();
    } else if (_relogingin) {
        ReloginTimeout();
    }
}

// Compares the reply with the profile in memory before anything is overwritten. The same player on
// the same island is updated in place; a difference in either restarts the app.
bool LoginManager::TakeReconnect(const S2CLogin& reply) {
    if (!_relogingin) {
        logError("[LoginManager] Received reconnect S2CLogin, but '_relogingin' is false!!");
        LogManager::Instance().LogReconnect("success", "0");
        return true;
    }
    EndRelogin();

    KProfile& profile = *KProfileManager::Instance().Profile();
    // The reply may lack the profile or the island. What is missing can't differ, so it causes no
    // restart.
    const Shared<Island> island = reply.profile ? reply.profile->island : nullptr;
    const bool isOtherPlayer = reply.profile && reply.profile->_id != profile._id;
    // One difference is enough: the same id under a new name restarts the app as well.
    const bool isOtherIsland =
        island && (island->id != profile.island->id || island->name != profile.island->name);
    if (isOtherPlayer) {
        LogManager::Instance().logReloginError(DeviceHelper::Instance().GetUDID(),
                                               FacebookManager::Instance().getFbToken(), storedAppleId(),
                                               profile._id, reply.profile->_id);
    } else if (isOtherIsland) {
        logInfo("[LoginManager] OnLogin(): need restart app, oldIslandName={}", profile.island->name.c_str());
        logInfo("[LoginManager] OnLogin(): need restart app, newIslandName={}", island->name.c_str());
    }
    if (isOtherPlayer || isOtherIsland) {
        DeviceHelper::Instance().RestartApplication();
        return false;
    }

    // The target is stored before MasterChanged goes out, and the island is updated before
    // OnReconnectSuccess, so that listeners to either event find the new data.
    GameManager::Instance().RaidTarget = reply.raidTarget;
    fire(EventKeys::MasterChanged);
    profile.UpdateIsland(island);
    fire(EventKeys::OnReconnectSuccess);
    SocialRewardManager::Instance().handleOfflineFanpageCode();
    LogManager::Instance().LogReconnect("success", "1");
    return true;
}

// What others took while the player was away is in the profile already: it only goes into the event log.
void LoginManager::checkOffLineItemChange() {
    request<S2CGetItemChange>(*this, C2SGetItemChange(), [](const Answer<S2CGetItemChange>& answer) {
        if (!answer.succeeded()) return;
        for (const Json& change : answer->itemChangeList) {
            // For example, itemType 1 with itemCount 2 and reason 0 is logged as two shields spent
            // on ISLAND_DEFENCE. Other codes still make an entry, with None or "unknown".
            const int type = as<int>(member(change, "itemType")), reason = as<int>(member(change, "reason"));
            LogManager::Instance().logPropConsume(type == 0   ? ItemType::Coin
                                                  : type == 1 ? ItemType::Shield
                                                              : ItemType::None,
                                                  as<std::int64_t>(member(change, "itemCount")),
                                                  reason == 0   ? ItemChangeReason::ISLAND_DEFENCE
                                                  : reason == 1 ? ItemChangeReason::ISLAND_RAID
                                                                : "unknown");
        }
    });
}

void LoginManager::RegisterNetWork() {
    NetManager::Instance().RegisterNetWorkStateChangedEvent(
        *this, [this](pomelo::NetWorkState state) { OnNetWorkStateChanged(state); });
}

void LoginManager::OnNetWorkStateChanged(pomelo::NetWorkState state) {
    using enum pomelo::NetWorkState;
    // Indexed by the value of the state, so the order must match pomelo::NetWorkState. A state
    // added there needs a name here, or the lookup runs past the end.
    static constexpr std::string_view names[] = {"CLOSED",       "CONNECTING", "CONNECTED",
                                                 "DISCONNECTED", "TIMEOUT",    "ERROR"};
    logInfo("[LoginManager] NetWorkStateChangedEvent: {}", names[static_cast<int>(state)]);
    // CONNECTING counts as not connected too, so requests wait until the connection stands.
    _connectedToConnectorServer = state == CONNECTED;

    // A drop before the first login is left to the login scene, which repeats its attempts itself,
    // and one during a restart needs no new login.
    const bool isLost = state == DISCONNECTED && _hasLoginOnce && !_restartingApp;
    if (isLost) _isLogin = false;
    // During an attempt, TIMEOUT and ERROR end it at once instead of after the full ten seconds.
    // Outside one they are only logged, and just a real drop starts a new login.
    if (_relogingin && (isLost || state == TIMEOUT || state == ERROR)) {
        ReloginTimeout();
    } else if (isLost) {
        logInfo("Disconnected by server, need relogin");
        Relogin();
    }
}

void LoginManager::Relogin() {
    // Tests and sets the flag in one step: a call during an attempt returns here, so the attempt
    // keeps its one timer and one request.
    if (std::exchange(_relogingin, true)) return;
    _isLogin = false;
    _waitingForRelogin.take();
    _reloginTimer = after(*this, LoginTimeoutDuration, [this] { ReloginTimeout(); });

    FacebookManager& facebook = FacebookManager::Instance();
    const std::string token = facebook.getFbToken();
    // A Facebook token goes before the stored Apple id. With neither, the credentials are as empty
    // as those of a guest login.
    Login(token.empty() ? Credentials{.appleId = storedAppleId()} : Credentials{token, facebook.getFbId()},
          true);
    logInfo("[LoginManager] Start relogin timer");
    LogManager::Instance().LogReconnect("start", "0");
}

// Shared by success and giving up, so that flag, timer and waiting hold end together. The flag
// must be cleared before Relogin can start another attempt.
void LoginManager::EndRelogin() {
    _relogingin = false;
    _reloginTimer.cancel();
    _waitingForRelogin.release();
}

void LoginManager::ReloginTimeout() {
    constexpr int secondsBeforeRetry = 5;
    EndRelogin();
    logInfo("[LoginManager] Stop relogin timer1");
    // Given up for good: neither its late answer nor its end may bring a second notice.
    NetManager::Instance().Disconnect();
    // Set here directly, so that requests are held back whether or not Disconnect reports a change
    // of state.
    _connectedToConnectorServer = false;
    ReLoginNoticeController::Show(
        "", NetErrorCode::getDescription(NetErrorCode::ClientErrorCode::SERVER_DISCONNECTED),
        [] { Instance().Relogin(); }, secondsBeforeRetry);
    logInfo("[LoginManager] ReloginTimeout");
    LogManager::Instance().LogReconnect("timeout", "0");
}

// The hold belongs to this flow, so each try has its own and none stays up while askRetry waits
// for the player.
static Flow<DownloadEnd> downloadBehindSpinner() {
    WaitingHold spinner;
    spinner.take();
    co_return co_await DownloadManager::Instance().downloadAll({}, true, true);
}

// The content may have changed while the connection was down.
Flow<> LoginManager::reloginDownload() {
    if (Scenes::active() == Constants::LOGIN_SCENE_NAME) co_return;  // which downloads by itself
    // Leaves only on success; each failure is logged and then waits for the player before the next
    // try.
    for (DownloadEnd end; !(end = co_await downloadBehindSpinner()).succeeded();) {
        LogManager::Instance().logDownloadError("relogin download : " + end.error, "");
        co_await askRetry(end.error);
    }
    co_await DownloadManager::Instance().downloadAll({}, false);  // the player goes on meanwhile
    fire(EventKeys::CreateNewActivity);
    ActivityManager::Instance().joinActivity();
}

std::int64_t LoginManager::getServerTime() const { return ServerClock::now(); }

void LoginManager::updateServerTime(std::int64_t serverTime) { ServerClock::set(serverTime); }
