/*
 * Carries out attacks and raids on other players' islands and answers the client's questions about
 * possible targets. A bet other than zero in the player's record is the leave to attack or raid;
 * attack and raid each set theirs to zero, so one bet pays once. The raid target and its treasure
 * stay in the record between requests: nextRaidTarget chooses them, and raid uses them up and has
 * the next ones chosen. Both actions pay coins first, then let a pet add its share, and tell the
 * event hooks last.
 */
#include "server/routes/targets.h"

#include <array>
#include <span>

#include "server/route.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/pets/equipment.h"
#include "server/routes/pets/pet_skill.h"
#include "server/routes/social/island_news.h"

Json targetInfo(const Player& player, std::int64_t raidCoins) {
    return {{"target", KPlayer::getPlayerFromProfile(player)->ToJson()},
            {"island", player.island->ToJson()},
            {"raidCoins", raidCoins},
            {"coins", player.coins},
            {"attackEquipId", player.attackWeapon},
            {"raidEquipId", player.raidWeapon},
            {"pets", hatchedPets(player)}};
}

// Gives the same target and treasure until raid clears the id, so asking again doesn't roll anew.
// A stored id that the realm no longer finds is replaced too, along with the treasure. With a unit
// price of 1,000 and a roll of 4, the treasure is 12,000.
Json nextRaidTarget(Player& player, Realm& realm) {
    const Player* target = realm.find(player.raidTarget);
    if (!target) {
        target = &realm.anotherPlayer(player);
        player.raidTarget = target->_id;
        // As many as three holes can hold, in units that grow with the prices of the island.
        player.raidCoins = realm.unitPrice(player) * (8 + realm.roll(12));
    }
    return targetInfo(*target, player.raidCoins);
}

