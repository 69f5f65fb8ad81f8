#include "server/routes/targets.h"

#include "server/route.h"
#include "server/routes/events/event_hooks.h"

Json targetInfo(const Player& player, std::int64_t raidCoins) {
    return {{"target", KPlayer::getPlayerFromProfile(player)->ToJson()},
            {"island", player.island->ToJson()},
            {"raidCoins", raidCoins},
            {"coins", player.coins},
            {"attackEquipId", player.attackWeapon},
            {"raidEquipId", player.raidWeapon}};
}

Json nextRaidTarget(Player& player, Realm& realm) {
    const Player* target = realm.find(player.raidTarget);
    if (!target) {
        target = &realm.anotherPlayer(player);
        player.raidTarget = target->_id;
        // As many as three holes can hold, in units that grow with the prices of the island.
        player.raidCoins = realm.islandOf(player).buildings[0]->prices[0] * (8 + realm.roll(12));
    }
    return targetInfo(*target, player.raidCoins);
}

namespace {

// A hit takes a building its look, and a damaged one a level.
int afterHit(int building) { return building > damaged ? building - 1 : building + damaged; }
bool canBeHit(int building) { return building % damaged > 0 && building != damaged + 1; }

Json attack(Request& request) {
    auto& [player, body, realm] = request;
    Player* target = realm.find(request.text("targetId"));
    auto building = static_cast<std::size_t>(request.number("buildingType"));
    if (player.attackBet == 0 || !target || target == &player ||
        building >= target->island->buildings.size() || !canBeHit(target->island->buildings[building]))
        return failure(5);

    int32_t& level = target->island->buildings[building];
    bool hit = target->shields == 0;
    if (hit) level = afterHit(level);
    else --target->shields;
    Item coins(ItemType::Coin, realm.islandOf(player).buildings[0]->prices[0] * (hit ? 3 : 1));
    std::int64_t bet = std::exchange(player.attackBet, 0);
    realm.give(player, coins, bet);
    Json reply{{"targetId", target->_id},        {"islandId", target->island->id},
               {"buildingType", building},       {"buildingLevel", level},
               {"attackResult", hit ? 1 : 0},    {"bet", bet},
               {"attackReward", coins.ToJson()}, {"attackRewardExtra", Item(ItemType::Coin, 0).ToJson()}};
    eventsAtAttack(request, {bet, hit, coins.itemCount}, reply);
    return reply;
}

// Three holes share what the target had to lose.
Json raid(Request& request) {
    auto& [player, body, realm] = request;
    if (player.raidBet == 0) return failure(5);
    nextRaidTarget(player, realm);
    std::int64_t bet = std::exchange(player.raidBet, 0);
    std::int64_t left = player.raidCoins;
    Json rewards = Json::array(), extra = Json::array();
    for (int hole = 3; hole > 0; --hole) {
        std::int64_t found = hole == 1 ? left : left * (20 + realm.roll(40)) / 100;
        left -= found;
        rewards.push_back(Item(ItemType::Coin, found).ToJson());
        extra.push_back(Item(ItemType::Coin, 0).ToJson());
    }
    realm.give(player, Item(ItemType::Coin, player.raidCoins), bet);
    const RaidOutcome outcome{bet, true, player.raidCoins};
    player.raidTarget = nullptr;
    Json reply{{"raidRewards", std::move(rewards)},
               {"raidRewardsExtra", std::move(extra)},
               {"nextRaidTarget", nextRaidTarget(player, realm)},
               {"bet", bet},
               {"stars", player.stars}};
    eventsAtRaid(request, outcome, reply);
    return reply;
}

Json randomAttackTargetInfo(Request& request) {
    return {{"targetInfo", targetInfo(request.realm.anotherPlayer(request.player))}};
}

Json queryTargetInfo(Request& request) {
    const Player* target = request.realm.find(request.text("targetId"));
    return target ? Json{{"targetInfo", targetInfo(*target)}} : failure(1);
}

Json visitPlayerIsland(Request& request) {
    const Player* target = request.realm.find(request.text("uid"));
    return target ? Json{{"visitTarget", targetInfo(*target)}} : failure(1);
}

const Route targetRoutes[] = {
    {"logic.islandHandler.attack", "S2CAttack", attack},
    {"logic.islandHandler.raid", "S2CRaid", raid},
    {"logic.islandHandler.randomAttackTargetInfo", "S2CRandomAttackTargetInfo", randomAttackTargetInfo},
    {"logic.logicHandler.queryTargetInfo", "S2CQueryTargetInfo", queryTargetInfo},
    {"logic.rankHandler.visitPlayerIsland", "S2CVisitPlayerIsland", visitPlayerIsland},
};

}  // namespace
