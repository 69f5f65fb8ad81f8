#include <algorithm>

#include "game/data/records/reward.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/slot.h"
#include "server/routes/targets.h"

namespace {

bool isFinished(const Player& player, const TableIsland& island) {
    return std::ranges::all_of(player.island->buildings,
                               [&](int level) { return level == island.maxBuildingLevel; });
}

// On to the next island, with what reaching it brings.
void moveOn(Player& player, Realm& realm, Json& reply) {
    reply["nextIslandId"] = ++player.island->id;
    player.island->buildings = {0, 0, 0, 0, 0};
    if (player.island->id > std::ssize(realm.islands())) {
        reply["reachedMaxIsland"] = player.reachedMaxIsland = 1;
        return;
    }
    const TableIsland& next = realm.islandOf(player);
    player.island->name = next.name;
    reply["nextIslandConfig"] = next.ToJson();
    tellBets(realm, reply);

    Reward reward;
    reward.items =
        as<List<Shared<Item>>>(member(member(realm.config("generalConfig"), "newIslandReward"), "items"));
    reward.reason = Reward::RewardReason::UnlockNewIsland;
    reward.time = realm.now();
    for (auto& item : reward.items) realm.give(player, *item);
    reply["newIslandReward"] = reward.ToJson();
}

Json buildOrFix(Request& request) {
    auto& [player, body, realm] = request;
    auto type = static_cast<std::size_t>(request.number("buildingType"));
    if (type >= player.island->buildings.size() || player.reachedMaxIsland) return failure(5);
    int32_t& building = player.island->buildings[type];
    const TableIsland& island = realm.islandOf(player);
    const auto& prices = island.buildings[type];

    Json reply{{"islandId", player.island->id},
               {"buildingType", type},
               {"extraInfo", request.text("extraInfo")},
               {"fixFlag", request.number("fixFlag")},
               {"adFlag", request.number("adFlag")}};
    auto refuse = [&](int code) {
        reply.update({{"errorCode", code},
                      {"buildingLevel", building},
                      {"coins", player.coins},
                      {"stars", player.stars}});
        return reply;
    };
    const bool repair = building > damaged;
    const auto level = static_cast<std::size_t>(building % damaged);
    if (request.number("buildingLevel") < static_cast<std::int64_t>(level))
        return refuse(202);  // done already
    if (repair != (request.number("fixFlag") == 1)) return refuse(200);
    if (!repair && building >= island.maxBuildingLevel) return refuse(201);

    const std::int64_t cost = !repair                         ? prices->prices[level]
                              : request.number("adFlag") == 1 ? 0
                                                              : prices->fixPrices[level - 1];
    if (player.coins < cost) return refuse(30);

    player.coins -= cost;
    building = static_cast<int32_t>(repair ? level : level + 1);
    const int32_t stars = repair ? 0 : prices->stars[level];
    player.stars += stars;
    ++player.buildingCount;
    reply.update({{"buildingLevel", building}, {"costCoins", cost}, {"addedStars", stars}});
    if (isFinished(player, island)) moveOn(player, realm, reply);
    reply.update({{"coins", player.coins}, {"stars", player.stars}});
    return reply;
}

const Route islandRoutes[] = {{"logic.islandHandler.buildOrFix", "S2CBuildOrFix", buildOrFix}};

}  // namespace
