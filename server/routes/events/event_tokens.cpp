// The tokens that one kind of event uses. Who has none that needs them gets their worth in spins.
#include <algorithm>

#include "game/core/saturate.h"
#include "server/routes/events/event.h"

// Spins for one token. A type added here also needs a giver below if events are to take it.
static constexpr std::pair<ItemType, int64_t> worthInSpins[] = {
    {ItemType::Treasure_Token, 5}, {ItemType::TrailWheelToken, 4}, {ItemType::JIGSAW_TOKEN, 2}};

// Three tokens of the first type become 15 spins.
Item withoutItsEvent(const Item& item) {
    const auto token = std::ranges::find(worthInSpins, item.itemType, &std::pair<ItemType, int64_t>::first);
    return token == std::end(worthInSpins)
               ? item
               : Item(ItemType::Spins, saturatedProduct(item.itemCount, token->second));
}

namespace {

void giveTokens(Player& player, Item& item, Realm& realm) {
    // The first event that accepts the token ends the search, so it is never counted twice.
    for (const auto& event : openEvents(player, realm))
        if (event->takeToken(item)) return;
    // The item is overwritten so that the caller sees the spins that were really given.
    item = *realm.give(player, withoutItsEvent(item));
}

const ItemGiver eventTokenGivers[] = {{ItemType::Treasure_Token, giveTokens},
                                      {ItemType::TrailWheelToken, giveTokens},
                                      {ItemType::JIGSAW_TOKEN, giveTokens}};

}  // namespace
