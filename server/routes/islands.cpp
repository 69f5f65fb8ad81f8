/*
 * Raises and repairs the buildings of a player's island, for coins, for an ad or with a random
 * building from the bag, and leads on to the next island. A paid build first checks the request
 * against the stored level, then charges, changes the building and lets chests, the new island and
 * events add their part to one reply. The coin and star totals go in last, since those parts can
 * change them. The reply that finished an island is kept in the player's state, because a repeat
 * of that request names an island already left. A random building stops short of finishing the
 * island, so that moving on stays with the paid route.
 */
#include "server/routes/islands.h"

#include <algorithm>

#include "game/data/records/reward.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/pets/equipment.h"
#include "server/routes/pets/pet_skill.h"
#include "server/routes/slot.h"
#include "server/routes/store/ads.h"
#include "server/routes/targets.h"

namespace {

// The answer that has finished the player's last island, in case it never arrived.
struct FinishedIsland {
    static constexpr auto name = "finishedIsland";
    Json reply;
    void keys(Keys& key) { key("reply", reply); }
};

// A damaged building is stored as its level plus `damaged`, so it does not equal the highest level
// here: an island with damage is unfinished until the repair.
bool isFinished(const Player& player, const TableIsland& island) {
    return std::ranges::all_of(player.island->buildings,
                               [&](int level) { return level == island.maxBuildingLevel; });
}

// On to the next island, with what reaching it brings.
void moveOn(Player& player, Realm& realm, Json& reply) {
    // The id goes up first, because the eggs below are chosen by the player's new island.
    reply["nextIslandId"] = ++player.island->id;
    // With 20 islands, finishing the 20th makes the id 21, which is past the end. The flag is set,
    // the buildings keep their levels and no reward follows; from then on buildOrFix refuses with
    // 5.
    if (player.island->id > std::ssize(realm.islands())) {
        reply["reachedMaxIsland"] = player.reachedMaxIsland = 1;
        return;
    }
    const TableIsland& next = realm.islandOf(player);
    player.island->name = next.name;
    player.island->buildings = {0, 0, 0, 0, 0};
    reply["nextIslandConfig"] = next.ToJson();
    tellBets(realm, reply);

    Reward reward;
    reward.items =
        as<List<Shared<Item>>>(member(member(realm.config("generalConfig"), "newIslandReward"), "items"));
    if (player.island->id % 2 == 0)
        reward.items.push_back(std::make_shared<Item>(ItemType::RandomBuilding, 1));
    // Has to come before the items are given: eggsOfIsland leaves out pets that the player already
    // has.
    for (const auto& egg : eggsOfIsland(player, realm)) reward.items.push_back(egg);
    // The givers may change an item, setting a guid, filling a chest or putting a meal in place of
    // an egg, so the reply shows what comes back and not what was asked for.
    reward.items = realm.give(player, reward.items);
    reward.reason = Reward::RewardReason::UnlockNewIsland;
    reward.time = realm.now();
    reply["newIslandReward"] = reward.ToJson();
}

Json buildOnFinishedIsland(Request& request) {
    Json reply = request.player.state<FinishedIsland>().reply;
    // Only the build that finished the last island is answered again. Another island or building
    // does not match the kept reply and fails with 5; nothing is charged on either path.
    for (const char* key : {"islandId", "buildingType"})
        if (member(reply, key) != request.number(key)) return failure(5);
    // The player may have earned or spent since, so the totals of the kept reply are replaced by
    // those of now.
    reply.update({{"coins", request.player.coins}, {"stars", request.player.stars}});
    return reply;
}

Json buildOrFix(Request& request) {
    auto& [player, body, realm] = request;
    if (request.number("islandId") != player.island->id) return buildOnFinishedIsland(request);
    // A negative number becomes a huge unsigned one, so the range check in the next line refuses
    // it too.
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
    // A refusal carries the stored level and totals, from which the game can correct what it
    // shows.
    auto refuse = [&](int code) {
        reply.update({{"errorCode", code},
                      {"buildingLevel", building},
                      {"coins", player.coins},
                      {"stars", player.stars}});
        return reply;
    };
    // A damaged building of level 3 holds `damaged` + 3: the remainder gives 3 again, and that is
    // what a repair writes back.
    const bool repair = building > damaged;
    const auto level = static_cast<std::size_t>(building % damaged);
    // If the request says level 2 and 3 is stored, the step has been taken before: the answer is
    // 202 with level 3, and no second charge.
    if (request.number("buildingLevel") < static_cast<std::int64_t>(level))
        return refuse(202);  // done already
    if (repair != (request.number("fixFlag") == 1)) return refuse(200);
    if (!repair && building >= island.maxBuildingLevel) return refuse(201);
    const bool byAd = request.number("adFlag") != 0;
    // An ad pays for repairs only. The view is counted last, after the other refusals; the coin
    // check below then compares with a cost of 0.
    if (byAd && (!repair || !countAdView(player, request.realm, AdSlotId::Repair))) return refuse(5);

    // The two lists start at different levels: repairing level 3 reads fixPrices[2], while
    // building from 3 to 4 reads prices[3].
    const std::int64_t price = repair ? prices->fixPrices[level - 1] : prices->prices[level];
    const std::int64_t cost = byAd ? 0 : priceWithEvents(request, static_cast<int32_t>(type), price);
    if (player.coins < cost) return refuse(30);

    player.coins -= cost;
    building = static_cast<int32_t>(repair ? level : level + 1);
    const int32_t stars = repair ? 0 : prices->stars[level];
    player.stars += stars;
    // Repairs count as well. The count must go up before chestOfBuild, which compares it with the
    // build of the latest chest.
    ++player.buildingCount;
    // Must be written before moveOn: `building` is a reference into the list that moveOn sets back
    // to 0.
    reply.update({{"buildingLevel", building}, {"costCoins", cost}, {"addedStars", stars}});
    if (const auto chest = chestOfBuild(player, realm)) reply["equipChest"] = chest->ToJson();
    // A repair can finish the island too, when the damaged building was the last one missing from
    // the highest level.
    const bool finished = isFinished(player, island);
    if (finished) moveOn(player, realm, reply);
    eventsAtBuild(request, {static_cast<int32_t>(type), repair, cost, finished}, reply);
    reply.update({{"coins", player.coins}, {"stars", player.stars}});
    // Kept after the totals and the events are in, so that the copy is the whole answer. moveOn
    // sets nextIslandId even after the last island.
    if (reply.contains("nextIslandId")) player.state<FinishedIsland>().reply = reply;
    return reply;
}

// The highest level that a random building may give it: one that leaves the island unfinished.
int highestGift(const Player& player, const TableIsland& island, std::size_t type) {
    const auto& buildings = player.island->buildings;
    const auto finished = std::ranges::count(buildings, island.maxBuildingLevel);
    // With a highest level of 5 and the buildings 5 5 5 5 2, four are finished and the fifth is
    // the last, so a gift may raise it to 4 at most.
    const bool isLast = finished + 1 == std::ssize(buildings) && buildings[type] != island.maxBuildingLevel;
    return island.maxBuildingLevel - (isLast ? 1 : 0);
}

// One that can grow; else the highest, which stays as it is.
std::size_t drawBuilding(const Player& player, const TableIsland& island, Realm& realm) {
    const auto& buildings = player.island->buildings;
    std::vector<std::size_t> growing;
    for (std::size_t type = 0; type < buildings.size(); ++type)
        if (buildings[type] % damaged < highestGift(player, island, type)) growing.push_back(type);
    if (!growing.empty()) return growing[realm.roll(static_cast<int>(growing.size()))];
    // With 5 5 5 5 4 nothing may grow, and the first finished building is taken; the caller leaves
    // it at 5 and adds no stars. Index 0 remains for the case that none is finished, as when all
    // are damaged at the highest level.
    const auto finished = std::ranges::find(buildings, island.maxBuildingLevel);
    return finished == buildings.end() ? 0 : finished - buildings.begin();
}

Json exchangeRandomBuilding(Request& request) {
    auto& [player, body, realm] = request;
    // The item is used up before the draw, so the same guid finds nothing a second time and fails
    // with 50.
    const auto taken = std::erase_if(player.bagItem, [&](const auto& item) {
        return item->itemType == ItemType::RandomBuilding && item->guid == request.number("guid");
    });
    if (taken == 0) return failure(50);

    const TableIsland& island = realm.islandOf(player);
    const std::size_t type = drawBuilding(player, island, realm);
    int32_t& building = player.island->buildings[type];
    const int before = building % damaged;
    // The gift is one or two levels, cut off at the cap: from 3 with a cap of 4, both rolls end at
    // 4. Since the plain level is stored, a damaged building is repaired on the way.
    building = std::max(before, std::min(before + 1 + realm.roll(2), highestGift(player, island, type)));
    int32_t stars = 0;
    // Each level passed brings the stars that a paid build would: from 2 to 4 adds stars[2] and
    // stars[3].
    for (int level = before; level < building; ++level) stars += island.buildings[type]->stars[level];
    player.stars += stars;
    // Counted from now: a second random building renews the protection and does not add to what is
    // left.
    const auto until = player.state<AttackProtection>().until = realm.now() + Realm::hourMs;
    return {{"buildingType", type},
            {"buildingLevel", building},
            {"addedStars", stars},
            {"attackProtectionTime", until}};
}

const Route islandRoutes[] = {
    {"logic.islandHandler.buildOrFix", "S2CBuildOrFix", buildOrFix},
    {"logic.logicHandler.exchangeRandomBuilding", "S2CExchangeRandomBuilding", exchangeRandomBuilding,
     Same{{"guid"}}},
};

// The guid is set on the item itself before the copy goes into the bag, so the giver's caller sees
// the same guid by which exchangeRandomBuilding later finds it.
const ItemGiver randomBuildingGiver{ItemType::RandomBuilding, [](Player& player, Item& item, Realm&) {
                                        item.guid = player.newGuid();
                                        player.bagItem.push_back(std::make_shared<Item>(item));
                                    }};

// The tutorial spends all of it on the first house, and then leads to the slot.
const ForNewPlayer priceOfTheFirstHouse{[](Player& player, Realm& realm) {
    if (player.island->id == 1) player.coins = realm.unitPrice(player);
}};

const LoginShare badgesAtLogin{[](Request&, Json& reply) { reply["badgeList"] = {1, 4, 7, 10}; }};

}  // namespace
