/*
 * Books items on a player. Each item type has one giver in a shared table, which `ItemGiver`
 * objects fill as they are constructed; `Realm::give` finds the giver, hands it a copy of the item
 * with the multiplied count, and returns that copy as what was delivered. Spins that come back
 * with time are booked here too, without a giver.
 */
#include <algorithm>
#include <stdexcept>

#include "game/core/saturate.h"
#include "server/realm.h"
#include "server/registry.h"

namespace {

std::map<int32_t, ItemGiver::Give>& givers() {
    // Created on first use, so that `ItemGiver` objects in other source files can register
    // whatever the order in which statics are set up.
    static std::map<int32_t, ItemGiver::Give> all;
    return all;
}

void addTo(int32_t& counter, std::int64_t amount) {
    // Summed in 64 bits and then clamped, so a full counter stays at its limit instead of wrapping
    // round.
    counter =
        static_cast<int32_t>(std::clamp<std::int64_t>(saturatedSum(amount, counter), INT32_MIN, INT32_MAX));
}

void giveShields(Player& player, Item& item, Realm& realm) {
    std::int64_t cap = 3;
    // The last row that fits wins, so the rows must stand in ascending order of `islandStart`. The
    // player must have an island.
    for (const Json& row : member(realm.config("game_threshold"), "shield"))
        if (as<int32_t>(member(row, "islandStart")) <= player.island->id)
            cap = as<int32_t>(member(row, "shieldCountMax"));
    // What goes beyond the cap turns into spins: with a cap of 3, 2 shields and 5 more coming, 1
    // is kept and 4 become spins.
    const std::int64_t kept = std::min(std::max<std::int64_t>(cap - player.shields, 0), item.itemCount);
    addTo(player.shields, kept);
    addTo(player.spins, item.itemCount - kept);
}

// Changes nothing, but must be registered, as `Realm::give` throws for a type without a giver.
void bookedByItsSpin(Player&, Item&, Realm&) {}

const ItemGiver basicGivers[] = {
    {ItemType::Coin,
     [](Player& player, Item& item, Realm&) { player.coins = saturatedSum(player.coins, item.itemCount); }},
    {ItemType::Spins, [](Player& player, Item& item, Realm&) { addTo(player.spins, item.itemCount); }},
    {ItemType::Star, [](Player& player, Item& item, Realm&) { addTo(player.stars, item.itemCount); }},
    {ItemType::Gem, [](Player& player, Item& item, Realm&) { addTo(player.gems, item.itemCount); }},
    {ItemType::Shield, giveShields},
    {ItemType::Attack, bookedByItsSpin},
    {ItemType::Raid, bookedByItsSpin},
};

}  // namespace

ItemGiver::ItemGiver(ItemType kind, Give give) {
    registerOnce(givers(), static_cast<int32_t>(kind), give, "the giver of item type");
}

Shared<Item> Realm::give(Player& player, const Item& item, std::int64_t times) {
    const auto giver = givers().find(static_cast<int32_t>(item.itemType));
    if (giver == givers().end()) throw std::logic_error("nobody gives " + item.toString());
    const auto delivered = std::make_shared<Item>(item);
    delivered->items = Item::copyItems(item.items);
    delivered->itemCount = saturatedProduct(item.itemCount, times);
    // `toChange` notes the player for the next `save` or `undo`; a change without it would be
    // neither written nor taken back.
    giver->second(toChange(player), *delivered, *this);
    return delivered;
}

Items Realm::give(Player& player, const Items& items, std::int64_t times) {
    Items delivered = std::vector<Shared<Item>>();
    for (const auto& item : items)
        if (item) delivered.push_back(give(player, *item, times));
    return delivered;
}

int32_t Realm::refillSpins(Player& player) {
    constexpr std::int64_t spinsAnHour = 5;
    player.spinsRecoverTime = std::min(player.spinsRecoverTime, now());  // the clock may have been ahead
    const std::int64_t hours = (now() - player.spinsRecoverTime) / hourMs;
    // Zero for a player who already has more spins than the cap, so that none are taken away.
    const std::int64_t room = std::max<std::int64_t>(0, std::int64_t{refillCap} - player.spins);
    const auto gained = static_cast<int32_t>(std::min(room, hours * spinsAnHour));
    player.spins += gained;
    // Only whole hours are used up: after two and a half hours there are up to 10 spins, and the
    // half hour counts towards the next. Hours at a full cap are used up as well.
    player.spinsRecoverTime += hours * hourMs;
    return gained;
}
