// Pets: eggs, food, levels and skills.
#include "game/core/saturate.h"
#include "game/data/tables/pet_tables.h"
#include "game/net/net_error_code.h"
#include "server/route.h"
#include "server/routes/events/battle_pass/pass_quests.h"
#include "server/routes/events/event_hooks.h"
#include "server/routes/pets/pet_skill.h"
#include "server/routes/store/ads.h"

namespace {

using PetError = NetErrorCode::Common;
constexpr int32_t inItsEgg = 0, hatched = 1;

Shared<TablePetFun> petRules(const Realm& realm) {
    const auto rules = TablePetFun::Parse(realm.config("pet_func"));
    // Rules that cannot be read become empty ones, so callers use the result without a null check.
    return rules ? rules : std::make_shared<TablePetFun>();
}

// Null for an unknown pet or level. That no row follows the present level is also how the highest
// level is recognised.
Shared<ServerTablePetData> levelRow(const Realm& realm, int32_t petId, int32_t level) {
    for (const Json& row : member(realm.table("pet_levels"), std::to_string(petId)))
        if (as<int32_t>(member(row, "level")) == level) return ServerTablePetData::Parse(petId, row);
    return nullptr;
}

// An egg and a hatched pet share one entry and differ in status, so a caller that names no status
// does not get eggs.
Shared<PetInfo> petOf(const Player& player, int32_t petId, int32_t status = hatched) {
    const auto pet = player.pets.find(petId);
    return pet != player.pets.end() && pet->second->status == status ? pet->second : nullptr;
}

// Says how much of it the pet has taken: nothing at the highest level.
int32_t learn(Player& player, PetInfo& pet, int32_t exp, const Realm& realm) {
    if (!levelRow(realm, pet.id, pet.level + 1)) return 0;
    pet.curExp += exp;
    // A row's exp is what it takes to leave that level, and one meal may lift several. If levels 1
    // and 2 need 100 and 150, a pet of level 1 with 80 that learns 200 has 280, then 180 at level
    // 2, then 30 at level 3. The stars are those of the level reached.
    while (const auto next = levelRow(realm, pet.id, pet.level + 1)) {
        const auto row = levelRow(realm, pet.id, pet.level);
        if (!row || pet.curExp < row->exp) break;
        pet.curExp -= row->exp;
        pet.level = next->level;
        player.stars += next->stars;
    }
    // The whole amount counts as taken, even if the pet reached its highest level on the way; the
    // rest stays in curExp.
    return exp;
}

// False when the player has no such meal.
bool takeFood(Player& player, ItemType food, Realm& realm) {
    constexpr int64_t grace = 2000;  // the game counts whole seconds, on a clock of its own
    if (food == ItemType::PetFoodFreeAd) return countAdView(player, realm, AdSlotId::PetFood);
    // An empty supply, a free meal that is not due and any other food all end at false with
    // nothing changed. The next free meal is counted from now, not from when this one was due.
    if (food == ItemType::PetFoodComm && player.petFoodComm > 0) --player.petFoodComm;
    else if (food == ItemType::PetFoodFree && player.freeFeedCD <= realm.now() + grace)
        player.freeFeedCD = realm.now() + petRules(realm)->cdTimeFreeFood * 1000LL;
    else return false;
    return true;
}

Json feedPet(Request& request) {
    auto& [player, body, realm] = request;
    const auto pet = petOf(player, as<int32_t>(member(body, "petId")));
    // Null if there is no such pet, if it is still in its egg, or if its level has no row; all
    // three are refused before any food is taken.
    const auto row = pet ? levelRow(realm, pet->id, pet->level) : nullptr;
    if (!row) return failure(PetError::INVALID_PROTO_ARGUMENTS);

    const auto food = as<ItemType>(member(body, "foodType"));
    if (food == ItemType::PetExp) {
        if (player.petExp < 1) return failure(PetError::ITEM_NOT_EXIST);
        // Takes no more than the next level needs: with 70 of 100 and a store of 50, 30 go and 20
        // stay. At the highest level learn returns 0, so the store is left alone.
        player.petExp -= learn(player, *pet, std::clamp(row->exp - pet->curExp, 0, player.petExp), realm);
    } else {
        if (!takeFood(player, food, realm)) return failure(PetError::ITEM_NOT_EXIST);
        // A meal for an ad has the time and the experience of a free one.
        const bool isCommon = food == ItemType::PetFoodComm;
        const auto rules = petRules(realm);
        // Time left is added to, time run out is not: a pet with 10 minutes left that gets 60 is
        // active for 70, an expired one for 60 from now.
        pet->activeExpireTime =
            std::max(pet->activeExpireTime, realm.now()) +
            (isCommon ? rules->activatedTimeCommFood : rules->activatedTimeFreeFood) * 1000LL;
        learn(player, *pet, isCommon ? row->expCommFood : row->expFreeFood, realm);
        // Only meals count for the quest; stored experience does not make the pet active.
        countForPass(player, realm, BattlePassQuestType::ACTIVATION_PET_SKILL);
    }
    Json reply{{"petInfo", pet->ToJson()},
               {"stars", player.stars},
               {"petExp", player.petExp},
               {"petFoodComm", player.petFoodComm},
               {"freeFeedCD", player.freeFeedCD}};
    tellChangedEvents(request, reply);
    return reply;
}

Json hatchPet(Request& request) {
    auto& [player, body, realm] = request;
    // Asks for an egg, so hatching the same pet again is refused and brings no second gift.
    const auto pet = petOf(player, as<int32_t>(member(body, "petId")), inItsEgg);
    if (!pet) return failure(PetError::ITEM_NOT_EXIST);

    pet->status = hatched;
    // The first pet goes into battle by itself; later ones leave the player's choice as it is.
    if (player.petInBattle == 0) player.petInBattle = pet->id;
    realm.give(player, Item(ItemType::PetFoodComm, 3));  // enough for the tutorial to reach a new level
    realm.give(player, Item(ItemType::PetExp, 100));
    return {
        {"petInBattle", player.petInBattle}, {"petFoodComm", player.petFoodComm}, {"petExp", player.petExp}};
}

Json setPetInBattle(Request& request) {
    const auto pet = petOf(request.player, as<int32_t>(member(request.body, "petId")));
    if (!pet) return failure(PetError::ITEM_NOT_EXIST);
    return {{"petId", request.player.petInBattle = pet->id}};
}

const Route petRoutes[] = {
    {"logic.logicHandler.feedPet", "S2CFeedPet", feedPet},
    {"logic.logicHandler.hatchPet", "S2CHatchPet", hatchPet, Same{{"petId"}, Same::WhenRefused}},
    {"logic.logicHandler.setPetInBattle", "S2CSetPetInBattle", setPetInBattle},
};

// The game would put a second egg in the place of the pet: a meal comes instead.
void giveEgg(Player& player, Item& item, Realm& realm) {
    if (player.pets.contains(item.itemId)) {
        // Overwrites the caller's item, so that the answer shows the meal that was credited and
        // not the egg.
        item = *realm.give(player, Item(ItemType::PetFoodComm, 1));
        return;
    }
    // The egg takes the pet's place in the map from now on, which keeps eggsOfIsland from offering
    // it again. hatchPet changes only the status, so the level has to be set here.
    const auto& egg = player.pets[item.itemId] = std::make_shared<PetInfo>();
    egg->id = item.itemId;
    egg->level = 1;
}

// One giver for each supply, with the field chosen at compile time. The sum saturates instead of
// overflowing.
template <int32_t KProfile::*supply>
void giveSupply(Player& player, Item& item, Realm&) {
    player.*supply = saturatedSum(player.*supply, static_cast<int32_t>(item.itemCount));
}

const ItemGiver petGivers[] = {{ItemType::Pet, giveEgg},
                               {ItemType::PetExp, giveSupply<&KProfile::petExp>},
                               {ItemType::PetFoodComm, giveSupply<&KProfile::petFoodComm>}};

const LoginShare petLevelsAtLogin{
    [](Request& request, Json& reply) { reply["petLevelConfigMap"] = request.realm.table("pet_levels"); }};

const ForNewPlayer eggsOfSkippedIslands{
    [](Player& player, Realm& realm) { realm.give(player, eggsOfIsland(player, realm)); }};

// "pet clear", "pet add ID", "pet delete ID", "pet food COUNT", "pet exp COUNT", "pet cd SECONDS"
Json changePets(Request& request) {
    auto& [player, body, realm] = request;
    const std::string what = request.text("param1");
    // Negative numbers become 0, so no supply can be set below nothing.
    const int32_t number = std::max(as<int32_t>(member(body, "param2")), 0);
    if (what == "clear") {
        player.pets.clear();
        player.petFoodComm = player.petExp = 0;
        player.freeFeedCD = 0;
    } else if (what == "add" && levelRow(realm, number, 1))
        realm.give(player, Item(ItemType::Pet, 1, number));
    else if (what == "delete") player.pets.erase(number);
    else if (what == "food") player.petFoodComm = number;
    else if (what == "exp") player.petExp = number;
    else if (what == "cd") player.freeFeedCD = realm.now() + number * 1000LL;
    else return failure(PetError::INVALID_PROTO_ARGUMENTS);

    // After "clear" or "delete" the pet in battle may be gone. 0 stands for none, and lets
    // hatchPet send the next one into battle.
    if (!player.pets.contains(player.petInBattle)) player.petInBattle = 0;
    return Json::object();
}

const TesterCommand petCommand{"pet", changePets};

}  // namespace

