/*
 * Follows an account from its first login to its deletion, and takes the player's feedback. A new
 * account gets its region, then its first login marks the welcome as due. Each login reply says so
 * until endOfWelcome sees another request succeed. The two handlers change the realm and leave the
 * saving to Route::book().
 */
#include <algorithm>

#include "server/realm.h"
#include "server/route.h"
#include "server/routes/rewards/waiting_rewards.h"

namespace {

const ForNewPlayer regionOfNewPlayers{
    [](Player& player, Realm& realm) { player.eu = realm.setting("eu") == "true"; }};

struct Welcome {
    static constexpr auto name = "welcome";
    bool isDue = false;  // until a request proves that the player has heard it

    void keys(Keys& key) { key("isDue", isDue); }
};

const ReplyShare endOfWelcome{[](Request& request, Json& reply) {
    // The login reply has newUser in it and so doesn't end the welcome itself.
    if (!reply.contains("newUser") && std::as_const(request.player).state<Welcome>().isDue)
        request.player.state<Welcome>().isDue = false;
}};

const LoginShare accountAtLogin{[](Request& request, Json& reply) {
    auto& [player, body, realm] = request;
    const bool opened = std::exchange(player.thisLogin.openedAccount, false);
    if (opened) player.state<Welcome>().isDue = true;
    reply["accountDeletionOn"] = 1;
    reply["newUser"] = player.state<Welcome>().isDue ? 1 : 0;
    // The exchange stands first so that the mark is cleared for new accounts as well. The reward
    // goes to those who join Facebook with an account they already had.
    if (std::exchange(player.thisLogin.joinedFacebook, false) && !opened)
        fileReward(player, realm, Reward::RewardReason::BindFacebook,
                   as<Items>(member(member(realm.config("generalConfig"), "fbLoginReward"), "items")));
}};

Json deleteAccount(Request& request) {
    // Takes effect at the save() in Route::book(), so the player is still there for the
    // ReplyShares that run before it.
    request.realm.remove(request.player);
    return Json::object();
}

Json giveFeedback(Request& request) {
    constexpr std::size_t mostKept = 20, longestText = 40'000;
    Json& messages = request.player.more["feedback"];
    Json message{{"time", request.realm.now()}};
    for (const char* key : {"content", "email", "reason", "productId"})
        message[key] = request.text(key).substr(0, longestText);
    messages.push_back(std::move(message));
    // Each call adds one message, so dropping the oldest one is enough to stay at 20.
    if (messages.size() > mostKept) messages.erase(0);
    return Json::object();
}

const Route accountRoutes[] = {
    {"logic.logicHandler.deleteAccount", "S2CDeleteAccount", deleteAccount},
    {"logic.logicHandler.giveFeedback", "S2CGiveFeedback", giveFeedback},
};

}  // namespace
