/*
 * Stages attacks and raids by computer rivals, records them as messages and serves those to the
 * client. Strikes arise at login, for the time away, and at a spin, when a countdown runs out.
 * Both ways go through rivalStrikes, which first changes the player's coins, shields, stars or
 * buildings and then returns a message; keepMessage stores it and notes the sender as an enemy. A
 * strike at a spin is also pushed at once by tellIslandNews, while those of the time away wait for
 * getIslandMessages and getItemChange. The messages and countdown live in the player's IslandNews
 * state.
 */
#include "server/routes/social/island_news.h"
#include "server/routes/events/quest_slot/quest_slot.h"

#include <algorithm>
#include <optional>

#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/islands.h"
#include "server/routes/pets/pet_skill.h"
#include "server/routes/social/friends.h"
#include "server/routes/store/ads.h"
#include "server/routes/targets.h"

namespace {

using MessageType = IslandMessage::MessageType;

struct IslandNews {
    static constexpr auto name = "news";

    List<Shared<IslandMessage>> messages;  // newest first
    // 0 means never seen, so no time away can be reckoned from it.
    int64_t lastSeen = 0;                  // at a login or a spin
    // Counted down by rivalsAtSpin, which then draws a new value from 25 to 55.
    int32_t spinsUntilNext = 40;
    // A message's time serves as its identity here, which works because keepMessage gives no two
    // kept messages the same one.
    int64_t returnedRaid = 0;            // the time of the raid whose coins an ad has brought back
    Json offlineLosses = Json::array();  // before this login; not stored

