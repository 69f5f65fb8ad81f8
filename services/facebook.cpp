#include "services/facebook.h"

#include "engine/base/settings.h"
#include "engine/world/app.h"
#include "services/alert.h"
#include "services/credential_store.h"

static constexpr std::string_view facebookSession = "facebookSession";

void Facebook::init(std::function<void(bool)> done) {
    App::post([done = std::move(done)] { done(true); });
}

void Facebook::logIn(std::function<void(std::optional<Account>)> done) {
    const auto option = [](std::string name) { return Options::text("facebook." + name); };
    const Account account{option("token"), option("id"), option("firstName"), option("fullName"),
                          option("email")};
    if (!account.token.empty()) {
        CredentialStore::set(facebookSession, account.id);
        return App::post([done, account] { done(account); });
    }
    Alert::show("Facebook", "No Facebook account is set up on this device.",
                {{"OK", [done] { done(std::nullopt); }}});
}

bool Facebook::isLoggedIn() { return CredentialStore::get(facebookSession).has_value(); }
void Facebook::logOut() { CredentialStore::remove(facebookSession); }
