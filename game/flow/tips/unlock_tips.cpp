/*
 * Runs the unlock popups once a step of the queues has opened them. The bet and pet popups record
 * that they were seen as they open, while the chest popup hands its guide key to the store when
 * its button is tapped. The shield popup moves to the top bar's shields and ignores early taps.
 */
#include "game/flow/tips/unlock_tips.h"

#include <fmt/format.h>

#include "engine/drawing/screen.h"
#include "game/analytics/log_manager.h"
#include "game/content/atlas_loader.h"
#include "game/data/table_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/hud/top_ui_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/store/store_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(UnlockAutoSpinPopup);
REGISTER_COMPONENT(BetTipsController);
REGISTER_COMPONENT(MoreShieldTipController);
REGISTER_COMPONENT(PetUnlockController);
REGISTER_COMPONENT(EquipChestUpgradeGuideController);

void UnlockAutoSpinPopup::OnClose() {
    // A second tap during the closing would log the step twice.
    if (IsClosing()) return;
    LogManager::Instance().LogNewbie("autospin");
    Close();
}

void BetTipsController::Open() {
    UIPopupBase::Open();
    UIGuider::Instance().guideMoreBetOver = true;
}

void MoreShieldTipController::Open() {
    UIPopupBase::Open();
    Screen::fit(*this, [this] {
        // Without a top bar the node stays where the template has it.
        if (const TopUIController* bar = TopUIController::Current())
            rootNode->setWorldPosition(bar->shieldBack->object().worldPosition());
    });
    desLabel->setText(LocaleManager::LFormat(EnumTextKey::extra_shield_desc2, shieldCount));
    after(*this, 1, [this] { canClose = true; });
}

void MoreShieldTipController::onClose() {
    if (canClose) Close();
}

void PetUnlockController::Open() {
    UIPopupBase::Open();
    // Set on opening, not on closing: announcePets() reads it, and a game that ends while the
    // popup is up doesn't announce the pets again.
    GuideUtil::SetGuideFinished(GuideStep::PetUnlockPop);
}

// Fills the images from the first on and stops at the shorter of the two lists: three ids and five
// images switch on three, and the other two stay as they are. Without the atlas or the table it
// changes nothing.
static void showChestEquipment(const Fields<Image>& images, int island) {
    const Ref<Atlas> atlas = AtlasLoader::Instance().RequestAtlas("equip_atlas");
    const auto table = TableManager::getChestEquipCfg();
    if (!atlas || !table) return;
    for (std::size_t i = 0; const int id : table->getEquipIds(island, ItemType::EquipMagicalChest)) {
        if (i == images.size()) break;
        Image& image = images[i++];
        image.object().setActive(true);
        image.setSprite(atlas->sprite(MergeManager::getWeaponBigIconName(id)));
    }
}

// Island 8 gives "EquipChest_8". The checks look for finished guides under this name, so another
// format would announce upgrades again that players have already seen.
std::string EquipChestUpgradeGuideController::guideKey(int upgradeIsland) {
    return fmt::format("EquipChest_{}", upgradeIsland);
}

void EquipChestUpgradeGuideController::Open(int upgradeIsland) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    _upgradeIsland = upgradeIsland;
    // Compares two neighbouring islands: an upgrade on 8 shows the equipment of 7 as current and
    // that of 8 as next.
    showChestEquipment(currentImageList, upgradeIsland - 1);
    showChestEquipment(nextImageList, upgradeIsland);
}

void EquipChestUpgradeGuideController::onClick() {
    if (IsClosing()) return;
    // The store gets the same key that announceBetterChests() tests; this popup doesn't mark it
    // finished itself. The test for closing above keeps a second tap from opening the store twice.
    StoreController::createAndPopup(StoreController::OpenType::EquipChests, {}, {}, guideKey(_upgradeIsland));
    Close();
}
