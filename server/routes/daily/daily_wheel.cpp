// The wheel of coins: a free turn every day, one for an ad, and a golden one for money.
#include <fmt/format.h>

#include <algorithm>

#include "game/core/saturate.h"
#include "server/route.h"
#include "server/routes/by_weight.h"
#include "server/routes/daily/daily_table.h"
#include "server/routes/store/ads.h"
#include "server/routes/store/sales.h"

namespace {

// The values that a client sends as wheelType, from 1 to 3.
enum WheelType { FreeTurn = 1, GoldenTurn, AdTurn };
constexpr int wheelNotReady = 21;

int64_t wheelRule(const Realm& realm, std::string_view name) {
    return as<int64_t>(member(dailyTable(realm, "wheel"), name));
}

// Each prize is multiplied by the unit price, and a product too large for its type is held at the
// limit instead of overflowing.
List<int64_t> wheelPrizes(const Player& player, const Realm& realm) {
    auto prizes = as<List<int64_t>>(member(dailyTable(realm, "wheelPrizes"), "coins"));
    for (int64_t& coins : prizes) coins = saturatedProduct(coins, realm.unitPrice(player));
    return prizes;
}

// Returns an index into the list of coins, so the table's weights and coins must have the same
// order and length.
std::size_t drawWheelPrize(Realm& realm) {
    return drawByWeight(as<List<int32_t>>(member(dailyTable(realm, "wheelPrizes"), "weights")), realm);
}

// A time later than now counts as now: the clock has been ahead.
void bringUpToDate(Player& player, const Realm& realm) {
    // The next free turn is never further away than one full cdTime, so a clock that was ahead
    // can't keep the wheel shut for longer.
    player.dailyWheelCD = std::min(player.dailyWheelCD, realm.now() + wheelRule(realm, "cdTime"));
    player.dailyWheelLastBuyTime = std::min(player.dailyWheelLastBuyTime, realm.now());
    // Dividing by the length of a day gives the UTC day. The count of golden turns starts over on
    // the first call of a new day.
    if (player.dailyWheelLastBuyTime / Realm::dayMs != realm.today()) player.dailyWheelBuyCount = 0;
}

// Uses up what pays for the turn; false when the player doesn't have that.
bool takeTurn(int64_t type, Player& player, Realm& realm) {
    // An ad turn depends on countAdView alone and leaves the time of the next free turn as it is.
    if (type == AdTurn) return countAdView(player, realm, AdSlotId::DailyWheel);
    if (type == FreeTurn && realm.now() >= player.dailyWheelCD) {
        player.dailyWheelCD = realm.now() + wheelRule(realm, "cdTime");
        return true;
    }
    // The reference reaches the stored purchases, so the turn taken off here is really spent. An
    // unknown type matches none of the cases and ends at false.
    if (int32_t& bought = player.state<Purchases>().goldenSpins; type == GoldenTurn && bought > 0) {
        --bought;
        ++player.dailyWheelBuyCount;
        player.dailyWheelLastBuyTime = realm.now();
        return true;
    }
    return false;
}

Json getDailyWheelConfig(Request& request) {
    auto& [player, body, realm] = request;
    Json coins{{"storeItem", Products::idOf("goldenwheel", realm)}};
    // Named coins_1, coins_2 and so on in the order of the table, which is how gridIndex in
    // runWheel counts as well.
    for (int number = 0; const int64_t prize : wheelPrizes(player, realm))
        coins[fmt::format("coins_{}", ++number)] = prize;
    return {{"common", dailyTable(realm, "wheel")}, {"coins", std::move(coins)}};
}

Json runWheel(Request& request) {
    auto& [player, body, realm] = request;
    const int64_t type = request.number("wheelType");
    // Must come before takeTurn, which compares the free turn's time with now and raises the day's
    // count.
    bringUpToDate(player, realm);
    // The island is checked first: takeTurn uses up what it finds, and a player who can't use the
    // wheel yet must not lose a turn.
    if (player.island->id < wheelRule(realm, "openIsland") || !takeTurn(type, player, realm))
        return failure(wheelNotReady);

    const std::size_t prize = drawWheelPrize(realm);
    // Only a golden turn passes buyBet on to give; the others pass 1. The reply reads the coins
    // from the item that give returns, not from the table.
    const auto won = realm.give(player, Item(ItemType::Coin, wheelPrizes(player, realm).at(prize)),
                                type == GoldenTurn ? wheelRule(realm, "buyBet") : 1);
    return {{"gridIndex", prize + 1},
            {"coins", won->itemCount},
            {"dailyWheel",
             {{"runCDTime", player.dailyWheelCD},
              {"buyCountDay", player.dailyWheelBuyCount},
              {"lastBuyTime", player.dailyWheelLastBuyTime}}}};
}

Json clearDailyWheel(Request& request) {
    request.player.updateDailyWheel(0, 0, 0);
    return Json::object();
}

// Adds nothing to the reply and only corrects the wheel's times and count in the player's data.
const LoginShare wheelAtLogin{
    [](Request& request, Json&) { bringUpToDate(request.player, request.realm); }};
const TesterCommand dailyWheelCommand{"clearDailyWheel", clearDailyWheel};
const Route dailyWheelRoutes[] = {
    {"logic.logicHandler.getDailyWheelConfig", "S2CGetDailyWheelConfig", getDailyWheelConfig},
    {"logic.logicHandler.runWheel", "S2CRunWheel", runWheel},
};

}  // namespace
