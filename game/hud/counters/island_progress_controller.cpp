/*
 * Draws the island's number, its building progress and the chest at its end from the profile and
 * the island table. A new building redraws only the progress; a new island redraws the chest too.
 * Init() has to come before the chest can be drawn, because its picture is in the atlas of the top
 * bar.
 */
#include "game/hud/counters/island_progress_controller.h"

#include <fmt/format.h>

#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(IslandProgressController);

void IslandProgressController::started() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnBuildBuilding, {this, &IslandProgressController::refreshBuilding});
    events.AddListener(EventKeys::OnGoToNextIsland, {this, &IslandProgressController::refreshBuilding});
    events.AddListener(EventKeys::OnGoToNextIsland, {this, &IslandProgressController::refreshBox});
}

void IslandProgressController::Init(TopUIController& controller) {
    _controller = controller;
    refreshBuilding();
    refreshBox();
}

void IslandProgressController::Show() { object().setActive(!KProfileManager::Instance().ReachedMaxIsland()); }

void IslandProgressController::refreshBuilding() {
    const KProfileManager& player = KProfileManager::Instance();
    const auto row = TableManager::GetIslandById(player.IslandId());
    // Counts levels, not buildings: 5 levels for, say, 5 buildings make 25 steps, and 12 built
    // ones show "12/25" with the bar at 0.48. An island without a row has 0 steps. Widening one
    // factor first keeps the product from overflowing an int.
    const std::int64_t steps =
        row ? std::int64_t{row->maxBuildingLevel} * TableIsland::DEFAULT_BUILDING_NUM : 0;
    const int built = steps > 0 ? player.Profile()->island->getIslandBuildCount() : 0;

    islandLabel->setText(
        fmt::format("{} {}", LocaleManager::L(EnumTextKey::common_island), player.IslandId()));
    progressLabel->setText(fmt::format("{}/{}", built, steps));
    // Without steps the division would be 0 by 0 and give no number, so the bar is set empty.
    progressBar->setFill(steps > 0 ? static_cast<float>(built) / steps : 0);
}

void IslandProgressController::refreshBox() {
    // Listening begins in started(), so an event may come before Init() has given the controller.
    if (!_controller) return;
    const auto row = TableManager::GetIslandById(KProfileManager::Instance().IslandId());
    // The pictures count from one above rewardLevel: level 2 takes topui_level_up_box3, and an
    // island without a row takes box1.
    setAtlasSprite(*boxIcon, _controller->topUIAtlas,
                   fmt::format("topui_level_up_box{}", row ? row->rewardLevel + std::int64_t{1} : 1));
}
