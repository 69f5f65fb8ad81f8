/*
 * Lets a tester choose the symbols of a player's next spin. debugSpinResult checks the order and
 * keeps its key in the player's state; takeOrderedSpin later turns the key into symbols and clears
 * it.
 */
#include "server/routes/testers/next_spin.h"

#include "game/net/net_error_code.h"
#include "server/route.h"

namespace {

// By the item that the spin is to give, or by how many symbols of an event it is to show.
const std::map<std::string, std::array<int, 3>> spinsToOrder{
    {"4", {1, 1, 1}},
    {"5", {2, 2, 2}},
    {"1", {3, 3, 3}},
    {"2", {4, 4, 4}},
    {"0", {100, 100, 100}},
    {"-1", {1, 2, 3}},
    {"slot1Symbol", {200, 2, 3}},
    {"slot2Symbol", {200, 200, 3}},
    {"slot3Symbol", {200, 200, 200}},
};
constexpr std::string_view byChance = "-2";

struct OrderedSpin {
    static constexpr auto name = "orderedSpin";

    Str result;

    void keys(Keys& key) { key("result", result); }
};

Json debugSpinResult(Request& request) {
    const std::string result = request.text("itemType");
    // The key for chance has no row in the table, yet is accepted: it overwrites an earlier order,
    // and the lookup then finds nothing.
    if (result != byChance && !spinsToOrder.contains(result))
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);
    request.player.state<OrderedSpin>().result = result;
    return Json::object();
}

const Route nextSpinRoutes[] = {{"gm.gmHandler.debugSpinResult", "S2CDebug", debugSpinResult}};

}  // namespace

std::optional<std::array<int, 3>> takeOrderedSpin(Player& player) {
    // The order is emptied as it is read, so it serves one spin. A key without a row gives
    // nullopt.
    const auto ordered = spinsToOrder.find(std::exchange(player.state<OrderedSpin>().result, nullptr));
    return ordered == spinsToOrder.end() ? std::nullopt : std::optional(ordered->second);
}
