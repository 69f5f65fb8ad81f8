#include "game/island/player_island_manager.h"

#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/not_built.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_loader.h"
#include "game/island/view/island_controller.h"

static const ReleasedAtRestart playerIslandAtRestart{ReleaseStep::PlayerIsland, [] {
                                                         if (auto* island = PlayerIslandManager::Current())
                                                             island->Release();
                                                     }};

PlayerIslandManager* PlayerIslandManager::Current() {
    return GameManager::InstanceExists() ? GameManager::Instance().playerIslandManager.get() : nullptr;
}

void PlayerIslandManager::created() {}
void PlayerIslandManager::update(float) {}

void PlayerIslandManager::InitIsland() {
    _islandTable = TableManager::GetIslandById(islandData.Id);
    _ctrl->Init(islandData, IslandMode::Player, _islandTable ? _islandTable->maxBuildingLevel : 0);
    RefreshBuildings();
}

void PlayerIslandManager::Show() {
    if (!KProfileManager::Instance().ReachedMaxIsland()) return;
    const auto loader = GameManager::Instance().playerIslandLoader();
    const Ref<Object> comingSoon = loader ? loader->ObtainComingSoonIslandObj() : nullptr;
    if (!comingSoon) return;
    _ctrl->object().setActive(false);
    comingSoon->setParent(&object());
    comingSoon->setActive(true);
}

void PlayerIslandManager::ShowShop(OpenType) {
    EventManager::Instance().TriggerEvent(EventKeys::OpenIslandShop);
}

void PlayerIslandManager::refreshBuildingButtonStatus() {
    if (_ctrl) _ctrl->refreshBuildingButtonStatus();
}

std::int64_t PlayerIslandManager::GetCurrPrice(const BuildingData& data) const {
    return IslandHelper::GetPrice(_islandTable.get(), data);
}

bool PlayerIslandManager::haveEnoughCoin(const BuildingData& data) const {
    return KProfileManager::Instance().Coins() >= GetCurrPrice(data);
}

Vec3 PlayerIslandManager::getCanUpgradeBuildingPos() const {
    notBuilt(Feature::Island);
    return {};
}

void PlayerIslandManager::checkRandomBuilding() { notBuilt(Feature::Island); }
