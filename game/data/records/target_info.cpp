/*
 * Converts pet levels between a fixed array and a list of pet records with ids. Levels {4, 0, 2}
 * go out as pets 1 and 3.
 */
#include "game/data/records/target_info.h"

#include "game/data/records/pet.h"

void TargetInfo::keys(Keys& key) {
    key("target", target)("island", island)("raidCoins", raidCoins)("coins", coins);
    key("attackEquipId", attackEquipId)("raidEquipId", raidEquipId);

    List<Shared<PetInfo>> pets;
    for (int32_t id = 1; !key.reading() && id <= std::ssize(petList); ++id) {
        if (petList[id - 1] == 0) continue;
        pets.push_back(std::make_shared<PetInfo>());
        pets.back()->id = id;
        pets.back()->level = petList[id - 1];
    }
    key("pets", pets, When::ReadOnly);
    for (const auto& pet : pets) {
        // Ids outside 1 to 3 have no slot and are dropped.
        if (pet->id >= 1 && pet->id <= 3) petList[pet->id - 1] = pet->level;
    }
}
