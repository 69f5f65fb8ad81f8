#pragma once

#include "game/core/singleton.h"
#include "game/data/records/equip_info.h"

// The board on which equal pieces of equipment become better ones.
class MergeManager : public Singleton<MergeManager> {
public:
    // Pieces won in play, which come onto the board when it is next seen
    void addInGameObtain(Shared<EquipInfo> equipInfo) { obtainInGameList.push_back(std::move(equipInfo)); }
    void handleInGameObtain();  // puts them there now
    bool hasNewTip() const;     // a new piece waits, or an upgrade is ready

    void resetMergeData(const List<Shared<EquipInfo>>& bagData);  // as a new island brings it

    // Sprites of the equipment's atlas
    static std::string getWeaponIconName(int id);
    static std::string getWeaponBigIconName(int id) { return getWeaponIconName(id) + "_big"; }

private:
    List<Shared<EquipInfo>> obtainInGameList;
};
