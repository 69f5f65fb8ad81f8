/*
 * Fills the visit's panel from the target's record when it opens: the owner, the coins, the two
 * pieces of equipment and the pets. Open calls ShowPet once for each entry of the pet list, and
 * the slot number picks the node, the label and the prefab. A level of 0 means an egg, which
 * changes the name, size, speed and animation.
 */
#include "game/island/visit/visit_panel_controller.h"

#include "engine/base/log.h"
#include "engine/widgets/animator.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/core/util.h"
#include "game/data/records/target_info.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/pets/merge/merge_manager.h"

REGISTER_COMPONENT(VisitPanelController);

void VisitPanelController::Open(const TargetInfo& target) {
    UIPanelBase::Open();
    head->showOwner(EnumTextKey::visit_user_island, target.target);
    head->showBet(1);
    coinText->setText(Util::toThreeParts(target.coins));

    const Ref<Atlas> equipAtlas = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Equip);
    setAtlasSprite(*cannonImage, equipAtlas, MergeManager::getWeaponBigIconName(target.attackEquipId));
    setAtlasSprite(*shovelImage, equipAtlas, MergeManager::getWeaponBigIconName(target.raidEquipId));
    // The slot indexes petNodeList and petLvLabelList too, so both need at least as many entries
    // as the target has pets.
    for (int slot = 0; slot < std::ssize(target.petList); ++slot) ShowPet(slot, target.petList[slot]);
}

void VisitPanelController::ShowPet(int slot, int level) {
    constexpr float petScale = 0.5f, eggScale = 0.4f;
    const bool hatched = level != 0;
    petLvLabelList[slot].object().setActive(hatched);
    petLvLabelList[slot].setText("lv." + std::to_string(level));

    // Slots count from 0 and names from 1, and the first egg has no number: slot 0 gives "PetEgg"
    // or "Pet1", slot 2 gives "PetEgg3" or "Pet3".
    const std::string name =
        (hatched ? "Pet" : "PetEgg") + (hatched || slot > 0 ? std::to_string(slot + 1) : "");
    const Ref<Template> view = ResManager::Instance().LoadScenePrefab("Pet", name);
    // A missing prefab leaves this slot without a figure; its label is already set, and the other
    // slots still follow.
    if (!view)
        return logError("[VisitPanelController] There is no {} \"{}\".", hatched ? "pet" : "egg", name);

    Object& pet = view->instantiate(&petNodeList[slot], Template::Place::Reset);
    pet.setScale({Vec2(hatched ? petScale : eggScale), 1});
    if (Object* glow = pet.findBelow("EggEffect")) glow->setActive(false);
    Skeleton* skeleton = pet.inChildren<Skeleton>();
    if (!skeleton) return;
    skeleton->mirror(hatched);
    // Eggs run at different speeds, so they don't move in step: slot 0 at 0.5, slot 4 at 0.7.
    skeleton->timeScale = hatched ? 1 : 0.5f + 0.05f * slot;
    skeleton->play(hatched ? "pet_full_idle" : "egg_idle", true);
}
