#include "game/pets/merge/equip_chest_manager.h"

#include "game/core/not_built.h"
#include "game/data/profile_manager.h"

void EquipChestManager::OnGetEquipChest(const Shared<Item>& chest, Vec3, std::string_view,
                                        std::function<void()> finish) {
    if (!chest) return;
    notBuilt(Feature::Merge);
    for (const auto& piece : chest->items)
        if (piece && piece->itemType == ItemType::Equip)
            KProfileManager::Instance().AddEquip(piece->itemId, static_cast<int32_t>(piece->itemCount));
    if (finish) finish();
}

bool EquipChestManager::IsProcessingGetEquip() const {
    notBuilt(Feature::Merge);
    return false;
}
