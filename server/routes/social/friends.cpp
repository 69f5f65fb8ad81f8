/*
 * Keeps whom a player knows as lists of ids, and turns those ids into profiles when the client
 * asks. Native friends come from accepted requests, Facebook ones from computer players that are
 * added at login or by an invitation. Accepting or removing a native friend changes the other
 * player's lists too, so that both sides agree; accepting a computer player writes the asker's
 * side alone. The ranking uses none of these lists and reads all players of the realm.
 */
#include "server/routes/social/friends.h"

#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/route.h"

// Facebook ids come first, then native ones. The daily gifts of computer players pick senders by
// their place in this list, so the order decides who sends.
List<Str> Friends::all() const {
    List<Str> ids = facebook;
    ids.insert(ids.end(), native.begin(), native.end());
    return ids;
}

bool Friends::has(const Str& id) const {
    return std::ranges::count(native, id) + std::ranges::count(facebook, id) > 0;
}

// The pointer leads into the realm's own table of players, so it is no copy to keep.
const Player* lookUp(const Realm& realm, std::string_view id) {
    const auto found = realm.players().find(id);
    return found == realm.players().end() ? nullptr : &found->second;
}

Shared<KPlayer> asKnown(const Player& player, SocialType kind) {
    const Shared<KPlayer> known = KPlayer::getPlayerFromProfile(player);
    known->socialType = kind;
    return known;
}

namespace {

constexpr int tooManyFriends = 305;

// The friends of computer players aren't kept: they have room for everybody.
const ForNewPlayer firstFriends{[](Player& player, Realm&) {
    Friends& friends = player.state<Friends>();
    friends.native = {"bot1", "bot2", "bot3", "bot4", "bot5"};
    friends.requests = {"bot8", "bot9"};
}};

// Fills the Facebook list once it is found empty, with up to six computer players. A list that
// holds even one friend is left as it is. The check against both lists keeps an id from standing
// in native and facebook at once.
const LoginShare facebookFriendsAtLogin{[](Request& request, Json&) {
    constexpr std::size_t fromFacebook = 6;
    Friends& friends = request.player.state<Friends>();
    if (request.player.fbId.empty() || !friends.facebook.empty()) return;
    for (const auto& [id, other] : request.realm.players())
        if (other.robot && !other.fbId.empty() && !friends.has(id) && friends.facebook.size() < fromFacebook)
            friends.facebook.push_back(id);
}};

Json getFriends(Request& request) {
    Friends& known = request.player.state<Friends>();
    List<Shared<KPlayer>> friends, requests;
    const auto list = [&](List<Str>& ids, SocialType kind, List<Shared<KPlayer>>& into) {
        // Ids without an account are dropped from the stored list itself, so the lookup in the
        // next loop can be dereferenced.
        std::erase_if(ids, [&](const Str& id) { return !lookUp(request.realm, id); });
        for (const Str& id : ids) into.push_back(asKnown(*lookUp(request.realm, id), kind));
    };
    list(known.facebook, SocialType::FacebookFriend, friends);
    list(known.native, SocialType::NativeFriend, friends);
    list(known.requests, SocialType::NativeFriendRequest, requests);
    return {{"friends", friends.empty() ? Json::array() : writeValue(friends)},
            {"nativeFriendRequests", requests.empty() ? Json::array() : writeValue(requests)}};
}

Json handleNativeFriendReq(Request& request) {
    auto& [player, body, realm] = request;
    Friends& own = player.state<Friends>();
    const Str id = request.text("nativeFriendRequestId");
    const bool accepts = request.number("handleType") == 1;
    Player* other = realm.find(id);
    // With no request waiting, the answer succeeds if it agrees with how things stand: accepting
    // someone who is a friend already, or declining someone who isn't. Otherwise it is refused.
    if (!other || std::ranges::count(own.requests, id) == 0)  // an answer that was given before stands
        return accepts == own.has(id) && other ? Json::object()
                                               : failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);

    if (accepts && !own.has(id)) {
        // Both sides are checked before either changes, and a refusal leaves the request waiting.
        // Both kinds count: 100 native and 80 Facebook friends make a full list.
        if (own.all().size() >= Friends::most || other->state<Friends>().all().size() >= Friends::most)
            return failure(tooManyFriends);
        own.native.push_back(id);
        if (!other->robot) {
            other->state<Friends>().native.push_back(player._id);
            // The two may have asked each other; this settles the crossing request.
            std::erase(other->state<Friends>().requests, player._id);
            const Json joined{{"player", asKnown(player)->ToJson()}, {"type", 0}, {"time", realm.now()}};
            realm.push(id, {{"type", "S2CPushGameMessage"}, {"gameMessage", joined}});
        }
    }
    // Reached when declining too, and when the two were friends already.
    std::erase(own.requests, id);
    return Json::object();
}

// Also when the other was quicker.
Json removeNativeFriend(Request& request) {
    const Str id = request.text("nativeFriendId");
    Friends& own = request.player.state<Friends>();
    if (std::ranges::count(own.facebook, id) > 0)
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    std::erase(own.native, id);
    if (Player* other = request.realm.find(id))
        std::erase(other->state<Friends>().native, request.player._id);
    return Json::object();
}

// The best by stars; a country's board is that of the player's own.
Json getRank(Request& request) {
    constexpr std::size_t places = 50;
    const std::string rankType = request.text("rankType");
    if (rankType != "country" && rankType != "global")
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    std::vector<const Player*> ranked;
    for (const auto& [id, other] : request.realm.players())
        if (rankType == "global" || other.country == request.player.country) ranked.push_back(&other);
    // The sort is stable, so players with equal stars keep the realm's order. Ranks count from 0,
    // so the last of fifty is 49.
    std::ranges::stable_sort(ranked, std::greater(), &Player::stars);

    Json rows = Json::array();
    for (std::size_t rank = 0; rank < std::min(places, ranked.size()); ++rank)
        rows.push_back({{"rank", rank}, {"player", asKnown(*ranked[rank])->ToJson()}});
    return {{"rankType", rankType}, {"rankInfoList", std::move(rows)}};
}

const Route friendRoutes[] = {
    {"logic.socialHandler.getFriends", "S2CGetFriends", getFriends},
    {"logic.socialHandler.handleNativeFriendReq", "S2CHandleNativeFriendReq", handleNativeFriendReq},
    {"logic.socialHandler.removeNativeFriend", "S2CRemoveNativeFriend", removeNativeFriend},
    {"logic.rankHandler.getRank", "S2CGetRank", getRank},
};

}  // namespace
