/*
 * Runs the player's own island while the game scene lives: sets up the buildings, answers game
 * events, decides whether building is possible and at what price, and tells other screens where
 * the buildings are. created() registers the listeners; apart from an attack, the events lead to
 * refreshBuildingButtonStatus(), which does nothing unless CanBuild() holds. A building's level is
 * kept twice, in the profile and in islandData, so StoreLevel() writes both and OnReconnect()
 * copies the first over the second. InitIsland() fetches the table on which prices and CanBuild()
 * depend.
 */
#include "game/island/player_island_manager.h"

#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "engine/platform/input.h"
#include "game/activities/boosts/island_mania_activity.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/data/table_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_loader.h"
#include "game/island/shop/island_shop_controller.h"
#include "game/island/view/island_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

// A restart can come before there is a game scene or an island, hence the test before the release.
static const ReleasedAtRestart playerIslandAtRestart{ReleaseStep::PlayerIsland, [] {
                                                         if (auto* island = PlayerIslandManager::Current())
                                                             island->Release();
                                                     }};

static bool islandShows() { return SceneManager::Instance().getShowSceneName() == "island"; }

PlayerIslandManager* PlayerIslandManager::Current() {
    // Both the game manager and its island can be missing, so callers have to test the result.
    return GameManager::InstanceExists() ? GameManager::Instance().playerIslandManager.get() : nullptr;
}

void PlayerIslandManager::created() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::IslandBeAttacked, {this, &PlayerIslandManager::OnIslandBeAttacked});
    events.AddListener(EventKeys::OnReconnectSuccess, {this, &PlayerIslandManager::OnReconnect});
    events.AddListener(EventKeys::ActivityEnd, {this, &PlayerIslandManager::OnActivityEnd});
    events.AddListener(EventKeys::ItemChanged, {this, &PlayerIslandManager::OnItemChanged});
    // Three moments share one handler, which refreshes the signs, starts the first guide and looks
    // for a random building.
    for (auto event :
         {EventKeys::OnEnterPlayerIsland, EventKeys::ReturnToPlayerScene, EventKeys::RefreshQuickBuild})
        events.AddListener(event, {this, &PlayerIslandManager::OnRefreshBuildButtonStatus});
}

void PlayerIslandManager::InitIsland() {
    // Without a table the island is still set up, with a highest level of 0, but CanBuild() then
    // stays false.
    _islandTable = TableManager::GetIslandById(islandData.Id);
    _ctrl->Init(islandData, IslandMode::Player, _islandTable ? _islandTable->maxBuildingLevel : 0);
    for (BuildingController* building : _ctrl->buildingControllerList())
        building->OnClicked = [this](BuildingController& tapped) { OnFixOrShowShop(tapped); };
    RefreshBuildings();
    // On island 1 the flag appears at once, without its animation, but not before the shop's guide
    // is finished or the first building stands.
    const bool settled =
        GuideUtil::IsGuideFinished(GuideStep::IslandShop) || IslandHelper::FirstBuildingBuilt();
    if (islandData.Id == 1 && settled) run(*this, ShowNewIslandFlag(false));
}

void PlayerIslandManager::Show() {
    const KProfileManager& player = KProfileManager::Instance();
    const auto loader = GameManager::Instance().playerIslandLoader();
    // The loader hands this view over once, so it is asked only while none is held here; a later
    // Show() uses the one that was kept.
    if (player.ReachedMaxIsland() && !_comingSoonIslandObj && loader)
        _comingSoonIslandObj = loader->ObtainComingSoonIslandObj();
    if (_comingSoonIslandObj) {
        _comingSoonIslandObj->setParent(&object());
        _comingSoonIslandObj->setActive(true);
    }
    // One view hides the other. If the loader had nothing to give, the real island stays visible
    // even after the last one.
    if (_ctrl) _ctrl->object().setActive(!_comingSoonIslandObj);
    if (_newIslandFlagAnimObj && player.IslandId() > 1) _newIslandFlagAnimObj->destroy();
}

void PlayerIslandManager::ShowShop(OpenType) {
    UIManager& screens = UIManager::Instance();
    // A tap while the shop is open does nothing, so it isn't opened twice.
    if (!CanBuild() || screens.ExistsUI<IslandShopController>()) return;
    screens.Open<IslandShopController>(_islandTable, GetShopIconAtlas());
}

bool PlayerIslandManager::CanBuild() const {
    // The shop and the buttons both rely on this test, so neither has to look at the table itself.
    return _islandTable && !onTheWay && !KProfileManager::Instance().ReachedMaxIsland();
}

void PlayerIslandManager::refreshBuildingButtonStatus() {
    if (_ctrl && CanBuild()) _ctrl->refreshBuildingButtonStatus();
}

std::int64_t PlayerIslandManager::GetCurrPrice(const BuildingData& data) const {
    const std::int64_t price = IslandHelper::GetPrice(_islandTable.get(), data);
    // A missing price is logged but not stopped here; callers have to expect a negative result.
    if (price == IslandHelper::NoPrice)
        logError("[PlayerIslandManager] GetCurrPrice(): can not get curr level's price.");
    return IslandHelper::Discounted(price, IslandManiaActivity::getIslandManiaPercent(data.Type));
}

