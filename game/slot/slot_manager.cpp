#include "game/slot/slot_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/app/game_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/not_built.h"
#include "game/data/profile_manager.h"
#include "game/island/player_island_loader.h"
#include "game/ui/guide/ui_guider.h"

REGISTER_COMPONENT(SlotManager);
REGISTER_COMPONENT(SpinButton);
REGISTER_COMPONENT(KSkerrinSpinLayer);

void SlotManager::Init(PlayerIslandLoader& islandLoader) {
    GameManager::Instance().slotManager = this;
    if (_islandName.empty()) {
        EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &SlotManager::Refresh});
    } else {
        machineHolder->destroyChildren();
        ResManager::Instance().UnloadSlotBundle(_islandName);
    }
    _islandName = islandLoader.Data().Name;
    if (const Ref<Object> machine = islandLoader.ObtainSlotObj()) {
        machine->setParent(&*machineHolder);
        machine->setActive(true);
    }
    Refresh();
}

void SlotManager::Hide() {
    holder->setActive(false);
    UIGuider::Instance().Hide();
}

void SlotManager::Refresh() {
    const KProfileManager& player = KProfileManager::Instance();
    spinsLabel->setText(fmt::format("{} / {}", player.Spins(), player.MAX_SPIN_COUNT));
    spinsFill->setFill(static_cast<float>(player.Spins()) /
                       static_cast<float>(std::max(player.MAX_SPIN_COUNT, 1)));
}

void SlotManager::setClickEnabled(bool enabled) { spinBtn->setClickEnabled(enabled); }
void SlotManager::showCoinKing() { notBuilt(Feature::Slot); }
void SlotManager::CheckWeakGuideSpin() { notBuilt(Feature::Slot); }
void SlotManager::CheckGuideBet() { notBuilt(Feature::Slot); }
void SlotManager::shieldToSpinAnim(int) { notBuilt(Feature::Slot); }
void SlotManager::addSpinTextMoveTips(int) { notBuilt(Feature::Slot); }
void KSkerrinSpinLayer::StopAutoSpin() { notBuilt(Feature::Slot); }
void KSkerrinSpinLayer::resetActivitySymbolObjPool() { notBuilt(Feature::Slot); }
