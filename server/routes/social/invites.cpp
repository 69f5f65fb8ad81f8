/*
 * Rewards players for bringing others in, and for liking and sharing the game. An invitation pays
 * nothing on the spot: it files a reward that the inviter claims later, and counts towards their
 * battle pass. Facebook invitations add a computer player as a friend at once, while a native
 * invitation leaves a friend request with the newcomer. Liking files a single reward, and sharing
 * counts for the pass alone.
 */
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/rewards/waiting_rewards.h"
#include "server/routes/social/friends.h"
#include "server/routes/social/island_news.h"

namespace {

using Reason = Reward::RewardReason;

Items spinsOf(int count) { return {std::make_shared<Item>(ItemType::Spins, count)}; }
Items inviteReward() { return spinsOf(25); }

// Empty until an inviter has been recorded; from then on no other can earn by this player.
struct Invited {
    static constexpr auto name = "invited";
    Str by;  // a newcomer pays off for one inviter only
    void keys(Keys& key) { key("by", by); }
};

const LoginShare inviteRewardAtLogin{[](Request&, Json& reply) {
    reply["socialConfig"] = {{"inviteReward", {{"items", writeValue(inviteReward())}}}};
}};

void rewardInviter(Player& inviter, Realm& realm, Reason reason, const Player& newcomer) {
    countForPass(inviter, realm, BattlePassQuestType::INVITE_FRIEND);
    fileReward(inviter, realm, reason, inviteReward(),
               {{"name", std::string(newcomer.name)}, {"fbId", std::string(newcomer.fbId)}});
}

// The first computer player among them joins at once.
Json inviteFbFriends(Request& request) {
    auto& [player, body, realm] = request;
    if (player.fbId.empty()) return failure(NetErrorCode::Social::FACEBOOK_QUERY_ME_ERROR);
    Friends& friends = player.state<Friends>();
    // A full friend list isn't an error: the answer is empty, as when nobody matches.
    if (friends.all().size() >= Friends::most) return Json::object();
    for (const Str& fbId : as<List<Str>>(member(body, "fbIdList")))
        for (const auto& [id, other] : realm.players()) {
            if (!other.robot || fbId.empty() || other.fbId != fbId || friends.has(id)) continue;
            friends.facebook.push_back(id);
            // Now a friend, so a request from the same player has nothing left to ask.
            std::erase(friends.requests, id);
            rewardInviter(player, realm, Reason::FriendJoined, other);
            IslandMessage joined;
            joined.type = IslandMessage::MessageType::FriendJoined;
            tellIslandNews(player, realm, other, joined);
            // Leaves both loops, so one call adds at most one friend and files one reward.
            return Json::object();
        }
    return Json::object();
}

Json rewardNativeInviter(Request& request) {
    auto& [player, body, realm] = request;
    Player* inviter = realm.find(request.text("inviterId"));
    if (!inviter || inviter == &player) return failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);

    constexpr int32_t newcomersSpins = 50;  // a player who says that they are new has made no more
    Str& invitedBy = player.state<Invited>().by;
    if (request.number("isOldUser") == 0 && player.spinCount <= newcomersSpins && invitedBy.empty()) {
        // Recorded even when the inviter is a robot, which gets no reward, so the newcomer is used
        // up either way.
        invitedBy = inviter->_id;
        if (!inviter->robot) rewardInviter(*inviter, realm, Reason::NativeFriendJoined, player);
    }

    // The request doesn't depend on the reward: an old user who follows an invitation gets it too.
    // Asking twice stores it once, but the answer shows it both times.
    Friends& friends = player.state<Friends>();
    if (friends.has(inviter->_id)) return Json::object();
    if (std::ranges::count(friends.requests, inviter->_id) == 0) friends.requests.push_back(inviter->_id);
    return {{"nativeFriendRequest", asKnown(*inviter, SocialType::NativeFriendRequest)->ToJson()}};
}

// It is filed once, and told for as long as it waits.
Json likeUs(Request& request) {
    auto& [player, body, realm] = request;
    // The exchange sets the flag and yields its old value, so the reward is filed on the first
    // call alone. Once it is claimed, later calls answer with an empty list.
    if (std::exchange(player.likeUs, 1) == 0) fileReward(player, realm, Reason::LikeUsReward, spinsOf(20));
    Json rewards = Json::array();
    for (const auto& reward : player.state<WaitingRewards>().rewards)
        if (reward->reason == Reason::LikeUsReward) rewards.push_back(reward->ToJson());
    return {{"rewards", std::move(rewards)}};
}

Json shareReported(Request& request) {
    Json reply = Json::object();
    countForPass(request.player, request.realm, BattlePassQuestType::SHARE);
    tellChangedEvents(request, reply);
    return reply;
}

const Route inviteRoutes[] = {
    {"logic.socialHandler.inviteFbFriends", "S2CInviteFbFriends", inviteFbFriends},
    {"logic.socialHandler.rewardNativeInviter", "S2CRewardNativeInviter", rewardNativeInviter},
    {"logic.socialHandler.likeUs", "S2CLikeUs", likeUs},
    {"logic.socialHandler.share", "S2CShare", shareReported},
};

}  // namespace