bool PlayerIslandManager::haveEnoughCoin(const BuildingData& data) const {
    // Without a table no price is asked for, which also spares the error log. A negative price
    // must not count as affordable: with 0 coins, 0 >= -1 would be true.
    const std::int64_t price = _islandTable ? GetCurrPrice(data) : IslandHelper::NoPrice;
    return price >= 0 && FreeCoins() >= price;
}

BuildingType PlayerIslandManager::getFixLeastBuildingType() const {
    const BuildingData* least = nullptr;
    for (BuildingType type : buildingTypes) {
        const BuildingData& building = GetBuildingData(type);
        // Only a strictly lower price replaces the choice, so the first of equals wins: of repairs
        // at 300, 200 and 200 it is the second.
        if (building.Damaged && (!least || GetCurrPrice(building) < GetCurrPrice(*least))) least = &building;
    }
    return least ? least->Type : BuildingType::None;
}

Vec3 PlayerIslandManager::OnScreens(Vec3 onIsland) const {
    const Camera* camera = Camera::main();
    // Moves the point from the island's height to the camera's. Since islandOffset is -15,
    // subtracting it adds 15: with the camera at 2, a building at -14 lands at -14 + 2 + 15 = 3,
    // which is 1 above the camera just as it was 1 above the island's height.
    onIsland.y += (camera ? camera->object().worldPosition().y : 0) - islandOffset;
    return UIUtil::WorldToUISpace(UIManager::Instance().object().getOrAdd<Canvas>(), onIsland);
}

Vec3 PlayerIslandManager::getBuildingPos(BuildingType type) const {
    const BuildingController* building = GetBuildingCtrl(type);
    // A type without a controller gets the place of the island itself.
    return OnScreens((building ? building->object() : object()).worldPosition());
}

Vec3 PlayerIslandManager::getCanUpgradeBuildingPos() const {
    for (BuildingType type : buildingTypes) {
        const BuildingController* building = GetBuildingCtrl(type);
        if (building && building->quickBuildButton && building->quickBuildButton->object().isActive())
            return OnScreens(building->quickBuildButton->object().worldPosition());
    }
    const auto* bar = TopUIController::Current();
    // The entry belongs to the top bar, so its position is returned without OnScreens().
    return bar ? bar->islandShopEntry->object().worldPosition() : Vec3(0);
}

bool PlayerIslandManager::IsBuildingValue(int value) const {
    const int highest = _islandTable ? _islandTable->maxBuildingLevel : 0;
    // The last digit is checked against the island's highest level, and the tens may be 0 or 1.
    // With a highest level of 5, the values 3 and 13 pass, while -1, 6, 16 and 23 fail.
    return value >= 0 && value < 20 && value % 10 <= highest;
}

void PlayerIslandManager::StoreLevel(BuildingType type, int value) {
    const int index = static_cast<int>(type);
    // Both are tested before anything is written, so a bad type or value changes neither copy and
    // sends no event.
    if (!isBuildingType(index) || !IsBuildingValue(value)) return;
    auto& stored = KProfileManager::Instance().Profile()->island->buildings;
    // The profile's list can be shorter than the building types; then only islandData takes the
    // level.
    if (index < std::ssize(stored)) stored[index] = value;
    islandData.GetBuildingData(type).SetLevel(value);
    EventManager::Instance().TriggerEvent(EventKeys::OnBuildBuilding);
}

void PlayerIslandManager::OnRefreshBuildButtonStatus() {
    refreshBuildingButtonStatus();
    // Several events can arrive while the guide runs, and it must not be started a second time
    // beside itself.
    if (!guiding.isRunning()) guiding = run(*this, firstGuide());
    checkRandomBuilding();
}

void PlayerIslandManager::OnReconnect() {
    if (!_ctrl || onTheWay) return;
    // The profile wins over what the island held. The data has to be replaced first, because the
    // buttons are worked out from it.
    islandData = KProfileManager::Instance().Profile()->island->ConvertToIslandData();
    RefreshBuildings();
    refreshBuildingButtonStatus();
}

void PlayerIslandManager::OnActivityEnd(const ActivityIdParam& activity) {
    // Prices carry this activity's percentage, so its end can change what the player can afford.
    if (activity.activityType == ActivityType::ISLAND_MANIA) refreshBuildingButtonStatus();
}

void PlayerIslandManager::OnItemChanged(const ItemChangeEventParam& change) {
    // Coins also change in other scenes; the refresh is skipped there, as entering the island
    // brings one anyway.
    if (change.ItemType == ItemType::Coin && islandShows()) refreshBuildingButtonStatus();
}

void PlayerIslandManager::OnIslandBeAttacked(const IslandBeAttackedParam& attack) {
    const auto type = static_cast<BuildingType>(attack.BuildingType);
    // The stars count even if StoreLevel() then turns down the building's type or level.
    if (attack.AddedStars != 0) KProfileManager::Instance().AddStars(attack.AddedStars);
    StoreLevel(type, attack.BuildingLevel);
    RefreshBuilding(GetBuildingCtrl(type));
}

void PlayerIslandManager::update(float) {
    if (!Input::backWentDown() || !islandShows() || !ConfigManager::Instance().escapeEnabled) return;
    if (!GuideUtil::IsGuideFinished(GuideStep::AvatarAndName)) return;
    logInfo("{} click escape", object().name());
    // The key is logged even when the player has to stay, for instance because a build is under
    // way or swiping is switched off.
    if (UIManager::Instance().canTouchPanel() && !IsBuildIng() && swiperEnable())
        GameManager::Instance().SwitchToSlot();
}
