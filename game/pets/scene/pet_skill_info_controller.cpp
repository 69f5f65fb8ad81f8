/*
 * Places a tip over a button and fills it with what a pet's skill does now and at its next level.
 * The numbers come from the table rows of the two levels. If the pet's texts or its present row
 * are missing, the tip still opens, but its labels stay as they are.
 */
#include "game/pets/scene/pet_skill_info_controller.h"

#include "game/core/saturate.h"
#include "game/data/table_manager.h"
#include "game/pets/pet_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(PetSkillInfoController);

void PetSkillInfoController::Open(int petId, Vec3 above) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    // The tip keeps to the middle of the screen; only its arrow moves sideways to the button.
    standAt({0, above.y + 0.28f, 0});
    arrow->setWorldPosition({above.x, arrow->worldPosition().y, 0});

    const int level = PetManager::Instance().getPetInfo(petId)->level;
    const auto texts = TableManager::getPetDesCfg(petId);
    const auto row = TableManager::getPetData(petId, level, true);
    if (!texts || !row) return;
    // The percentage goes in first and the stars second, and the texts must count on that order.
    const auto filled = [](const Str& key, const ServerTablePetData& of) {
        return LocaleManager::FillIn(LocaleManager::L(key),
                                     {LocaleManager::Percent(of.skillValue), std::to_string(of.stars)});
    };
    // No row for the next level means that the pet has reached its highest one.
    const auto next = TableManager::getPetData(petId, saturatedSum(level, 1));
    activeLabel->setText(LocaleManager::L(texts->contentActivation));
    upgradeLabel->setText(LocaleManager::L(texts->contentUpgrade));
    skillLabel->setText(filled(texts->contentSkill, *row));
    skillIcon->setSprite("pet_skill_" + row->type);
    nextLevelLabel->setText(next ? filled(texts->contentNextLevel, *next)
                                 : LocaleManager::L(EnumTextKey::pet_des_maxlevel));
}