    void keys(Keys& key) {
        key("messages", messages, When::Given)("lastSeen", lastSeen);
        key("spinsUntilNext", spinsUntilNext, When::Present)("returnedRaid", returnedRaid);
    }
};

// Each in a second of its own: by that the client tells which it has seen.
Shared<IslandMessage> keepMessage(Player& player, const Player& who, IslandMessage message, int64_t time) {
    constexpr std::size_t messagesKept = 20, enemiesKept = 20;
    auto& messages = player.state<IslandNews>().messages;
    message.player = asKnown(who);
    // Moves a message that comes too early to the next full second after the newest: with the
    // newest at 5300 ms, one at 5900 gets 6000, while one at 7200 keeps its time. This also keeps
    // the list in order of time.
    message.time = messages.empty() ? time : std::max(time, messages.front()->time / 1000 * 1000 + 1000);
    messages.insert(messages.begin(), std::make_shared<IslandMessage>(std::move(message)));
    // The min lets resize only shrink; a shorter list would otherwise be filled up with null
    // pointers.
    messages.resize(std::min(messages.size(), messagesKept));

    // The type is read from the list, since the argument has been moved from.
    if (messages.front()->type != MessageType::FriendJoined) {
        List<Str>& enemies = player.state<Enemies>().ids;
        // Erased before it is inserted, so that a repeated enemy moves to the front and does not
        // stand there twice.
        std::erase(enemies, who._id);
        enemies.insert(enemies.begin(), who._id);
        enemies.resize(std::min(enemies.size(), enemiesKept));
    }
    return messages.front();
}

IslandMessage raided(Player& player) {
    IslandMessage raid;
    raid.type = MessageType::Raid;
    // Rounded down: of 1234 coins 123 are lost. Below 10 coins the raid would take nothing, so
    // rivalStrikes asks for at least 10.
    raid.raidCoins = player.coins / 10;
    player.coins -= raid.raidCoins;
    return raid;
}

// It meets a shield, else the turtle, else the building.
IslandMessage attacked(Player& player, Realm& realm, std::size_t building) {
    IslandMessage attack;
    attack.buildingType = static_cast<int32_t>(building);
    // A reference: the hit below changes the player's own building, and the message then reports
    // the level that is left.
    int32_t& level = player.island->buildings[building];
    if (player.shields > 0) {
        --player.shields;
    } else if (const auto defense = turtleDefense(player, realm)) {
        attack.petSkillRet = defense;
    } else {
        attack.attackResult = 1;
        // The stars to lose are those of the level before the hit, so they are looked up before
        // level changes. The first level above damaged has index 0.
        if (level > damaged)
            attack.addedStars = -realm.islandOf(player).buildings[building]->stars[level - damaged - 1];
        player.stars += attack.addedStars;
        level = afterHit(level);
    }
    attack.buildingLevel = level;
    return attack;
}

// Two of three attack, when there is something to aim at. None when the player has nothing to lose.
std::optional<IslandMessage> rivalStrikes(Player& player, Realm& realm) {
    std::vector<std::size_t> standing;
    for (std::size_t i = 0; i < player.island->buildings.size(); ++i)
        if (canBeHit(player.island->buildings[i])) standing.push_back(i);
    // The quest's protection rules out raids only; an attack can still come.
    const bool worthARaid = player.coins >= 10 && !isProtectedByQuest(player, realm);
    // When no raid is worthwhile the roll is skipped and the strike is an attack for certain.
    if (!standing.empty() && (!worthARaid || realm.roll(3) > 0))
        return attacked(player, realm, standing[realm.roll(static_cast<int>(standing.size()))]);
    return worthARaid ? std::optional(raided(player)) : std::nullopt;
}

bool hasRivals(const Player& player, const Realm& realm) {
    constexpr int tutorialSpins = 18;
    return player.spinCount >= tutorialSpins && realm.setting("rivals") != "false";
}

// One for every two hours away, spread over them.
const LoginShare rivalsWhileAway{[](Request& request, Json&) {
    constexpr int64_t hoursBetween = 2, mostMessages = 4;
    auto& [player, body, realm] = request;
    IslandNews& news = player.state<IslandNews>();
    // Moved on before any return below, so a reconnect also starts the time away anew.
    const int64_t left = std::exchange(news.lastSeen, realm.now()), away = realm.now() - left;
    if (request.number("reconnect") != 0) return;  // a running game keeps its own profile
    // Losses of an earlier login that nobody fetched are dropped here.
    news.offlineLosses = Json::array();
    if (left == 0 || !hasRivals(player, realm)) return;

    // 5 hours away give 2 strikes, 30 hours give 4.
    const int64_t count = std::min(away / (hoursBetween * Realm::hourMs), mostMessages);
    for (int64_t i = 1; i <= count; ++i) {
        // Dividing by count + 1 keeps clear of both ends: 6 hours away give 3 strikes, at 1.5, 3
        // and 4.5 hours.
        const int64_t time = left + away * i / (count + 1);
        const int32_t shields = player.shields;
        // Protection is judged at the strike's own time, so one that ran out halfway stops only
        // the earlier strikes. Each strike meets what the last one left: two raids take 1000 coins
        // to 900 and then to 810.
        const auto message = isProtected(player, time) ? std::nullopt : rivalStrikes(player, realm);
        if (!message) continue;
        // Stored without a push, unlike a strike at a spin.
        keepMessage(player, realm.anotherPlayer(player), *message, time);
        if (message->raidCoins > 0)
            news.offlineLosses.push_back({{"itemType", 0}, {"reason", 1}, {"itemCount", message->raidCoins}});
        // The message is not asked about shields; the count before and after tells. A strike uses
        // up one at most.
        if (player.shields < shields)
            news.offlineLosses.push_back({{"itemType", 1}, {"reason", 0}, {"itemCount", 1}});
    }
}};

Json getIslandMessages(Request& request) {
    const auto& messages = request.player.state<IslandNews>().messages;
    return {{"islandMessages", messages.empty() ? Json::array() : writeValue(messages)}};
}

// Hands the losses over and empties the list, so a second request gets none.
Json getItemChange(Request& request) {
    return {
        {"itemChangeList", std::exchange(request.player.state<IslandNews>().offlineLosses, Json::array())}};
}

// Asked again, it pays nothing and tells the player's coins: the first answer may have been lost.
Json adReturnRaidCoins(Request& request) {
    auto& [player, body, realm] = request;
    IslandNews& news = player.state<IslandNews>();
    // The list is newest first, so this finds the latest raid, and an older one can no longer be
    // paid back.
    const auto raid = std::ranges::find(news.messages, MessageType::Raid, &IslandMessage::type);
    const int64_t asked = request.number("raidCoins");
    if (raid == news.messages.end() || asked <= 0)
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    if (news.returnedRaid != (*raid)->time) {
        // A refusal leaves returnedRaid as it was, so the same raid can still be claimed later.
        if (!countAdView(player, realm, AdSlotId::RaidCoins))
            return failure(NetErrorCode::Common::IAP_FREE_PRODUCT_REACH_LIMIT);
        news.returnedRaid = (*raid)->time;
        // The client's amount is capped by the raid: 500 asked for a raid of 300 pays 300.
        realm.give(player, Item(ItemType::Coin, std::min(asked, (*raid)->raidCoins)));
    }
    return {{"coins", player.coins}};
}

Json debugBeAttack(Request& request) {
    auto& [player, body, realm] = request;
    // A negative number turns into a huge one in this cast and fails the range check below.
    const auto building = static_cast<std::size_t>(request.number("buildingType"));
    if (building >= player.island->buildings.size() || !canBeHit(player.island->buildings[building]))
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    tellIslandNews(player, realm, realm.anotherPlayer(player), attacked(player, realm, building));
    return Json::object();
}

const Route newsRoutes[] = {
    {"logic.logicHandler.getIslandMessages", "S2CGetIslandMessages", getIslandMessages},
    {"logic.logicHandler.getItemChange", "S2CGetItemChange", getItemChange},
    {"logic.logicHandler.adReturnRaidCoins", "S2CAdReturnRaidCoins", adReturnRaidCoins},
    {"gm.gmHandler.debugBeAttack", "S2CDebug", debugBeAttack},
};

}  // namespace

void tellIslandNews(Player& player, Realm& realm, const Player& who, IslandMessage message) {
    if (player.robot) return;
    const auto kept = keepMessage(player, who, std::move(message), realm.now());
    // Pushes the kept message, because only that one has the sender and the final time.
    realm.push(player._id, {{"type", "S2CPushIslandMessage"}, {"islandMessage", kept->ToJson()}});
}

bool isProtected(const Player& player, std::int64_t time) {
    // The end is exclusive: at the time until itself, the protection is over.
    return time < player.state<AttackProtection>().until;
}

void rivalsAtSpin(Player& player, Realm& realm) {
    IslandNews& news = player.state<IslandNews>();
    news.lastSeen = realm.now();
    // The countdown stands still while the player has no rivals.
    if (!hasRivals(player, realm) || --news.spinsUntilNext > 0) return;
    // Drawn before the protection is checked, so a strike that falls due under protection is
    // dropped, not postponed.
    news.spinsUntilNext = 25 + realm.roll(31);
    if (isProtected(player, realm.now())) return;
    if (const auto message = rivalStrikes(player, realm))
        tellIslandNews(player, realm, realm.anotherPlayer(player), *message);
}
