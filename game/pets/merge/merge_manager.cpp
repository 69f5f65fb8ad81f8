#include "game/pets/merge/merge_manager.h"

#include "game/core/not_built.h"

void MergeManager::handleInGameObtain() { notBuilt(Feature::Merge); }

bool MergeManager::hasNewTip() const {
    notBuilt(Feature::Merge);
    return false;
}

void MergeManager::resetMergeData(const List<Shared<EquipInfo>>&) { notBuilt(Feature::Merge); }

std::string MergeManager::getWeaponIconName(int id) {
    constexpr int shovelsFrom = 100;
    return id < shovelsFrom ? "icon_gun_" + std::to_string(id)
                            : "icon_shovel_" + std::to_string(id - shovelsFrom);
}
