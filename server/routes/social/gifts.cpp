/*
 * Lets friends send each other spins, coins and cards, which wait in the receiver's postbox until
 * claimed or removed. Gifts from players and from computer players all pass through one delivery
 * function, which decides whether a gift is added. Listing first lets the computer players send
 * theirs for the day, then shows what waits. Claiming takes gifts out and has the realm give their
 * items. The postbox also counts what was sent and claimed today, and those counts are reset on
 * first use in a new day.
 */
#include <algorithm>

#include "game/data/records/reward.h"
#include "game/data/tables/card_tables.h"
#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/cards/card_gifts.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/social/friends.h"

namespace {

enum GiftRefusal { GiftIsGone = 301, SentToday = 303, NoFriend = 304 };

// Stores what kind of gift it is and not how much; the amount is worked out when the gift is read,
// so changing it also changes gifts that already wait.
struct WaitingGift : Record<WaitingGift> {
    int64_t id = 0, time = 0;
    Str senderId;
    ItemType kind{};
    int32_t cardId = 0;

    Item item() const { return {kind, kind == ItemType::Coin ? 10'000 : 1, cardId}; }
    void keys(Keys& key) { key("id", id)("time", time)("from", senderId)("kind", kind)("card", cardId); }
};

// The day change empties sent and claimed only; waiting gifts don't expire.
struct Postbox {
    static constexpr auto name = "gifts";

    List<Shared<WaitingGift>> waiting;
    int64_t day = 0;  // of the two below
    // By receiver's id, the item types sent to them today.
    Map<std::string, List<int32_t>> sent;
    // By item type, how many were claimed today.
    Map<int32_t, int32_t> claimed;
    int64_t robotsDay = 0;  // on which the computer players last sent theirs

    void keys(Keys& key) {
        key("waiting", waiting)("day", day)("sent", sent)("claimed", claimed)("robotsDay", robotsDay);
    }
};

// Go through this before using sent or claimed. The exchange stores today and yields the day
// stored before; if they differ, both maps are yesterday's or older and are cleared.
Postbox& postboxOf(Player& player, const Realm& realm) {
    Postbox& box = player.state<Postbox>();
    if (std::exchange(box.day, realm.today()) != realm.today()) {
        box.sent.clear();
        box.claimed.clear();
    }
    return box;
}

bool isDailyGift(const Shared<Item>& item) {
    return item && (item->itemType == ItemType::Spins || item->itemType == ItemType::Coin);
}

bool waitsFrom(const Player& receiver, const Str& senderId, ItemType kind) {
    return std::ranges::any_of(receiver.state<Postbox>().waiting, [&](const auto& gift) {
        return gift->senderId == senderId && gift->kind == kind;
    });
}

// Of spins and coins at most one waits from each. Computer players keep none.
void deliver(Player& receiver, const Realm& realm, const Str& senderId, ItemType kind, int32_t cardId = 0) {
    // Cards are exempt from the limit, so a caller that wants one must check for itself. A gift
    // that is turned away here is dropped without word to the caller.
    if (receiver.robot || (kind != ItemType::Card && waitsFrom(receiver, senderId, kind))) return;
    auto gift = std::make_shared<WaitingGift>();
    gift->id = receiver.newGuid();
    gift->time = realm.now();
    gift->senderId = senderId;
    gift->kind = kind;
    gift->cardId = cardId;
    receiver.state<Postbox>().waiting.push_back(std::move(gift));
}

// A plain one that the player can take, or will soon.
int32_t cardOfTheDay(const Player& player, const Realm& realm) {
    constexpr int32_t firstCardIsland = 3;
    std::vector<int32_t> ids;
    // A player on island 1 can get cards up to island 3, one on island 8 up to island 8.
    for (const auto& card : realm.tableAs<Rows<TableCard>>("cards_en"))
        if (!card->isGolden() && card->unlockIslandId <= std::max(player.island->id, firstCardIsland))
            ids.push_back(card->id);
    // Moves seven places a day: of 10 cards, day 101 gives 707 % 10, place 7, and day 102 gives
    // place 4. 0 means no card fits.
    return ids.empty() ? 0 : ids[realm.today() * 7 % ids.size()];
}

// Each day another quarter of them forgets.
void sendRobotsGifts(Player& player, const Realm& realm) {
    // The day is marked before anything is sent, so a second listing on the same day adds nothing,
    // even if no robot was found the first time.
    if (std::exchange(player.state<Postbox>().robotsDay, realm.today()) == realm.today()) return;
    List<Str> robots = player.state<Friends>().all();
    std::erase_if(robots, [&](const Str& id) { return !lookUp(realm, id) || !lookUp(realm, id)->robot; });
    if (robots.empty()) return;
    // On day 101 the places 3, 7, 11 and so on send nothing; on day 102 it is 2, 6, 10.
    for (std::size_t i = 0; i < robots.size(); ++i)
        if ((i + realm.today()) % 4 != 0)
            for (ItemType kind : {ItemType::Spins, ItemType::Coin}) deliver(player, realm, robots[i], kind);

    // The sender moves on by one a day: of 5 robots, day 101 picks place 1. The division needs the
    // list not to be empty, hence the return above.
    const Str& cardSender = robots[realm.today() % robots.size()];
    if (const int32_t card = cardOfTheDay(player, realm);
        card && !waitsFrom(player, cardSender, ItemType::Card))
        deliver(player, realm, cardSender, ItemType::Card, card);
}

Json getGifts(Request& request) {
    auto& [player, body, realm] = request;
    sendRobotsGifts(player, realm);
    Postbox& box = postboxOf(player, realm);
    Json gifts = Json::array();
    for (const auto& gift : box.waiting) {
        // A gift outlives its sender's account; then the bare id is all that can be told.
        const Player* sender = lookUp(realm, gift->senderId);
        gifts.push_back({{"id", gift->id},
                         {"item", gift->item().ToJson()},
                         {"sender", sender ? asKnown(*sender)->ToJson() : Json{{"_id", gift->senderId}}},
                         {"time", gift->time}});
    }
    return {{"gifts", std::move(gifts)},
            {"sendInfos", writeValue(box.sent)},
            {"sendCD", realm.now() + realm.untilTomorrow()},
            {"dailyClaimedCounts", writeValue(box.claimed)},
            {"cardSendInfo", {{"countSent", cardsSentToday(player, realm)}}}};
}

Json sendCardGifts(Request& request, const Str& receiverId, const Items& cards) {
    auto& [player, body, realm] = request;
    Json reply = takeGiftCards(player, realm, cards);
    // Nothing is delivered if the cards were refused.
    if (reply.contains("errorCode")) return reply;
    for (const auto& card : cards)
        deliver(*realm.find(receiverId), realm, player._id, ItemType::Card, card->itemId);
    tellChangedEvents(request, reply);
    return reply;
}

// To those of the receivers who can have it; refused when none can.
Json sendGifts(Request& request) {
    auto& [player, body, realm] = request;
    auto receivers = as<List<Str>>(member(body, "receiverIds"));
    // What is left are friends with an account, which is why the lookups further on are
    // dereferenced unchecked.
    std::erase_if(receivers,
                  [&](const Str& id) { return !player.state<Friends>().has(id) || !lookUp(realm, id); });
    if (receivers.empty()) return failure(NoFriend);
    // Cards go to the first remaining receiver alone.
    if (const auto cards = as<Items>(member(body, "cardItems")); !cards.empty())
        return sendCardGifts(request, receivers[0], cards);

    const auto item = as<Shared<Item>>(member(body, "item"));
    if (!isDailyGift(item)) return failure(NetErrorCode::Common::ITEM_TYPE_ERROR);
    Postbox& box = postboxOf(player, realm);
    bool sentAny = false;
    for (const Str& id : receivers) {
        List<int32_t>& kinds = box.sent[id];
        if (std::ranges::count(kinds, static_cast<int32_t>(item->itemType)) > 0) continue;
        // Marked as sent even if the receiver is a robot or still has the same kind waiting from
        // this player, when nothing is delivered.
        kinds.push_back(static_cast<int32_t>(item->itemType));
        if (!lookUp(realm, id)->robot) deliver(*realm.find(id), realm, player._id, item->itemType);
        sentAny = true;
    }
    // One new receiver is enough for success. If A had spins today and B hadn't, B gets them;
    // asking again is refused.
    return sentAny ? Json{{"sendInfos", writeValue(box.sent)}} : failure(SentToday);
}

// The client credits only the first item of a claim with a card, so a card is taken alone.
Json claimGifts(Request& request) {
    auto& [player, body, realm] = request;
    Postbox& box = postboxOf(player, realm);
    List<int64_t> ids;
    Items items;
    Map<int32_t, int32_t> counts;
    for (const int64_t id : as<List<int64_t>>(member(body, "giftIds"))) {
        const auto found = std::ranges::find(box.waiting, id, &WaitingGift::id);
        if (found == box.waiting.end()) continue;
        const Item item = (*found)->item();
        // A card behind other gifts is passed over and keeps waiting; a card in front ends the
        // claim. Spins, card, coins takes the spins and coins; card, spins takes the card.
        if (item.itemType == ItemType::Card && !ids.empty()) continue;
        box.waiting.erase(found);
        ids.push_back(id);
        items.push_back(realm.give(player, item));
        if (item.itemType == ItemType::Card) break;
        ++counts[static_cast<int32_t>(item.itemType)];
        ++box.claimed[static_cast<int32_t>(item.itemType)];
    }
    if (ids.empty()) return failure(GiftIsGone);
    Json reply{{"giftIds", writeValue(ids)}, {"items", writeValue(items)}};
    // Cards aren't counted, so empty counts after a successful claim mean that a card was taken.
    if (!counts.empty()) {
        reply["dailyClaimedCounts"] = writeValue(counts);
    } else {
        reply["stars"] = player.stars;
        tellChangedEvents(request, reply);
    }
    return reply;
}

Json removeGifts(Request& request) {
    const auto ids = as<List<int64_t>>(member(request.body, "giftIds"));
    std::erase_if(request.player.state<Postbox>().waiting,
                  [&](const auto& gift) { return std::ranges::count(ids, gift->id) > 0; });
    return Json::object();
}

Json debugSendGifts(Request& request) {
    Player* receiver = request.realm.find(request.text("playerId"));
    if (!receiver) return failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);
    // The requesting player stands as sender, so the limit of one waiting gift of a kind applies
    // here too.
    for (const auto& gift : as<List<Shared<Gift>>>(member(request.body, "gifts")))
        if (gift && isDailyGift(gift->item))
            deliver(*receiver, request.realm, request.player._id, gift->item->itemType);
    return Json::object();
}

Json debugClearGifts(Request& request) {
    Player* owner = request.realm.find(request.text("playerId"));
    if (!owner) return failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);
    // Everything is emptied, but today stays marked for the robots, or the next listing would fill
    // the box again.
    owner->state<Postbox>() = {.robotsDay = request.realm.today()};
    return Json::object();
}

const Route giftRoutes[] = {
    {"logic.socialHandler.getGifts", "S2CGetGifts", getGifts},
    {"logic.socialHandler.sendGifts", "S2CSendGifts", sendGifts,
     Same{{"receiverIds", "item", "cardItems"}, Same::WhenRefused}},
    {"logic.socialHandler.claimGifts", "S2CClaimGifts", claimGifts, Same{{"giftIds"}}},
    {"logic.socialHandler.removeGifts", "S2CRemoveGifts", removeGifts},
    {"gm.gmHandler.debugSendGifts", "S2CDebug", debugSendGifts},
    {"gm.gmHandler.debugClearGifts", "S2CDebug", debugClearGifts},
};

}  // namespace
