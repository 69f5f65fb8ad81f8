/*
 * Fills the tip for one weapon from its config row and the row of the next level, with texts
 * chosen by whether it is a shovel. Where there is no next row, the last line says that the level
 * is the highest.
 */
#include "game/pets/merge/views/merge_explanations.h"

#include <fmt/format.h>

#include "game/pets/merge/merge_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(MergeInfoController);
REGISTER_COMPONENT(MergeTipController);

void MergeTipController::Open(int weaponId, Vec3 below) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt({0, below.y - 0.28f, 0});
    arrow->setWorldPosition({below.x, arrow->worldPosition().y, 0});

    const auto line = [&](int number) {
        return LocaleManager::L(
            fmt::format("equip_{}_info{}", MergeManager::isShovel(weaponId) ? 's' : 'c', number));
    };
    const auto row = MergeManager::getEquipConfigById(weaponId),
               next = MergeManager::getNextEquipConfigById(weaponId);
    mergeLabel->setText(line(1));
    skillLabel->setText(
        LocaleManager::FillIn(line(2), {std::to_string(row.lv), LocaleManager::Percent(row.property)}));
    upgradeLabel->setText(line(3));
    nextLevelLabel->setText(next.id == 0
                                ? LocaleManager::L(EnumTextKey::equip_info_highest)
                                : LocaleManager::FillIn(line(4), {LocaleManager::Percent(next.property),
                                                                  std::to_string(next.starsAdd)}));

    // Marks run up to the weapon itself and end at the last slot: shovel 103 shows 101 to 103,
    // while level 12 with ten slots shows levels 3 to 12.
    const int reached = std::min<int>(MergeManager::levelOf(weaponId), weaponMarkList.size());
    for (int i = 0; i < reached; ++i)
        weaponMarkList[i].setSprite(MergeManager::getWeaponIconName(weaponId - reached + 1 + i));
}
