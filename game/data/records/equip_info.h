#pragma once

#include "game/data/records/record.h"

// A piece of equipment in the bag or on the merge board.
struct EquipInfo : Record<EquipInfo> {
    int64_t guid = 0;
    int32_t itemId = 0;
    int32_t itemCount = 0;
    int64_t upgradeTime = 0;  // when its upgrade is done; -1 for a piece the server hasn't seen

    EquipInfo() = default;
    EquipInfo(int64_t guid, int32_t itemId, int32_t itemCount, int64_t upgradeTime)
        : guid(guid), itemId(itemId), itemCount(itemCount), upgradeTime(upgradeTime) {}
    EquipInfo(int32_t itemId, int32_t itemCount) : EquipInfo(itemId, itemId, itemCount, -1) {}

    void keys(Keys& key) {
        key("guid", guid)("itemId", itemId)("itemCount", itemCount)("upgradeTime", upgradeTime);
    }
    void copyFrom(const EquipInfo& other) { *this = other; }
};
