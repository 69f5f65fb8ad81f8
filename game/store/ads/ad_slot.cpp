/*
 * Holds the server's setup of one ad and counts the player's views of it. The setup and the stored
 * count are read once, in the constructor; after that each change of the count is written through
 * to local storage. Nothing here resets the count at a new day: the owner has to call
 * `clearWatchCount`.
 */
#include "game/store/ads/ad_slot.h"

#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"

AdSlot::AdSlot(const Json& config) {
    List<std::int32_t> range;
    Keys key(config);
    key("id", _slotId)("placementId", _placementId)("desc", _desc)("limitPerDay", _limitPerDay);
    key("countBonus", _countBonus)("equipCDTime", _equipCDTime)("spinWheelRewards", _spinWheelRewards);
    key("islandRange", range);
    // Without a full pair the slot keeps its default range, islands 1 to 9999.
    if (range.size() >= 2) _islandStart = range[0], _islandEnd = range[1];
    if (_desc == "free_card_chest") _limitPerDay = 99;  // each chest has a day of its own
    // Has to follow the reading of the id, which the key begins with: slot 3 uses "3_watchCount".
    watchCount = LocalStorage::GetInt(storageKey("watchCount"));
}

Items AdSlot::getBonus(bool isCache) const {
    const int count = isCache ? std::max(watchCount, 0) : watchCount + 1;
    Items items;
    // With bands 1 to 3 and 4 to -1 and three views made, the cached bonus is the first band's and
    // the next view's is the second's. An end of -1 matches whatever the start, so such a band
    // belongs last. When no band matches, the last one's items stand.
    for (const auto& bonus : _countBonus) {
        items = bonus->items;
        if (bonus->countEnd == -1 || (bonus->countStart <= count && count <= bonus->countEnd)) break;
    }
    // Callers read the items without a check for null.
    std::erase(items, nullptr);
    return items;
}

bool AdSlot::reachIsland() const {
    const int island = KProfileManager::Instance().IslandId();
    return _islandStart <= island && island <= _islandEnd;
}

bool AdSlot::adPopToday() const {
    return LocalStorage::GetInt(storageKey("popDay")) == TimeUtil::getDayByTs(ServerClock::now());
}

void AdSlot::savePopDay() const {
    LocalStorage::SetInt(storageKey("popDay"), TimeUtil::getDayByTs(ServerClock::now()));
}

void AdSlot::debugClearAdWatchCount() {
    clearWatchCount();
    LocalStorage::SetInt(storageKey("popDay"), 0);
}

void AdSlot::saveToStorage(int count) {
    watchCount = count;
    LocalStorage::SetInt(storageKey("watchCount"), count);
}

std::string AdSlot::storageKey(std::string_view name) const { return fmt::format("{}_{}", _slotId, name); }
