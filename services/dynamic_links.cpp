/*
 * Makes links that carry their target within them, and reads them back. longLink and shortLink
 * encode what follows the prefix, and targetOf undoes both by trying each known form of address.
 * The address that opened the game takes the same way before a subscriber gets it.
 */
#include "services/dynamic_links.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/app.h"
#include "engine/base/settings.h"
#include "services/sink.h"

namespace {

// The code of a link is its target's path on the site, in hexadecimal.
std::string linkCode(const DynamicLinks::Components& components) {
    // The link has to start with the prefix, which both callers check. The path "/a1" becomes
    // "2f6131"; unsigned bytes keep those above 127 at two digits.
    std::string code;
    for (unsigned char c : std::string_view(components.link).substr(components.domainUriPrefix.size()))
        code += fmt::format("{:02x}", c);
    return code;
}

std::optional<std::string> pathOfCode(std::string_view code) {
    if (code.empty() || code.size() % 2 != 0) return {};
    std::string path;
    for (const char* pair = code.begin(); pair != code.end(); pair += 2) {
        unsigned char c = 0;
        // Both characters have to be digits: "4g" stops after the 4 and makes the whole code
        // invalid.
        if (std::from_chars(pair, pair + 2, c, 16).ptr != pair + 2) return {};
        path += static_cast<char>(c);
    }
    return path;
}

}  // namespace

void DynamicLinks::subscribe(const Owner& owner, std::function<void(const std::string&)> received) {
    App::post([owner, received = std::move(received)] {
        const std::string address = Options::text("link");
        // A subscriber who has gone leaves the option alone for the next one. It is emptied before
        // the target is handed over, so nobody gets it twice.
        if (!owner || address.empty()) return;
        Options::set("link", "");
        writeServiceCall("links", "received", {{"address", address}});
        received(targetOf(address));
    });
}

std::string DynamicLinks::longLink(const Components& components) {
    // A target outside the prefix can't be encoded and is returned as it is, where shortLink would
    // give nothing.
    if (!components.link.starts_with(components.domainUriPrefix)) return components.link;
    return fmt::format("{}/?link={}&source={}&app={}", components.domainUriPrefix, linkCode(components),
                       components.source, components.appId);
}

void DynamicLinks::shortLink(const Components& components,
                             std::function<void(std::optional<std::string>)> done) {
    writeServiceCall("links", "shortLink", {{"link", components.link}, {"source", components.source}});
    std::optional<std::string> link;
    if (!components.domainUriPrefix.empty() && components.link.starts_with(components.domainUriPrefix))
        link = components.domainUriPrefix + "/" + linkCode(components);
    App::post([done = std::move(done), link] { done(link); });
}

std::string DynamicLinks::targetOf(const std::string& address) {
    const std::string site = Options::text("links.dynamicLinkDomain");
    for (const std::string& start :
         {site + "/?link=", site + "/", Options::text("links.inviteUrl") + "?fc="}) {
        if (!address.starts_with(start)) continue;
        const std::string_view rest = std::string_view(address).substr(start.size());
        // The code ends at the first "&" or with the address: "2f6131&source=x" gives the site
        // followed by "/a1". What doesn't decode is tried with the next form, and in the end comes
        // back unchanged.
        if (const auto path = pathOfCode(rest.substr(0, rest.find('&')))) return site + *path;
    }
    return address;
}
