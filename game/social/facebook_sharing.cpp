/*
 * Shares pages of the game on Facebook, invites friends there, and builds the addresses of the
 * game's page and of users' pictures. Both kinds of share go through sharePage, which reduces the
 * outcome to "success" or "cancel". An invitation goes from Facebook's dialog to onInvited, which
 * passes the chosen ids to the game server and answers the caller without waiting for it.
 */
#include <cctype>
#include <ranges>

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/core/constants.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/net/http_constants.h"
#include "game/net/messages/social.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/social/share.h"
#include "game/ui/locale/locale_manager.h"
#include "services/phone.h"

namespace {

// A page of the content server's share folder, with the picture of the same name.
void sharePage(std::string_view name, std::string_view pictureEnding, std::string description,
               FacebookManager::OnShared callback) {
    // Page and picture differ in their ending alone: card 12 uses card_12.html and card_12.png, so
    // both must exist under that name.
    const std::string base = HttpConstants::ShareResUrlBase() + std::string(name);
    const Facebook::Page page{base + ".html", std::string(Constants::displayName), std::move(description),
                              base + std::string(pictureEnding)};
    Facebook::shareLink(page, [callback = std::move(callback)](Facebook::Result result) {
        // An error counts as "cancel" for the caller too; the log alone keeps its text.
        const bool posted = !result.cancelled && result.error.empty();
        if (posted) logInfo("ShareLink success!");
        else logInfo("ShareLink Error: {}", result.error);
        if (callback) callback(posted ? "success" : "cancel");
    });
}

// Takes the ids as one string with commas or as an array of strings or numbers. "12,,34" gives 12
// and 34, since empty pieces are removed, and the number 56 in an array becomes the text 56. Any
// other kind of value gives an empty list.
List<Str> invitedIds(const Json& to) {
    List<Str> ids;
    if (to.is_string())
        for (const auto id : std::views::split(to.get_ref<const std::string&>(), ','))
            ids.push_back(std::string(id.begin(), id.end()));
    if (to.is_array())
        for (const Json& id : to) ids.push_back(id.is_number() ? Str(writeJson(id)) : as<Str>(id));
    std::erase_if(ids, [](const Str& id) { return id.empty(); });
    return ids;
}

// Dots as well: an id of two of them would lead a folder up.
std::string percentEncoded(std::string_view text) {
    std::string encoded;
    // Works byte by byte, so a character of several bytes becomes several escapes: "a b" gives
    // a%20b and ".." gives %2E%2E. The byte must be unsigned, as isalnum is undefined for negative
    // values.
    for (unsigned char c : text) {
        if (c < 128 && (std::isalnum(c) || c == '_' || c == '-')) encoded += static_cast<char>(c);
        else encoded += fmt::format("%{:02X}", c);
    }
    return encoded;
}

}  // namespace

void FacebookManager::shareLink(ShareTopic topic, OnShared callback) {
    static constexpr struct {
        const char *name, *textKey;
    } pages[] = {
        // in the order of the topics
        {"finish_share", "friends_share_finish"},
        {"attack_share", "friends_share_attack"},
        {"raid_share", "friends_share_raid"},
    };
    // The topic is the index and isn't checked, so a new topic needs its row here, in the same
    // place.
    const auto& page = pages[static_cast<int>(topic)];
    sharePage(page.name, ".jpg", LocaleManager::L(page.textKey), std::move(callback));
}

void FacebookManager::shareCardLink(int cardId, OnShared callback) {
    sharePage(fmt::format("card_{}", cardId), ".png", "", std::move(callback));
}

Later<FacebookManager::Invitation> FacebookManager::inviteFriendsByDialog(const std::string& msg,
                                                                          const std::string& title) {
    const Later<Invitation> outcome;
    // If the manager is gone when the dialog closes, the outcome is never set.
    Facebook::appRequest(msg, title, [self = Ref(this), outcome](Facebook::Result result, Json to) {
        if (self) outcome.set(self->onInvited(result, to));
    });
    return outcome;
}

FacebookManager::Invitation FacebookManager::onInvited(const Facebook::Result& result, const Json& to) {
    std::string fbIds = KProfileManager::Instance().Profile()->fbId;
    logInfo("invite friend result = {}", writeJson(to));
    // Without recipients it counts as cancelled, and the ids hold just the player's own.
    if (!result.error.empty() || to.is_null()) {
        logWarning("Failed to Invite {}", result.error);
        return {"cancel", fbIds};
    }

    C2SInviteFbFriends invite;
    invite.fbIdList = invitedIds(to);
    // Sent without waiting, so "success" speaks for the dialog and not for the server, whose
    // answer is merely logged.
    if (!invite.fbIdList.empty())
        request<S2CInviteFbFriends>(*this, invite, [](const Answer<S2CInviteFbFriends>& answer) {
            logInfo("{}", answer.succeeded() ? "invite ok" : answer.errorText());
        });
    // The comma is left out while the text is empty: own id 1 with 2 and 3 invited gives "1,2,3",
    // and without an own id it gives "2,3".
    for (const Str& id : invite.fbIdList) fbIds += (fbIds.empty() ? "" : ",") + id;
    return {"success", fbIds};
}

void FacebookManager::openFbHomePage() {
    const bool inItsApp = !Phone::isIos() && Util::androidInstalledApp("com.facebook.katana");
    Phone::openUrl(inItsApp ? "fb://page/" + Options::text("links.fbHomePageId")
                            : Options::text("links.fbHomePageUrl"));
}

std::string FacebookManager::getFacebookAvatarUrl(std::string_view fbId, int width, int height) {
    std::string base = Options::text("facebook.graphUrl");
    if (base.empty()) return {};
    // The option may be written with or without the final slash.
    if (!base.ends_with('/')) base += '/';
    return fmt::format("{}{}/picture?width={}&height={}&type=normal", base, percentEncoded(fbId), width,
                       height);
}
