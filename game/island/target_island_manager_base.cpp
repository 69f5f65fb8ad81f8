/*
 * Carries what the modes on another player's island share: taking the target, filling the view and
 * going back. Leave and Release both close the mode's panel, and the panel's closing may call
 * Leave in turn. The shared flag `left` breaks that circle: Release sets it first, so closing the
 * panel there does not switch the scene.
 */
#include "game/island/target_island_manager_base.h"

#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/release_order.h"
#include "game/core/util.h"
#include "game/hud/effects/effect_manager.h"
#include "game/island/island_loader_base.h"
#include "game/island/view/island_controller.h"
#include "game/ui/ui_base.h"

bool TargetIslandManagerBase::initWithTarget(std::shared_ptr<TargetInfo> target, IslandLoaderBase& loader) {
    if (!target) return false;
    // A later call with another target replaces targetInfo but leaves this one as it was.
    if (!originTargetInfo) originTargetInfo = target;
    targetInfo = std::move(target);
    return Init(loader);
}

void TargetIslandManagerBase::PrepareIsland(IslandMode mode) {
    constexpr int maxBuildingLevel = 5;
    _ctrl->Init(islandData, mode, maxBuildingLevel);
    RefreshBuildings();
    // Uninitialised textures are logged only; the mode goes on.
    if (!_islandLoader->TextureInited)
        LogManager::Instance().logError("IslandTextureNotInit", Util::stackInfo());
}

void TargetIslandManagerBase::ShowDusk() {
    EffectManager::Instance().getEffectObject("Effect/Prefab/dusk", &object());
}

void TargetIslandManagerBase::Leave() {
    // The flag is set before the panel closes, so a nested call returns here and the scene
    // switches back once.
    if (std::exchange(left, true)) return;
    if (modePanel) modePanel->Close();
    SceneManager::Instance().SwitchBack();
}

void TargetIslandManagerBase::Release() {
    left = true;
    if (modePanel) modePanel->Close();
    if (object().isActive() && !ReleasedAtRestart::isReleasing())
        AudioManager::Instance().playMusic(AudioNames::BgmIsland);
    IslandManagerBase::Release();
}
