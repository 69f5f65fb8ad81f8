/*
 * Wraps the Facebook SDK and remembers the account in local storage, under keys that are not tied
 * to one player. Initialising comes first: refreshing the token and tracking events do nothing
 * before it. A login stores token, id and names before its callback runs, so the callback can
 * already use the getters. Logging out ends the SDK's session but leaves the stored values, which
 * the getters go on returning.
 */
#include "game/social/facebook_manager.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/world/timer.h"
#include "game/core/device_helper.h"
#include "game/core/release_order.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/ui_manager.h"

// Registers Release with the restart, so the manager is dropped at its own step in the order.
static const ReleasedAtRestart facebookAtRestart{ReleaseStep::Facebook, FacebookManager::Release};

// An account belongs to the phone, not to one player.
static std::string stored(std::string_view key) { return LocalStorage::GetString(key, "", false); }
static void store(std::string_view key, std::string_view value) {
    LocalStorage::SetString(key, value, false);
}

void FacebookManager::initFacebookSDK(std::function<void(ErrorCode)> callback) {
    const auto onInitComplete = [callback = std::move(callback)] {
        if (!Facebook::isInitialised()) {
            logError("Failed to Initialize the Facebook SDK");
            return callback(ErrorCode::ERROR);
        }
        Facebook::activateApp();
        callback(ErrorCode::SUCCESS);
    };
    // If the SDK is already up, the callback runs before this method returns. Otherwise it waits
    // for init, whose second function stops the clock while the game is hidden and sets it back to
    // normal speed afterwards.
    if (Facebook::isInitialised()) onInitComplete();
    else Facebook::init(onInitComplete, [](bool isGameShown) { Clock::setScale(isGameShown ? 1 : 0); });
}

void FacebookManager::Login(const Owner& owner, std::function<void(const LoginResult&)> callback) {
    const auto onResult = [self = Ref(this), owner, callback = std::move(callback)](Facebook::Result result) {
        // If the manager or the owner is gone by the time Facebook answers, nothing is stored and
        // the callback isn't called.
        if (!self || !owner) return;
        if (!result.error.empty()) return callback({result.error});
        if (result.cancelled) return callback({"Cancelled"});
        // Neither an error nor a cancel still doesn't prove a session, so the SDK is asked before
        // the account is read.
        if (!Facebook::isLoggedIn()) return callback({"not login"});
        const Facebook::Account account = Facebook::account();
        self->cacheFbToken(account.token);
        self->cacheFbId(account.id);
        if (!account.fullName.empty())  // the token may come without the profile
            self->cacheFbName(account.firstName, account.fullName, account.email);
        callback({"", account});
    };
    Facebook::logIn({"public_profile", "email", "user_friends"}, onResult);
}

bool FacebookManager::isFBLogin() const { return Facebook::isLoggedIn(); }

void FacebookManager::bindFb() {
    AdManager::Instance().setInterForbid(true);  // no ad over Facebook's dialog
    Login(*this, [](const LoginResult& result) {
        AdManager::Instance().setInterForbid(false);
        if (!result.error.empty()) return logInfo("facebook login error");
        // Stays on after this callback, so that the player can't start anything between here and
        // the restart.
        UIManager::Instance().ForbidInteract(true);  // the lock goes with the screens
        LocalStorage::SetBool("BindFBOver", true, false);
        DeviceHelper::Instance().RestartApplication();
    });
}

void FacebookManager::Logout(std::function<void(const std::string&)> callback) {
    // Without a session the callback runs at once, with no pause and no lock.
    if (!isFBLogin()) return callback("Not logged in");
    Facebook::logOut();
    const auto lock = std::make_shared<Hold>(UIManager::Instance().LockTouches());
    after(*this, 0.5, [lock, callback = std::move(callback)] {
        lock->release();
        callback("logout");
    });
}

void FacebookManager::refreshToken() {
    if (Facebook::isInitialised() && isFBLogin()) Facebook::refreshToken();
}

std::string FacebookManager::getAccessToken() const { return Facebook::account().token; }

// The stored token wins, even if the session has a newer one. With nothing stored, the session's
// token is returned and saved for next time; without a session token the result is empty and
// storage is left alone.
std::string FacebookManager::getFbToken() {
    if (std::string token = stored("fbToken"); !token.empty()) return token;
    const std::string token = getAccessToken();
    if (!token.empty()) cacheFbToken(token);
    return token;
}

std::string FacebookManager::getFbId() const { return stored("fbId"); }
std::string FacebookManager::getFbName() const { return stored("fbName"); }
std::string FacebookManager::getFbFullName() const { return stored("fbFullName"); }
std::string FacebookManager::getEmail() const { return stored("fbEmail"); }

// Writes an empty token too, which makes getFbToken turn to the session again. cacheFbId below
// skips an empty id and keeps the one it has.
void FacebookManager::cacheFbToken(std::string_view token) { store("fbToken", token); }

void FacebookManager::cacheFbId(std::string_view fbId) {
    if (!fbId.empty()) store("fbId", fbId);
}

// Overwrites all three, even with empty text, so Login calls it just when the profile came along.
void FacebookManager::cacheFbName(std::string_view fbName, std::string_view fbFullName,
                                  std::string_view email) {
    store("fbName", fbName);
    store("fbFullName", fbFullName);
    store("fbEmail", email);
}

// An id from an earlier login is kept. The profile has to be loaded before this is called, and an
// empty id in it changes nothing.
void FacebookManager::checkIsFBUser() {
    if (getFbId().empty()) cacheFbId(KProfileManager::Instance().Profile()->fbId);
}

// Events sent before the SDK is up are dropped, not queued.
void FacebookManager::trackEvent(const std::string& eventName, Json parameters) {
    if (Facebook::isInitialised()) Facebook::logAppEvent(eventName, std::move(parameters));
}

// The price is that of one item: three items at 1.5 give a valueToSum of 4.5.
void FacebookManager::LogPurchase(float price, const std::string& currency, int numItems,
                                  const std::string& contentId) {
    Facebook::logPurchase(price, currency,
                          {{"numItems", numItems},
                           {"contentType", numItems == 1 ? "pruduct" : "product_group"},
                           {"contentId", contentId},
                           {"valueToSum", static_cast<float>(numItems) * price}});
}
