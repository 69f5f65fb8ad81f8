/*
 * Links the running game to a Facebook login, ends that login, and opens the game's Facebook page.
 * A successful link saves a flag and restarts the application, while a failed one leaves the game
 * running. Logging out reports through its callback, after a short pause if there was a session to
 * end.
 */
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/world/timer.h"
#include "game/core/device_helper.h"
#include "game/core/util.h"
#include "game/data/local_storage.h"
#include "game/social/facebook_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

bool FacebookManager::isFBLogin() const { return Facebook::isLoggedIn(); }

void FacebookManager::bindFb() {
    AdManager::Instance().setInterForbid(true);  // no ad over Facebook's dialog
    Login(*this, [](const LoginResult& result) {
        // Lifted before the error is looked at, so a failed login gets its ads back too.
        AdManager::Instance().setInterForbid(false);
        if (!result.error.empty()) return logInfo("facebook login error");
        UIManager::Instance().ForbidInteract(true);  // the lock goes with the screens
        LocalStorage::SetBool("BindFBOver", true, false);
        DeviceHelper::Instance().RestartApplication();
    });
}

void FacebookManager::Logout(std::function<void(const std::string&)> callback) {
    if (!isFBLogin()) return callback("Not logged in");
    Facebook::logOut();
    const auto lock = std::make_shared<Hold>(UIManager::Instance().LockTouches());
    // The delayed closure owns the lock, so touches stay off for the half second until the
    // callback is due.
    after(*this, 0.5, [lock, callback = std::move(callback)] {
        lock->release();
        callback("logout");
    });
}

void FacebookManager::openFbHomePage() {
    // The app scheme is used just on a phone other than an iPhone that has Facebook's app
    // installed; otherwise the web address opens.
    const bool inItsApp = !Phone::isIos() && Util::androidInstalledApp("com.facebook.katana");
    Phone::openUrl(inItsApp ? "fb://page/" + Options::text("links.fbHomePageId")
                            : Options::text("links.fbHomePageUrl"));
}
