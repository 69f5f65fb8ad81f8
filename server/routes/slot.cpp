#include "server/routes/slot.h"

#include <algorithm>
#include <array>

#include "server/realm.h"
#include "server/route.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/social/island_news.h"
#include "server/routes/targets.h"
#include "server/routes/testers/next_spin.h"

namespace {

constexpr int32_t mostBet = 800;
constexpr int32_t tutorialSpins = 18;

// The numbers of the symbols on the reels.
enum Symbol { Attack = 1, Raid = 2, Shield = 3, Spins = 4, Treasure = 100, Coin = 101 };

// Three of these pay something of their own. Chances are out of 100 spins. With the shields that find no place a
// spin returns 0.45 spins, which leaves the events of a day about 0.3 before spins would never run out.
struct Triple {
    Symbol symbol;
    int chance;
    ItemType pays;
    int count;
};
constexpr Triple triples[] = {{Attack, 9, ItemType::Attack, 1},
                              {Raid, 5, ItemType::Raid, 1},
                              {Shield, 7, ItemType::Shield, 1},
                              {Spins, 4, ItemType::Spins, 10}};

using Line = std::array<int, 3>;  // a symbol of each reel
using Stops = std::array<int, 3>;

// The strips that the game shows too.
struct Strips : Record<Strips> {
    int32_t id = 0;
    List<List<int32_t>> reels;

    void keys(Keys& key) { key("id", id)("reels", reels); }

    Line lineAt(const Stops& stops) const {
        return {reels[0][stops[0]], reels[1][stops[1]], reels[2][stops[2]]};
    }
};

Stops stopsOn(const Line& line, const Strips& strips, Realm& realm) {
    Stops stops;
    for (std::size_t reel = 0; reel < stops.size(); ++reel) {
        std::vector<int> places;
        for (int place = 0; place < std::ssize(strips.reels[reel]); ++place)
            if (strips.reels[reel][place] == line[reel]) places.push_back(place);
        stops[reel] = places.at(realm.roll(static_cast<int>(std::max<std::size_t>(places.size(), 1))));
    }
    return stops;
}

const Triple* triple(const Line& symbols) {
    if (symbols[0] != symbols[1] || symbols[1] != symbols[2]) return nullptr;
    auto found = std::ranges::find(triples, symbols[0], [](const Triple& t) { return int{t.symbol}; });
    return found == std::end(triples) ? nullptr : found;
}

// A newcomer's spins come from a table, so that they meet all that the machine can do in a good order.
Stops spinReels(Player& player, const Strips& strips, Realm& realm) {
    const auto ordered = takeOrderedSpin(player);  // an event's symbol is there only while the event is
    if (ordered && std::ranges::count(strips.reels[0], ordered->front()) > 0)
        return stopsOn(*ordered, strips, realm);

    const Json& firstSpins = realm.table("newcomer_spins");
    if (player.spinCount < std::ssize(firstSpins))
        return stopsOn(firstSpins[player.spinCount].get<Line>(), strips, realm);

    int luck = realm.roll(100);
    for (const Triple& one : triples)
        if ((luck -= one.chance) < 0) return stopsOn({one.symbol, one.symbol, one.symbol}, strips, realm);
    Stops stops;
    do
        for (std::size_t reel = 0; reel < stops.size(); ++reel)
            stops[reel] = realm.roll(static_cast<int>(strips.reels[reel].size()));
    while (triple(strips.lineAt(stops)));
    return stops;
}

// The tutorial's targets live on the first island, which the app brings along, and have no shield.
Player& tutorialTarget(const Player& player, Realm& realm) {
    Player* target = &realm.anotherPlayer(player);
    for (int draws = 0; target->island->id != 1 && draws < 100; ++draws)
        target = &realm.anotherPlayer(player);
    target->shields = 0;
    return *target;
}

Player& attackTarget(const Player& player, Realm& realm) {
    return player.spinCount <= tutorialSpins ? tutorialTarget(player, realm) : realm.anotherPlayer(player);
}

const ForNewPlayer firstCoinKing{[](Player& player, Realm& realm) {
    if (player.island->id != 1) return;
    player.raidTarget = tutorialTarget(player, realm)._id;
    player.raidCoins = 15 * realm.unitPrice(player);
}};

// In tenths of what the island's first building costs, so an island takes as long as its prices are steep.
std::int64_t coins(const Line& symbols, std::int64_t unitPrice) {
    auto treasures = std::ranges::count(symbols, Treasure), coins = std::ranges::count(symbols, Coin);
    std::int64_t tenths = treasures == 3   ? 60
                          : treasures == 2 ? 20
                          : coins == 3     ? 12
                                           : treasures * 5 + coins * 2;
    return tenths * unitPrice / 10;
}

Json spin(Request& request) {
    auto& [player, body, realm] = request;
    const int32_t refilled = realm.refillSpins(player);
    std::int64_t bet = request.number("bet");
    Json result{{"spins", player.spins}, {"spinsRecoverTime", player.spinsRecoverTime}};
    if (bet < 1 || bet > mostBet || bet > player.spins)
        return {{"errorCode", 100}, {"spinResult", std::move(result)}, {"recoverSpinCount", refilled}};

    rivalsAtSpin(player, realm);
    if (player.spins >= Realm::refillCap && player.spins - bet < Realm::refillCap)
        player.spinsRecoverTime = realm.now();
    player.spins -= static_cast<int32_t>(bet);
    const Strips& strips =
        *realm.tableAs<Shared<Strips>>(hasEventReels(request) ? "slot_reels_activity" : "slot_reels");
    const Stops stops = spinReels(player, strips, realm);
    ++player.spinCount;
    const Line symbols = strips.lineAt(stops);

    Item won(ItemType::Coin, coins(symbols, realm.unitPrice(player)));
    if (auto* special = triple(symbols)) won = Item(special->pays, special->count);
    realm.give(player, won, bet);
    // One that the player couldn't set out for counts with the next.
    if (won.itemType == ItemType::Attack) {
        player.attackBet += static_cast<int32_t>(bet);
        result["targetInfo"] = targetInfo(attackTarget(player, realm));
    }
    if (won.itemType == ItemType::Raid) player.raidBet += static_cast<int32_t>(bet);

    result["item"] = won.ToJson();
    result["bet"] = bet;
    result["targetIndices"] = stops;
    result["symbolIds"] = symbols;
    result["reelsId"] = strips.id;
    Json reply{{"spinResult", std::move(result)}, {"recoverSpinCount", refilled}};
    if (won.itemType == ItemType::Raid) reply["raidTarget"] = nextRaidTarget(player, realm);
    eventsAtSpin(request, {bet, symbols, won.itemType, won.itemCount}, reply);
    reply["spinResult"]["spins"] = player.spins;
    reply["spinResult"]["spinsRecoverTime"] = player.spinsRecoverTime;
    return reply;
}

Json refreshSpins(Request& request) {
    const int32_t refilled = request.realm.refillSpins(request.player);
    return {{"spins", request.player.spins},
            {"spinsRecoverTime", request.player.spinsRecoverTime},
            {"recoverSpinCount", refilled}};
}

const LoginShare betsAtLogin{[](Request& request, Json& reply) { tellBets(request.realm, reply); }};

const Route slotRoutes[] = {
    {"logic.slotsHandler.spin", "S2CSpin", spin},
    {"logic.slotsHandler.refreshSpins", "S2CRefreshSpins", refreshSpins},
};

}  // namespace

void tellBets(const Realm& realm, Json& reply) { reply.update(realm.table("slot_bets")); }
