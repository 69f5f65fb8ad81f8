// The way from a finished island to the next, and the random building that may wait there.

#include <algorithm>
#include <optional>

#include "engine/widgets/animator.h"
#include "game/activities/activity_manager.h"
#include "game/analytics/firebase_manager.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/player_scene.h"
#include "game/cards/card_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/level_up_box_controller.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/map/map_controller.h"
#include "game/island/player/island_finish_controller.h"
#include "game/island/player_island_manager.h"
#include "game/island/shop/island_shop_controller.h"
#include "game/island/view/island_controller.h"
#include "game/island/wheel/island_wheel_controller.h"
#include "game/net/messages/island.h"
#include "game/pets/merge/equip_chest_manager.h"
#include "game/pets/merge/merge_manager.h"
#include "game/store/ad_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/ui_manager.h"

namespace {

Flow<> waitUntouched(double time) {
    const Hold lock = UIManager::Instance().LockTouches();
    co_await seconds(time);
}

void showEdges(bool show) {
    if (auto* bar = TopUIController::Current()) bar->showEdgeNode(show, false);
}

Shared<Item> randomBuildingIn(const Items* items) {
    if (!items) return nullptr;
    const auto found = std::ranges::find_if(
        *items, [](const auto& item) { return item && item->itemType == ItemType::RandomBuilding; });
    // The guid must be above zero, as it is what the wheel is opened with.
    return found != items->end() && (*found)->guid > 0 ? *found : nullptr;
}

}  // namespace

Flow<Then> checkRandomBuildingItem(CheckRun&) {
    const Ref<PlayerIslandManager> island = PlayerIslandManager::Current();
    if (!island || !island->HasRandomBuilding()) co_return Then::GoOn;
    while (!PlayerScene::Current()) co_await nextFrame();  // the queue begins while the scene is prepared
    // The manager may have gone during the wait for the scene, so it is checked again.
    if (!island) co_return Then::GoOn;
    // The flag stays set across the switch of scenes; checkRandomBuilding clears it when it asks
    // for the wheel.
    island->randomBuildingFlag = true;
    if (PlayerScene::Current()->ShowingScene() == PlayerScene::ShowingStatus::Island)
        island->checkRandomBuilding();
    else GameManager::Instance().SwitchToIsland();
    co_return Then::Stop;
}
static const PopupCheck randomBuildingAtLogin{LoginCheck::RandomBuildingItem, checkRandomBuildingItem};

Flow<> PlayerIslandManager::GoToNextIsland(Shared<S2CBuildOrFix> reply) {
    LogManager::Instance().logLevelUp();
    UIManager::Instance().CloseUI<IslandShopController>();
    // TakeNextIsland reads nextIslandConfig unless the last island has been reached, so a missing
    // config or one with another id must stop the journey here.
    const bool isDescribed = reply->nextIslandConfig && reply->nextIslandConfig->id == reply->nextIslandId;
    if (reply->reachedMaxIsland != 1 && !isDescribed)
        co_return DeviceHelper::Instance().RestartApplication();  // the login brings the island
    std::optional<Turn> turn(std::in_place);
    // Set before the first wait, so that another build that ends meanwhile doesn't start the
    // journey again.
    onTheWay = true;
    canSwiper = false;
    // The data changes to the next island at once, but the view is told only in Sail, behind the
    // map.
    TakeNextIsland(*reply);

    if (EquipChestManager& chests = EquipChestManager::Instance(); chests.IsProcessingGetEquip()) {
        const Later<bool> shown;
        // Waits until the chest that came with the build has been dealt with. The listener is
        // taken off again so that later chests don't reach it.
        chests.OnProcessGetEquipEndEvent.listen(*this, [shown] { shown.set(true); });
        co_await shown;
        EquipChestManager::Instance().OnProcessGetEquipEndEvent.unlisten(*this);
    } else {
        co_await waitUntouched(1.2);
        KProfileManager::Instance().SetStars(reply->stars, false);
    }
    if (!reply->bagData.empty()) MergeManager::Instance().resetMergeData(reply->bagData);
    // The old turn has to be given back first: the assignment below would otherwise keep it during
    // the wait for the new one. The new one lasts to the end of the flow.
    turn.reset();
    turn = co_await nextTurn(*this);  // the player, or somebody before, may have opened something meanwhile
    // islandData.Id is already that of the new island: after island 4, with nextIslandId 5, the
    // popup gets 5.
    co_await IslandFinishController::createAndPopup(islandData.Id);
    const Later<bool> adOver;
    AdManager::Instance().checkShowInterstitial([adOver] { adOver.set(true); }, "island_complete");
    co_await adOver;
    co_await Sail(reply);
    co_await waitUntouched(1);
    co_await ShowNewIslandFlag(true);
    co_await ShowNewIslandRewardBox(reply);

    onTheWay = false;
    canSwiper = true;
    GoToNextIslandEventParam arrival;
    arrival.islandMasterReward = reply->islandMasterReward;
    EventManager::Instance().TriggerEvent(EventKeys::OnGoToNextIsland, arrival);
    // The held reward is let go after the event has passed it on to the listeners.
    masterReward.reset();
    co_await seconds(1);
    showEdges(true);
    refreshBuildingButtonStatus();
}

