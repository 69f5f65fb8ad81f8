/*
 * Puts the coming-soon view in the island's place after the last island, and passes the wish for a
 * shop on as an event.
 */
#include "game/island/player_island_manager.h"

#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/island/island_controller.h"
#include "game/island/player_island_loader.h"

static const ReleasedAtRestart playerIslandAtRestart{
    ReleaseStep::PlayerIsland, [] {
        if (const auto island = GameManager::Instance().playerIslandManager) island->Release();
    }};

void PlayerIslandManager::Show() {
    if (!KProfileManager::Instance().ReachedMaxIsland()) return;
    const auto loader = GameManager::Instance().playerIslandLoader();
    const Ref<Object> comingSoon = loader ? loader->ObtainComingSoonIslandObj() : nullptr;
    // The island is hidden only once there is a view to replace it. The loader gives that view
    // away once, so a second call returns here and leaves everything as the first one set it.
    if (!comingSoon) return;
    _ctrl->object().setActive(false);
    comingSoon->setParent(&object());
    comingSoon->setActive(true);
}

void PlayerIslandManager::ShowShop(OpenType) {
    // The event doesn't carry the OpenType, so listeners can't tell where the player asked.
    EventManager::Instance().TriggerEvent(EventKeys::OpenIslandShop);
}
