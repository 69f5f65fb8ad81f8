#include "game/data/records/target_info.h"

#include "game/data/records/pet.h"

void TargetInfo::keys(Keys& key) {
    key("target", target)("island", island)("raidCoins", raidCoins)("coins", coins);
    key("attackEquipId", attackEquipId)("raidEquipId", raidEquipId);

    List<Shared<PetInfo>> pets;
    key("pets", pets, When::ReadOnly);
    for (const auto& pet : pets) {
        if (pet->id >= 1 && pet->id <= 3) petList[pet->id - 1] = pet->level;
    }
}
