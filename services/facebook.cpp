/*
 * Acts out Facebook with an account from the options, and keeps the session and the people already
 * invited in the credential store. logIn, shareLink and appRequest all go through facebookDialog,
 * which either posts a success or shows an alert whose buttons decide the result. Around an alert
 * it tells the game that it is hidden and shown again, for which init has to have come first.
 */
#include "services/facebook.h"

#include <fmt/format.h>

#include "engine/app.h"
#include "engine/base/settings.h"
#include "services/alert.h"
#include "services/credential_store.h"
#include "services/sink.h"

namespace {

constexpr std::string_view facebookSession = "facebookSession", facebookInvited = "facebookInvited";

std::function<void(bool)> onGameShown;  // set once initialised

std::string facebookOption(const std::string& name) { return Options::text("facebook." + name); }

// Without a word for its first button the dialog can only be left.
void facebookDialog(std::string text, std::string agree, std::function<void(Facebook::Result)> done) {
    // An empty result means success. It is posted, so that `done` doesn't run within the call that
    // asked for the dialog.
    if (!agree.empty() && facebookOption("answer") != "ask") return App::post([done] { done({}); });
    // Makes the action of a button. The game is told that it shows again before `done` hears the
    // result, so `done` can already rely on that.
    const auto endAs = [done](Facebook::Result result) {
        return [done, result] {
            if (onGameShown) onGameShown(true);
            done(result);
        };
    };
    if (onGameShown) onGameShown(false);
    // The only button counts as cancelling, so the caller doesn't take this for a success.
    if (agree.empty()) return Alert::show("Facebook", text, {{"OK", endAs({.cancelled = true})}});
    Alert::show("Facebook", text,
                {{agree, endAs({})},
                 {"Cancel", endAs({.cancelled = true})},
                 {"Fail", endAs({.error = "Facebook doesn't answer"})}});
}

bool succeeded(const Facebook::Result& result) { return result.error.empty() && !result.cancelled; }

}  // namespace

void Facebook::init(std::function<void()> done, std::function<void(bool)> onShown) {
    writeServiceCall("facebook", "init");
    onGameShown = std::move(onShown);
    App::post(std::move(done));
}

// The callback doubles as the mark of initialisation, so an init with an empty function leaves
// this false.
bool Facebook::isInitialised() { return onGameShown != nullptr; }
void Facebook::activateApp() { writeServiceCall("facebook", "activateApp"); }

void Facebook::logIn(const std::vector<std::string>& permissions, std::function<void(Result)> done) {
    writeServiceCall("facebook", "logIn", {{"permissions", permissions}});
    // Without a token there is no account to continue with, and the login can only end as
    // cancelled.
    if (facebookOption("token").empty())
        return facebookDialog("No Facebook account is set up on this device.", "", done);
    facebookDialog(fmt::format("Continue as {}?", facebookOption("fullName")), "Continue",
                   [done](Result result) {
                       // Stored before `done` runs, which therefore finds isLoggedIn true already.
                       // Only the presence of the entry counts; the id is read from the options
                       // again.
                       if (succeeded(result)) CredentialStore::set(facebookSession, facebookOption("id"));
                       done(result);
                   });
}

bool Facebook::isLoggedIn() { return CredentialStore::get(facebookSession).has_value(); }

Facebook::Account Facebook::account() {
    // The options hold the account even when nobody is logged in, so the session has to be checked
    // first.
    if (!isLoggedIn()) return {};
    return {facebookOption("token"), facebookOption("id"), facebookOption("firstName"),
            facebookOption("fullName"), facebookOption("email")};
}

void Facebook::refreshToken() { writeServiceCall("facebook", "refreshToken"); }

void Facebook::logOut() {
    writeServiceCall("facebook", "logOut");
    // The list of invited people stays, so a new login doesn't offer them again.
    CredentialStore::remove(facebookSession);
}

void Facebook::shareLink(const Page& page, std::function<void(Result)> done) {
    writeServiceCall("facebook", "shareLink",
                     {{"url", page.url},
                      {"title", page.title},
                      {"description", page.description},
                      {"imageUrl", page.imageUrl}});
    facebookDialog(fmt::format("{}\n{}", page.title, page.description.empty() ? page.url : page.description),
                   "Post", std::move(done));
}

// It offers the next one who hasn't been invited from this phone.
void Facebook::appRequest(const std::string& message, const std::string& title,
                          std::function<void(Result, Json)> done) {
    writeServiceCall("facebook", "appRequest", {{"message", message}, {"title", title}});
    // The ids stand between commas, with one at each end, as in ",17,23,". The single comma at the
    // start gives the first id one in front as well.
    const std::string invited = CredentialStore::get(facebookInvited).value_or(",");
    for (const Json& person : Options::get("facebook.invitable")) {
        const Json &id = member(person, "id"), &name = member(person, "name");
        // Searching with both commas keeps the id 7 from being found in ",17,". Somebody without a
        // text as id or name is passed over.
        if (!id.is_string() || !name.is_string() ||
            invited.find("," + id.get<std::string>() + ",") != invited.npos)
            continue;
        return facebookDialog(fmt::format("To {}:\n{}", name.get<std::string>(), message), "Send",
                              [done, invited, id](Result result) {
                                  // Whoever wasn't invited in the end isn't noted down, so the
                                  // next request offers the same person again.
                                  if (!succeeded(result)) return done(result, nullptr);
                                  CredentialStore::set(facebookInvited,
                                                       invited + id.get<std::string>() + ",");
                                  done(result, Json::array({id}));
                              });
    }
    // Reached when nobody is left to offer, also when the list is empty. The result is cancelled,
    // with null for the ids.
    facebookDialog("All your friends have been invited.", "",
                   [done](Result result) { done(result, nullptr); });
}

void Facebook::logAppEvent(const std::string& name, Json parameters) {
    writeServiceCall("facebook", "logAppEvent", {{"name", name}, {"parameters", std::move(parameters)}});
}

void Facebook::logPurchase(float price, const std::string& currency, Json parameters) {
    writeServiceCall("facebook", "logPurchase",
                     {{"price", price}, {"currency", currency}, {"parameters", std::move(parameters)}});
}