namespace {

// What the player's cannon or shovel adds to so many coins.
std::int64_t extraOf(std::int64_t coins, int32_t equipId, const Realm& realm) {
    // Multiplies before it divides, or a percent below 100 would come to zero: 3,000 coins at 20
    // give 600. Fractions of a coin are dropped.
    return coins * as<int32_t>(member(equipRow(realm, equipId), "property")) / 100;
}

Json coinItem(std::int64_t coins) { return Item(ItemType::Coin, coins).ToJson(); }

// A fed pet adds its share of so many coins, for each unit of the bet.
void letPetHelp(Request& request, int32_t petId, std::int64_t coins, std::int64_t bet, Json& reply) {
    auto& [player, body, realm] = request;
    const int32_t percent = skillPercent(player, realm, petId);
    if (percent == 0) return;
    // The share is for one unit of the bet, and that is also what the reply shows; the bet goes to
    // give separately.
    const Item share(ItemType::Coin, coins * percent / 100);
    realm.give(player, share, bet);
    reply[petId == PetId::Shark ? "petAttackReward" : "petRaidReward"] = share.ToJson();
    reply["petSkillRet"] = writeValue(usePetSkill(player, realm, petId));
}

Json attack(Request& request) {
    auto& [player, body, realm] = request;
    Player* target = realm.find(request.text("targetId"));
    auto building = static_cast<std::size_t>(request.number("buildingType"));
    // All refusals come before the first change, so a refused attack keeps its bet. canBeHit turns
    // down levels 0 and 10, and 11, which has nothing left to lose.
    if (player.attackBet == 0 || !target || target == &player ||
        building >= target->island->buildings.size() || !canBeHit(target->island->buildings[building]))
        return failure(5);

    int32_t& level = target->island->buildings[building];
    // The defenses count in this order: protection, then a shield, then the turtle, which isn't
    // asked while a shield stands. Both flags are fixed here because the shield count changes
    // below.
    const bool reaches = !isProtected(*target, realm.now()), shielded = target->shields > 0;
    const auto defense = reaches && !shielded ? turtleDefense(*target, realm) : nullptr;
    const bool hit = reaches && !shielded && !defense;
    // A building at level 3 goes to 13 at the first hit, then to 12 and 11, where canBeHit ends
    // it.
    if (hit) level = afterHit(level);
    else if (reaches && shielded) --target->shields;
    // A protected target loses no shield and gets no news, while the attacker is still paid as for
    // a miss.
    if (reaches) {
        IslandMessage news;
        news.attackResult = hit;
        news.petSkillRet = defense;
        news.buildingType = static_cast<int32_t>(building);
        news.buildingLevel = level;
        tellIslandNews(*target, realm, player, news);
    }
    // Revenge is taken by the attempt: the enemy leaves the list even if the attack was stopped.
    if (request.number("revenge") == 1) std::erase(player.state<Enemies>().ids, target->_id);

    // The bet is spent on a miss as well. The old value is kept for the payment, the pet and the
    // events.
    const std::int64_t bet = std::exchange(player.attackBet, 0);
    // With a unit price of 1,000 a hit is worth 3,000 and a miss 1,000, before the weapon's extra
    // and the bet.
    const std::int64_t coins = realm.unitPrice(player) * (hit ? 3 : 1);
    const std::int64_t extra = extraOf(coins, player.attackWeapon, realm);
    realm.give(player, Item(ItemType::Coin, coins + extra), bet);
    Json reply{{"targetId", target->_id},         {"islandId", target->island->id},
               {"buildingType", building},        {"buildingLevel", level},
               {"attackResult", hit ? 1 : 0},     {"bet", bet},
               {"attackReward", coinItem(coins)}, {"attackRewardExtra", coinItem(extra)}};
    if (defense) reply["shieldByPet"] = 1;
    letPetHelp(request, PetId::Shark, coins, bet, reply);
    eventsAtAttack(request, {bet, hit, coins}, reply);
    return reply;
}

// The treasure lies in three of four holes. The player gets the first three; the last is a pet's.
std::array<std::int64_t, 4> buryTreasure(const Player& player, Realm& realm) {
    constexpr int tutorialSpins = 18;  // within them the empty hole is always the last
    std::array<std::int64_t, 4> holes{};
    std::int64_t left = player.raidCoins;
    // Of 12,000 coins a roll of 10 puts 30 percent, 3,600, in the first hole. A roll of 30 then
    // puts half of the other 8,400 in the second, 4,200. The third takes the rest, so rounding
    // loses nothing and the holes add up to the treasure.
    for (int hole = 0; hole < 2; ++hole)  // in hundreds, so that a shovel's percent of each comes out even
        left -= holes[hole] = left * (20 + realm.roll(40)) / 10'000 * 100;
    holes[2] = left;
    // Swaps the empty last hole with one of the four. If it is swapped with itself, the player's
    // three holes hold the whole treasure.
    if (player.spinCount > tutorialSpins) std::swap(holes[3], holes[realm.roll(4)]);
    return holes;
}

// Once there are cards, every third hole without coins holds a chest of them, unless the setting says "none".
Json fillEmptyHole(Player& player, Realm& realm) {
    // The roll is the last condition, so it is made only where a chest is possible. The chest is
    // given right here, and the reply just shows it.
    const int32_t firstIsland =
        as<int32_t>(member(member(realm.config("generalConfig"), "cardCollect"), "openIslandId"));
    if (player.island->id < firstIsland || realm.setting("raidChests") == "none" || realm.roll(3) != 0)
        return coinItem(0);
    return realm.give(player, Item(ItemType::WoodenChest, 1))->ToJson();
}

Json raid(Request& request) {
    auto& [player, body, realm] = request;
    if (player.raidBet == 0) return failure(5);
    // Called for its effect on the record: it makes sure that there is a target and a treasure
    // before the holes are filled.
    nextRaidTarget(player, realm);
    const std::int64_t bet = std::exchange(player.raidBet, 0);
    const auto holes = buryTreasure(player, realm);
    const int32_t stars = player.stars;  // the game adds those of a chest's cards when it opens that

    Json rewards = Json::array(), extras = Json::array();
    for (const std::int64_t coins : std::span(holes).first(3)) {
        const std::int64_t extra = extraOf(coins, player.raidWeapon, realm);
        realm.give(player, Item(ItemType::Coin, coins + extra), bet);
        rewards.push_back(coins > 0 ? coinItem(coins) : fillEmptyHole(player, realm));
        extras.push_back(coinItem(extra));
    }
    // Worked out now, because raidCoins will belong to the next target as soon as the reply is
    // built. The same goes for the treasure below.
    const RaidOutcome outcome{bet, holes.back() == 0, player.raidCoins - holes.back()};
    const std::int64_t treasure = player.raidCoins;
    // Without an id, nextRaidTarget has to choose another player and roll a new treasure.
    player.raidTarget = nullptr;
    Json reply{{"raidRewards", std::move(rewards)},
               {"raidRewardsExtra", std::move(extras)},
               {"nextRaidTarget", nextRaidTarget(player, realm)},
               {"bet", bet}};
    const int32_t starsWithCards = player.stars;
    letPetHelp(request, PetId::Parrot, treasure, bet, reply);
    // Leaves out the stars that came with chests and keeps those from the pet's help: 40 before
    // the raid, 43 after the chests and 44 after the pet make 41.
    reply["stars"] = stars + player.stars - starsWithCards;
    eventsAtRaid(request, outcome, reply);
    return reply;
}

Json randomAttackTargetInfo(Request& request) {
    const auto excluded = as<List<Str>>(member(request.body, "excludeIds"));
    return {{"targetInfo", targetInfo(request.realm.anotherPlayer(request.player, excluded))}};
}

Json queryTargetInfo(Request& request) {
    Player* target = request.realm.find(request.text("targetId"));
    if (!target) return failure(1);
    // Done before the answer is put together, so the client sees the robot's island as rebuilt.
    if (target->robot) request.realm.rebuild(*target);
    return {{"targetInfo", targetInfo(*target)}};
}

Json getEnemies(Request& request) {
    Json enemies = Json::array();
    // Ids that the realm no longer finds are passed over, but stay in the list.
    for (const Str& id : request.player.state<Enemies>().ids)
        if (const Player* enemy = request.realm.find(id))
            enemies.push_back(KPlayer::getPlayerFromProfile(*enemy)->ToJson());
    return {{"enemies", std::move(enemies)}};
}

// A newcomer has somebody to take revenge on: the three computer players who are nearest to their island.
const ForNewPlayer firstEnemies{[](Player& player, Realm& realm) {
    // Sorted by distance, with room for equal ones: for a player on island 1, robots on islands 1,
    // 2, 2 and 5 have distances 0, 1, 1 and 4, and the first three are taken. With fewer robots
    // the list is shorter.
    std::multimap<int, Str> byDistance;
    for (const auto& [id, other] : realm.players())
        if (other.robot) byDistance.emplace(std::abs(other.island->id - player.island->id), other._id);
    List<Str>& enemies = player.state<Enemies>().ids;
    for (const auto& [distance, id] : byDistance)
        if (enemies.size() < 3) enemies.push_back(id);
}};

Json visitPlayerIsland(Request& request) {
    const Player* target = request.realm.find(request.text("uid"));
    return target ? Json{{"visitTarget", targetInfo(*target)}} : failure(1);
}

const Route targetRoutes[] = {
    // Who had no answer may aim at another building: the shot has been fired.
    {"logic.islandHandler.attack", "S2CAttack", attack, Same{{"seq"}, Same::AsLast}},
    {"logic.islandHandler.raid", "S2CRaid", raid},
    {"logic.islandHandler.randomAttackTargetInfo", "S2CRandomAttackTargetInfo", randomAttackTargetInfo},
    {"logic.logicHandler.queryTargetInfo", "S2CQueryTargetInfo", queryTargetInfo},
    {"logic.logicHandler.getEnemies", "S2CGetEnemies", getEnemies},
    {"logic.rankHandler.visitPlayerIsland", "S2CVisitPlayerIsland", visitPlayerIsland},
};

}  // namespace
