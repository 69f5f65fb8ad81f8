/*
 * Answers from the current state of slot, quest scene and island whether the player may go. Where
 * the thing asked about doesn't exist, the answer is yes, as it can't hold anyone back.
 */
#include "game/hud/leaving.h"

#include "game/app/game_manager.h"
#include "game/app/scenes/event_scene.h"
#include "game/app/scenes/player_scene.h"
#include "game/app/scenes/scene_manager.h"
#include "game/island/player_island_manager.h"
#include "game/slot/slot_manager.h"

bool Leaving::slotAllows() {
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    return !slot || slot->canLeaveSlotUI(true);
}

bool Leaving::questSlotAllows() {
    // The scene type is checked first, so objects are searched only where the quest's controller
    // can matter.
    if (SceneManager::Instance().CurrSceneType() != SceneType::Zezizo) return true;
    auto* questSlot = Object::findFirst<EventSceneController>();
    return !questSlot || questSlot->canLeaveScene();
}

bool Leaving::islandAllows() {
    const Ref<PlayerIslandManager> island = GameManager::Instance().playerIslandManager;
    return !island || !island->IsBuildIng();
}

// Gives an empty function when the slot isn't showing, so callers must test it before calling. The
// slot is captured now but checked again on the call, as it may be gone by then.
std::function<void()> Leaving::onReturning() {
    const PlayerScene* scene = PlayerScene::Current();
    if (!scene || scene->ShowingScene() != PlayerScene::ShowingStatus::Slot) return {};
    return [slot = GameManager::Instance().slotManager] {
        if (slot) slot->CheckWeakGuideSpin();
    };
}