// After the last island its buildings stay as they are.
void PlayerIslandManager::TakeNextIsland(const S2CBuildOrFix& reply) {
    KProfileManager& player = KProfileManager::Instance();
    player.SetReachedMaxIsland(reply.reachedMaxIsland);
    if (!player.ReachedMaxIsland()) {
        player.Profile()->island->Reset();
        player.Profile()->island->name = reply.nextIslandConfig->name;
        TableManager::AddTableIsland(reply.nextIslandConfig);
        islandData.Reset();
    }
    player.SetIslandId(islandData.Id = reply.nextIslandId);
    if (!player.ReachedMaxIsland()) FirebaseManager::Instance().setIslandId();
    FirebaseManager::Instance().subscriteNowIslandTopic(islandData.Id);
    // Must follow SetIslandId, because the icons are chosen by the island id in the profile: once
    // 5 has been set, those of 5 to 8.
    MapController::DownloadIslandMapIconsNearBy();

    ActivityManager& events = ActivityManager::Instance();
    const auto isFilled = [](const Json& config) { return config.is_object() && !config.empty(); };
    // Stays set during the download behind the finish popup, which clears it after its success.
    events.setLevelUpDownloadReward(reply.newIslandReward);
    if (isFilled(reply.activityConfig)) events.updateActivityConfig(reply.activityConfig);
    if (isFilled(reply.futureActivityConfig)) events.updateFutureActivityConfig(reply.futureActivityConfig);
    // The three bet sections are taken together or not at all.
    if (!reply.spin_section.missing() && !reply.bet_section.missing() && !reply.bet_craze_section.missing())
        player.setBetSection(reply.spin_section, reply.bet_section, reply.bet_craze_section,
                             KProfileManager::BetTables::NextIsland);
    StoreManager::Instance().updateActivityProducts(reply.superSaleStore, reply.multiTiersStore);
}

// Behind the map the island changes, and the chest is put there.
Flow<> PlayerIslandManager::Sail(Shared<S2CBuildOrFix> reply) {
    const Later<bool> covered;
    const auto map = UIManager::Instance().Open<MapController>(false, [covered] { covered.set(true); });
    // Asked for before the wait, so that a map closed early isn't missed.
    const Later<bool> arrived = closed(map);
    // Without a map the callback doesn't come, and waiting for it would hold up the journey for
    // good.
    if (map) co_await covered;

    KProfileManager::Instance().updateThreshold(reply->recoverSpinThreshold);
    EventManager::Instance().TriggerEvent(EventKeys::OnShowNextIsland);
    _ctrl->hideQuickButton();
    showEdges(false);
    if (_levelUpBoxController) _levelUpBoxController->Close();
    if (reply->newIslandReward) _levelUpBoxController = LevelUpBoxController::createLevelUpBoxController();
    if (_levelUpBoxController) _levelUpBoxController->setIslandId(reply->islandId);
    co_await arrived;
}

