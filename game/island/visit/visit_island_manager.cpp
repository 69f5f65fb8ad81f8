/*
 * Shows the visited island with a panel over it, and lets the closing of that panel end the visit.
 */
#include "game/island/visit/visit_island_manager.h"

#include "engine/world/timer.h"
#include "game/island/view/island_controller.h"
#include "game/island/visit/visit_panel_controller.h"
#include "game/ui/ui_manager.h"

void VisitIslandManager::InitIsland() { PrepareIsland(IslandMode::Raid); }

void VisitIslandManager::OnShow() {
    TargetIslandManagerBase::OnShow();
    // The target is dereferenced here, so initWithTarget must have accepted one before the island
    // is shown.
    modePanel = UIManager::Instance().Open<VisitPanelController>(*targetInfo);
    if (modePanel) modePanel->onClosed.listen(*this, [this] { Leave(); });
    else after(*this, 0, [this] { Leave(); });  // there would be no way out
}
