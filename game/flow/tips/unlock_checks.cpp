// The steps of the popup queues that announce what an island has unlocked.
#include "game/app/game_manager.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/flow/tips/unlock_tips.h"
#include "game/hud/effects/effect_manager.h"
#include "game/pets/pet_entrance_button.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

namespace {

constexpr int firstPetIsland = 4;

int currentIsland() { return KProfileManager::Instance().IslandId(); }

// Sets the mark before the popup opens, so a game that ends while it is up doesn't show it again;
// nor is one that failed to open tried again. The queue waits until the popup has closed and then
// goes on in every case. The key is a view that must last as long as the flow, which the literals
// of the callers do.
template <class Popup>
Flow<Then> showOnce(bool isDue, std::string_view shownKey) {
    if (isDue && !LocalStorage::GetBool(shownKey)) {
        LocalStorage::SetBool(shownKey, true);
        co_await closed(UIManager::Instance().Open<Popup>());
    }
    co_return Then::GoOn;
}

}  // namespace

// Compares for equality: with autoSpinOpen at 3, a player on island 4 doesn't get the tip, even if
// it was never shown.
Flow<Then> checkAutoSpinTip(CheckRun&) {
    return showOnce<UnlockAutoSpinPopup>(currentIsland() == ConfigManager::Instance().autoSpinOpen,
                                         "showAutoSpin");
}

Flow<Then> checkMoreBetTip(CheckRun&) {
    return showOnce<BetTipsController>(currentIsland() == ConfigManager::Instance().betOpenIsland,
                                       "showMoreBet");
}

Flow<Then> checkMoreShieldTip(CheckRun&) {
    // The capacity decides here, not the island. It must be exactly shieldCount, which the popup
    // also writes in its text: 3 or 5 shows nothing.
    const bool hasRoom = KProfileManager::Instance().SHIELD_CAPACITY == MoreShieldTipController::shieldCount;
    return showOnce<MoreShieldTipController>(hasRoom, "showMoreShield");
}

// Runs in its own turn after the pet popup has closed. Without the button it ends and leaves
// PetClickEntrance unfinished. The tap's handler captures nothing, so it doesn't depend on the
// button being there still.
static void guidePetEntrance() {
    Object* button = PetEntranceButton::Current();
    if (!button) return;
    const GuideStyle hand{.pointer = GuidePointer::Hand, .offset = {10, -26}, .scale = 0.7f};
    UIGuider::Instance().GuideCircle({*button, Vec2(150)}, hand, [] {
        UIGuider::Instance().Hide();
        GuideUtil::SetGuideFinished(GuideStep::PetClickEntrance);
        GameManager::Instance().SwitchToPet();
    });
}

// This popup and the next lead the player elsewhere: their queue ends as they open.
static Then announcePets() {
    // PetUnlockController sets this step when it opens, which keeps the new island's queue and the
    // login queue from both showing it.
    if (GuideUtil::IsGuideFinished(GuideStep::PetUnlockPop)) return Then::GoOn;
    const auto popup = UIManager::Instance().Open<PetUnlockController>();
    if (popup)
        popup->onClosed.listen(nobody, [] {
            // A popup may also close because a restart releases it; no guide may be queued then.
            if (!ReleasedAtRestart::isReleasing())
                openInTurn(CheckManager::Instance(), guidePetEntrance, Moment::AtRest);
        });
    return popup ? Then::Stop : Then::GoOn;
}

Flow<Then> checkPetUnlock(CheckRun&) {
    co_return currentIsland() == firstPetIsland ? announcePets() : Then::GoOn;
}

// Catches up at login on what checkPetUnlock tells on arrival: a player already on island 7 who
// hasn't seen the popup gets it here, while the other check asks for island 4 exactly.
Flow<Then> checkOldUserPetUnlock(CheckRun&) {
    co_return currentIsland() >= firstPetIsland ? announcePets() : Then::GoOn;
}

// The latest island on which the chests have become better; 0 for none.
static int lastChestUpgrade() {
    // Keeps the last match in the table's order, not the highest, so the ids must ascend. On
    // island 10, {3, 8, 12} gives 8, but {8, 3} would give 3.
    int last = 0;
    if (const auto table = TableManager::getChestEquipCfg())
        for (const int island : table->getUpgradeIslandIds())
            if (island <= currentIsland()) last = island;
    return last;
}

// Before the player has met the equipment, the store has no chests to point at.
static Then announceBetterChests(int island) {
    // Each upgrade has a key of its own, so having seen that of island 3 doesn't silence that of
    // island 8.
    if (island == 0 || !GuideUtil::IsGuideFinished(GuideStep::EquipEntry) ||
        GuideUtil::IsGuideFinished(EquipChestUpgradeGuideController::guideKey(island)))
        return Then::GoOn;
    return UIManager::Instance().Open<EquipChestUpgradeGuideController>(island) ? Then::Stop : Then::GoOn;
}

Flow<Then> checkEquipChestUpgrade(CheckRun&) {
    // Only an upgrade of this very island counts as new: with upgrades on 3 and 8, island 8
    // announces and island 9 doesn't.
    co_return lastChestUpgrade() == currentIsland() ? announceBetterChests(currentIsland()) : Then::GoOn;
}

// Looks at the latest upgrade alone. On island 10, with upgrades on 3 and 8, only the key of 8 is
// asked for, and a missed 3 is passed over.
Flow<Then> checkOldUserEquipChestUpgrade(CheckRun&) { co_return announceBetterChests(lastChestUpgrade()); }

// Pets and chests stand under both kinds of key: on arrival for exactly the right island, at login
// for players who are already past it.
static const PopupCheck unlockChecks[] = {
    {NewIslandCheck::AutoSpinTip, checkAutoSpinTip},
    {NewIslandCheck::MoreBetTip, checkMoreBetTip},
    {NewIslandCheck::MoreShieldTip, checkMoreShieldTip},
    {NewIslandCheck::PetUnlock, checkPetUnlock},
    {NewIslandCheck::EquipChestUpgrade, checkEquipChestUpgrade},
    {LoginCheck::OldUserPetUnlock, checkOldUserPetUnlock},
    {LoginCheck::OldUserEquipChestUpgrade, checkOldUserEquipChestUpgrade},
};
