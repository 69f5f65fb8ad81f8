/*
 * Describes a phone by means of the options, and acts out what it would do with alerts and entries
 * in the service log. The options are read at each call, so a change counts at once.
 */
#include "services/phone.h"

#include <unistd.h>

#include <algorithm>

#include "engine/app.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "engine/platform/clipboard.h"
#include "services/alert.h"
#include "services/sink.h"

std::string Phone::androidId() { return Options::text("phone.androidId"); }
std::string Phone::model() { return Options::text("phone.model"); }
int Phone::versionCode() { return static_cast<int>(Options::number("phone.versionCode")); }
std::string Phone::versionName() { return "1.0.0"; }
bool Phone::isIos() { return Options::text("phone.system") == "ios"; }

int Phone::memoryMegabytes() {
    // 0 counts as not chosen, and the memory of this machine is used.
    if (const auto chosen = Options::number("phone.memory")) return static_cast<int>(chosen);
    // Dividing by 1024 before multiplying keeps the product small: 4194304 pages of 4096 bytes
    // give 4096, 16777216 and then 16384 megabytes.
    return static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
}

bool Phone::isInstalled(std::string_view packageName) {
    const Json& apps = Options::get("phone.apps");
    return std::ranges::any_of(apps, [&](const Json& app) { return app == packageName; });
}

Phone::Network Phone::network() {
    const std::string network = Options::text("phone.network");
    if (network == "none") return Network::None;
    if (network == "cellular") return Network::Cellular;
    // An empty or unknown word counts as a local network.
    return network == "other" ? Network::Other : Network::LocalArea;
}

bool Phone::askAdvertisingId(std::function<void(std::string, bool, std::string)> answer) {
    // The answer comes in a posted call, after this function has returned true.
    App::post([answer = std::move(answer)] { answer("", false, "there is no advertising id here"); });
    return true;
}

// A paused game takes no taps, so it goes to the background only for the moment of coming back.
void Phone::openUrl(std::string_view url) {
    logInfo("[Phone] opens {}", url);
    writeServiceCall("phone", "openUrl", {{"url", url}});
    const auto comeBack = [] {
        App::setPaused(true);
        App::setPaused(false);
    };
    Alert::show("Browser", std::string(url), {{"Back", comeBack}});
}

void Phone::share(std::string text) {
    writeServiceCall("phone", "share", {{"text", text}});
    Alert::show("Share", text, {{"Copy", [text] { Clipboard::set(text); }}, {"Cancel", {}}});
}
