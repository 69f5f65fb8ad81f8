/*
 * Builds the addresses below which content is fetched, and cuts them off again. Both bases start
 * from the option "content.url", read afresh on each call; PathOf rebuilds the first base and
 * compares it with the start of a url.
 */
#include "game/net/http_constants.h"

#include <fmt/format.h>

#include "engine/base/settings.h"
#include "game/core/constants.h"

namespace {

// "127.0.0.1:3020/path"
bool isThisMachine(std::string_view address) {
    address = address.substr(0, address.find('/'));
    // Only digits behind a colon count as a port: in "localhost:3020" the last non-digit is the
    // colon at 9, which leaves "localhost". "[::1]" ends in "]" and stays whole.
    const auto port = address.find_last_not_of("0123456789");
    if (port != address.npos && address[port] == ':') address = address.substr(0, port);
    return address == "127.0.0.1" || address == "localhost" || address == "[::1]";
}

// Without a "/" at its end. Content holds code that the game runs, so nobody on the way may change it.
std::string contentUrl() {
    std::string url = Options::text("content.url");
    while (url.ends_with('/')) url.pop_back();
    if (url.empty()) return url;
    const auto scheme = url.find("://");
    const std::string address = scheme == url.npos ? url : url.substr(scheme + 3);
    const bool plain = isThisMachine(address) && !url.starts_with("https:");
    return (plain ? "http://" : "https://") + address;
}

}  // namespace

std::string HttpConstants::ResServerUrlBase() {
    return fmt::format("{}/mor_wick_res/android/v{}/", contentUrl(), Constants::AppVersion);
}

std::string HttpConstants::ShareResUrlBase() { return contentUrl() + "/mor_wick_res/fb_share/"; }

// The result points into url, so it is valid only as long as the caller's text.
std::string_view HttpConstants::PathOf(std::string_view url) {
    const std::string base = ResServerUrlBase();
    return url.starts_with(base) ? url.substr(base.size()) : url;
}
