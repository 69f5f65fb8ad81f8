#pragma once

#include <deque>

#include "engine/base/signal.h"
#include "game/core/singleton.h"
#include "game/data/records/item.h"

// Gives the player what is in their equipment chests at once, and shows the chests one after the other.
class EquipChestManager : public Singleton<EquipChestManager> {
public:
    // `position` is where the camera sees it come from; `finish` runs when this chest has been shown.
    void OnGetEquipChest(const Shared<Item>& chest, Vec3 position, std::string_view origin,
                         std::function<void()> finish);
    bool IsProcessingGetEquip() const { return !_getEquipQueue.empty(); }

    Signal<> OnProcessGetEquipEndEvent;  // the last of them has been shown

private:
    struct GetEquipParams {
        Shared<Item> ChestData;
        Vec3 FromPos;
        std::function<void()> OnFinish;
    };

    void ProcessEquipQueue();
    void onChestShown();

    std::deque<GetEquipParams> _getEquipQueue;  // its head is on the screen
};