Flow<> PlayerIslandManager::ShowNewIslandFlag(bool animated) {
    const auto view = Resources::load<Template>("Effect/Prefab/new_island_flag");
    if (!view || !_ctrl) co_return;
    // An earlier flag is removed first, so that one at most stands. firstGuide takes the remaining
    // object as a sign that it has already run.
    if (_newIslandFlagAnimObj) _newIslandFlagAnimObj->destroy();
    _newIslandFlagAnimObj =
        view->instantiate(_comingSoonIslandObj ? &*_comingSoonIslandObj : &_ctrl->object());
    // On island 1 without a coming-soon object the flag stands at 0, 0; on island 4 with one, at
    // -1.5, -1.5.
    _newIslandFlagAnimObj->setPosition({islandData.Id == 1 ? 0 : -1.5f, _comingSoonIslandObj ? -1.5f : 0, 0});
    const Ref<Skeleton> flag = _newIslandFlagAnimObj->inChildren<Skeleton>();
    if (animated) {
        if (flag) flag->play("cha");
        AudioManager::Instance().playEffectSound("flag_plant");
        co_await waitUntouched(1.7);
    }
    if (flag) flag->play("idle", true);
}

Flow<> PlayerIslandManager::ShowNewIslandRewardBox(Shared<S2CBuildOrFix> reply) {
    // The member is cleared before the waits, so this box can't be reached through it a second
    // time meanwhile.
    if (const auto box = std::exchange(_levelUpBoxController, nullptr)) {
        const Hold lock = UIManager::Instance().LockTouches();
        const Later<bool> emptied = closed(box);
        box->setNewIslandReward(reply->newIslandReward, {});
        co_await emptied;
    }
    const Items* items = reply->newIslandReward ? &reply->newIslandReward->items : nullptr;
    if (items) {
        const Finish landed =
            EffectManager::Instance().showRewardAnim(*items, ItemChangeReason::NEW_ISLAND_REWARD);
        // The animation has been given the items by now, so the held ones can go before the
        // landing.
        islandReward.reset();
        co_await landed;
    }
    const Later<bool> cardsShown;
    CardManager::Instance().ShowCardPackRewards(reply->cardPackRewards,
                                                [cardsShown] { cardsShown.set(true); });
    co_await cardsShown;
    if (const auto item = randomBuildingIn(items)) co_await showRandomBuildingAnim(item->guid);
}

bool PlayerIslandManager::HasRandomBuilding() const {
    return CanBuild() && randomBuildingIn(KProfileManager::Instance().getBagItemList());
}

void PlayerIslandManager::checkRandomBuilding() {
    if (!randomBuildingFlag || !HasRandomBuilding()) return;
    randomBuildingFlag = false;
    // HasRandomBuilding has just found one, so this isn't null. The guid is copied because the bag
    // can change before the turn comes.
    const auto guid = randomBuildingIn(KProfileManager::Instance().getBagItemList())->guid;
    openInTurn(*this, [this, guid] { run(*this, showRandomBuildingAnim(guid)); });
}

Flow<> PlayerIslandManager::showRandomBuildingAnim(std::int64_t guid) {
    const auto result = co_await IslandWheelController::createAndPop(guid);
    // The item leaves the bag whether or not the wheel gave a result; otherwise HasRandomBuilding
    // would find it again.
    if (Items* bag = KProfileManager::Instance().getBagItemList())
        std::erase_if(*bag, [=](const auto& item) {
            return item && item->itemType == ItemType::RandomBuilding && item->guid == guid;
        });
    if (!result) co_return;

    const Hold lock = UIManager::Instance().LockTouches();
    // The level is stored first, since the building rises from its data in EndWork. Nothing is
    // paid or counted, as this build doesn't pass through the queue.
    StoreLevel(result->type, result->level);
    BeginWork(result->type);
    co_await seconds(1);
    co_await EndWork(result->type, true);
    FlyStar(result->type, result->addedStars);
    co_await seconds(1);
}
