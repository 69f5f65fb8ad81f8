#pragma once

#include <functional>
#include <string_view>

#include "game/core/singleton.h"
#include "game/data/records/item.h"

// Gives the player what is in their equipment chests, and shows the chests one after the other.
class EquipChestManager : public Singleton<EquipChestManager> {
public:
    void OnGetEquipChest(const Shared<Item>& chest, Vec3 position, std::string_view origin,
                         std::function<void()> finish);
    bool IsProcessingGetEquip() const;  // a chest is being shown, or waits for that
};
