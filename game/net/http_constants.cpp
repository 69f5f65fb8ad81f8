#include "game/net/http_constants.h"

#include <fmt/format.h>

#include "engine/settings.h"
#include "game/core/constants.h"

std::string HttpConstants::ResServerUrlBase() {
    return fmt::format("{}/mor_wick_res/android/v{}/", Options::text("content.address"),
                       Constants::AppVersion);
}

std::string HttpConstants::ShareResUrlBase() {
    return fmt::format("{}/mor_wick_res/fb_share/", Options::text("content.address"));
}

std::string_view HttpConstants::PathOf(std::string_view url) {
    const std::string base = ResServerUrlBase();
    return url.starts_with(base) ? url.substr(base.size()) : url;
}
