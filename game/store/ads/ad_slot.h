#pragma once

#include <string>

#include "game/data/records/item.h"

// One kind of ad as the server has set it up, and how often the player has watched it today.
class AdSlot {
public:
    explicit AdSlot(const Json& config);

    int getConfigId() const { return _slotId; }
    const std::string& getSlotName() const { return _desc; }
    const std::string& getPlacementId() const { return _placementId; }
    int getCDTime() const { return _equipCDTime; }
    const List<std::int32_t>& getSpinWheelRewards() const { return _spinWheelRewards; }  // the highest first
    Items getBonus(bool isCache) const;  // of the view just made, else of the next

    bool reachIsland() const;
    int getWatchCount() const { return watchCount; }
    int getLimitCount() const { return _limitPerDay; }
    bool isReachLimit() const { return watchCount >= _limitPerDay; }
    void addWatchCount() { saveToStorage(watchCount + 1); }
    void clearWatchCount() { saveToStorage(0); }

    // For an offer that is made once a day
    bool adPopToday() const;
    void savePopDay() const;

    void debugClearAdWatchCount();

private:
    struct AdBonus : Record<AdBonus, Missing::Blank> {
        std::int32_t countStart = 0, countEnd = 0;
        Items items;

        void keys(Keys& key) { key("countStart", countStart)("countEnd", countEnd)("items", items); }
    };

    void saveToStorage(int count);
    std::string storageKey(std::string_view name) const;

    std::int32_t _slotId = 0;
    Str _placementId, _desc;
    std::int32_t _limitPerDay = 0;
    List<Shared<AdBonus>> _countBonus;
    std::int32_t _equipCDTime = 0;
    List<std::int32_t> _spinWheelRewards;
    std::int32_t _islandStart = 1, _islandEnd = 9999;
    int watchCount = 0;
};
