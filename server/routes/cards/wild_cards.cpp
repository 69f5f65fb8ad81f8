/*
 * Keeps wild cards in the player's bag, each with its own guid and a term of three days, and
 * exchanges one for a card that the request names. The bag is cleared of those that have run out
 * only when a new one arrives, so the exchange checks the term itself.
 */
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/cards/albums.h"
#include "server/routes/events/event_hooks.h"

namespace {

// At exactly expiredTime it has run out. Other items in the bag never count as such.
bool hasRunOut(const Shared<Item>& item, const Realm& realm) {
    return item->itemType == ItemType::WildCard && item->expiredTime <= realm.now();
}

// An item is one wild card: each has its own guid.
void giveWildCard(Player& player, Item& item, Realm& realm) {
    item.itemCount = 1;
    item.guid = player.newGuid();
    item.expiredTime = realm.now() + 3 * Realm::dayMs;
    std::erase_if(player.bagItem, [&](const auto& held) { return hasRunOut(held, realm); });
    player.bagItem.push_back(std::make_shared<Item>(item));
}

Json exchangeWildCard(Request& request) {
    auto& [player, body, realm] = request;
    const auto wildCard = std::ranges::find(player.bagItem, request.number("guid"), &Item::guid);
    // Cards of a running season can be chosen too, as findCard looks in all open albums.
    const auto card = findCard(player, realm, as<int32_t>(member(body, "normalCardId")));
    if (wildCard == player.bagItem.end() || (*wildCard)->itemType != ItemType::WildCard ||
        hasRunOut(*wildCard, realm) || !card || card->unlockIslandId > player.island->id)
        return failure(NetErrorCode::Common::ITEM_NOT_EXIST);

    // Nothing is taken before all checks have passed.
    player.bagItem.erase(wildCard);
    Json reply{{"normalCard", realm.give(player, Item(ItemType::Card, 1, card->id))->ToJson()}};
    tellChangedEvents(request, reply);
    return reply;
}

const ItemGiver wildCardGiver{ItemType::WildCard, giveWildCard};
const Route wildCardRoutes[] = {
    {"logic.logicHandler.exchangeWildCard", "S2CExchangeWildCard", exchangeWildCard, Same{{"guid"}}}};

}  // namespace
