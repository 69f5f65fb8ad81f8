#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/entity.h"

// Links that open the game. Here the option "link" is the address with which it was opened, and a link carries its
// whole target in itself, so that any game can read it.
namespace DynamicLinks {

// Hands over the target of that address, once and not within the call. It waits for a subscriber who lives.
void subscribe(const Owner& owner, std::function<void(const std::string& link)> received);

struct Components {
    std::string link, domainUriPrefix, source, appId;
};
std::string longLink(const Components& components);
void shortLink(const Components& components, std::function<void(std::optional<std::string>)> done);

std::string targetOf(
    const std::string& address);  // of a long or short link or the landing page; any other as it is

}  // namespace DynamicLinks
