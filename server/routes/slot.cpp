#include <algorithm>
#include <array>

#include "server/realm.h"
#include "server/route.h"
#include "server/routes/targets.h"

namespace {

constexpr int32_t mostBet = 800;

// The numbers of the symbols on the reels.
enum Symbol { Attack = 1, Raid = 2, Shield = 3, Spins = 4, Treasure = 100, Coin = 101 };

// Three of these pay something of their own. Chances are out of 100 spins.
struct Triple {
    Symbol symbol;
    int chance;
    ItemType pays;
    int count;
};
constexpr Triple triples[] = {{Attack, 9, ItemType::Attack, 1},
                              {Raid, 5, ItemType::Raid, 1},
                              {Shield, 7, ItemType::Shield, 1},
                              {Spins, 6, ItemType::Spins, 10}};

// A new player meets all that the machine can do within the first spins.
constexpr Symbol firstSpins[] = {Coin, Attack, Treasure, Shield, Coin, Raid, Spins};

using Stops = std::array<int, 3>;

Stops stopsOn(Symbol symbol, Realm& realm) {
    Stops stops;
    for (std::size_t reel = 0; reel < stops.size(); ++reel) {
        const auto& strip = realm.reels()[reel];
        do stops[reel] = realm.roll(static_cast<int>(strip.size()));
        while (strip[stops[reel]] != symbol);
    }
    return stops;
}

std::array<int, 3> symbolsAt(const Stops& stops, const Realm& realm) {
    return {realm.reels()[0][stops[0]], realm.reels()[1][stops[1]], realm.reels()[2][stops[2]]};
}

const Triple* triple(const std::array<int, 3>& symbols) {
    if (symbols[0] != symbols[1] || symbols[1] != symbols[2]) return nullptr;
    auto found = std::ranges::find(triples, symbols[0], [](const Triple& t) { return int{t.symbol}; });
    return found == std::end(triples) ? nullptr : found;
}

Stops spinReels(const Player& player, Realm& realm) {
    if (player.spinCount < static_cast<int>(std::size(firstSpins)))
        return stopsOn(firstSpins[player.spinCount], realm);
    int luck = realm.roll(100);
    for (const Triple& one : triples)
        if ((luck -= one.chance) < 0) return stopsOn(one.symbol, realm);
    Stops stops;
    do
        for (std::size_t reel = 0; reel < stops.size(); ++reel)
            stops[reel] = realm.roll(static_cast<int>(realm.reels()[reel].size()));
    while (triple(symbolsAt(stops, realm)));
    return stops;
}

// In tenths of what the island's first building costs, so that every island takes about as long as the last.
std::int64_t coins(const std::array<int, 3>& symbols, const TableIsland& island) {
    auto treasures = std::ranges::count(symbols, Treasure), coins = std::ranges::count(symbols, Coin);
    std::int64_t tenths = treasures == 3   ? 60
                          : treasures == 2 ? 20
                          : coins == 3     ? 12
                                           : treasures * 5 + coins * 2;
    return tenths * island.buildings[0]->prices[0] / 10;
}

Json spin(Request& request) {
    auto& [player, body, realm] = request;
    const int32_t refilled = realm.refillSpins(player);
    std::int64_t bet = request.number("bet");
    Json result{{"spins", player.spins}, {"spinsRecoverTime", player.spinsRecoverTime}};
    if (bet < 1 || bet > mostBet || bet > player.spins)
        return {{"errorCode", 100}, {"spinResult", std::move(result)}, {"recoverSpinCount", refilled}};

    if (player.spins >= Realm::refillCap && player.spins - bet < Realm::refillCap)
        player.spinsRecoverTime = realm.now();
    player.spins -= static_cast<int32_t>(bet);
    Stops stops = spinReels(player, realm);
    ++player.spinCount;
    auto symbols = symbolsAt(stops, realm);

    Item won(ItemType::Coin, coins(symbols, realm.islandOf(player)));
    if (auto* special = triple(symbols)) won = Item(special->pays, special->count);
    realm.give(player, won, bet);
    if (won.itemType == ItemType::Attack) {
        player.attackBet = static_cast<int32_t>(bet);
        result["targetInfo"] = targetInfo(realm.anotherPlayer(player));
    }
    if (won.itemType == ItemType::Raid) player.raidBet = static_cast<int32_t>(bet);

    result["item"] = won.ToJson();
    result["bet"] = bet;
    result["targetIndices"] = stops;
    result["symbolIds"] = symbols;
    result["spins"] = player.spins;
    result["spinsRecoverTime"] = player.spinsRecoverTime;
    result["reelsId"] = 1;
    Json reply{{"spinResult", std::move(result)}, {"recoverSpinCount", refilled}};
    if (won.itemType == ItemType::Raid) reply["raidTarget"] = nextRaidTarget(player, realm);
    return reply;
}

Json refreshSpins(Request& request) {
    const int32_t refilled = request.realm.refillSpins(request.player);
    return {{"spins", request.player.spins},
            {"spinsRecoverTime", request.player.spinsRecoverTime},
            {"recoverSpinCount", refilled}};
}

const Route slotRoutes[] = {
    {"logic.slotsHandler.spin", "S2CSpin", spin},
    {"logic.slotsHandler.refreshSpins", "S2CRefreshSpins", refreshSpins},
};

}  // namespace
