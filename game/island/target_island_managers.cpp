/*
 * Keeps the target, fills the view in raid mode with 5 as the highest building level, and restores
 * the island's music on release. The target is stored before Init runs, so it can be read from
 * there on.
 */
#include "game/island/target_island_managers.h"

#include "game/content/audio_manager.h"
#include "game/core/release_order.h"
#include "game/island/view/island_controller.h"

bool TargetIslandManagerBase::initWithTarget(std::shared_ptr<TargetInfo> target, IslandLoaderBase& loader) {
    targetInfo = std::move(target);
    return Init(loader);
}

void TargetIslandManagerBase::InitIsland() {
    _ctrl->Init(islandData, IslandMode::Raid, 5);
    RefreshBuildings();
}

void TargetIslandManagerBase::Release() {
    // An island that was never shown is still inactive from created() and leaves the music alone.
    if (object().isActive() && !ReleasedAtRestart::isReleasing())
        AudioManager::Instance().playMusic("bgm_island");
    IslandManagerBase::Release();
}