int32_t skillPercent(const Player& player, const Realm& realm, int32_t petId) {
    const auto pet = player.petInBattle == petId ? petOf(player, petId) : nullptr;
    // The skill rests once the time from the last meals has run out; the level and its experience
    // stay.
    const auto row =
        pet && pet->activeExpireTime > realm.now() ? levelRow(realm, petId, pet->level) : nullptr;
    return row ? row->skillValue : 0;
}

Shared<PetSkillRet> turtleDefense(Player& target, Realm& realm) {
    const int32_t chance = skillPercent(target, realm, PetId::Turtle);
    // The roll is one of 0 to 99, so a chance of 30 blocks on 0 to 29. With a chance of 0 nothing
    // is rolled.
    return chance > 0 && realm.roll(100) < chance ? usePetSkill(target, realm, PetId::Turtle) : nullptr;
}

Shared<PetSkillRet> usePetSkill(Player& player, const Realm& realm, int32_t petId) {
    // Asks only whether the pet is hatched. Whether it is in battle and fed is for the caller to
    // check first, as turtleDefense does through skillPercent.
    const auto pet = petOf(player, petId);
    const auto row = pet ? levelRow(realm, petId, pet->level) : nullptr;
    if (!row) return nullptr;

    // learn books the stars of new levels straight to the player, so the result gets them as the
    // difference. Level and experience are likewise noted before learn changes them.
    const int32_t starsBefore = player.stars;
    auto result = std::make_shared<PetSkillRet>();
    result->skillUsed = 1;
    result->levelSrc = pet->level;
    result->srcExp = pet->curExp;
    result->skillExp = learn(player, *pet, row->skillExp, realm);
    result->levelDest = pet->level;
    result->starsAdd = player.stars - starsBefore;
    return result;
}

Json hatchedPets(const Player& player) {
    Json pets = Json::array();
    for (const auto& [id, pet] : player.pets)
        if (pet->status == hatched) pets.push_back({{"id", id}, {"level", pet->level}});
    return pets;
}

Items eggsOfIsland(const Player& player, const Realm& realm) {
    Items eggs;
    const auto rules = petRules(realm);
    // Takes in earlier islands as well: a pet unlocked at island 3 still comes at island 5 if the
    // player lacks it, which is how a player who starts further on gets the eggs skipped. Eggs not
    // yet hatched count as owned.
    for (const auto& [id, unlock] : rules->petUnlockDic)
        if (unlock->unlockType == "island" && unlock->unlockParam <= player.island->id &&
            !player.pets.contains(id))
            eggs.push_back(std::make_shared<Item>(ItemType::Pet, 1, id));
    return eggs;
}
