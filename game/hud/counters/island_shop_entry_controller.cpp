/*
 * Shows how many buildings can be upgraded, and points a hand at one when a player on the early
 * islands leaves it undone. Coin changes refresh the number, and the start or end of an activity
 * its island mania mark. The hand has a routine of its own, _waitingForGuide, which
 * ResetWeakGuide() stops before it starts another, so that a single one runs at a time.
 */
#include "game/hud/counters/island_shop_entry_controller.h"

#include "game/activities/boosts/island_mania_activity.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/player_scene.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/hud/leaving.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_manager.h"
#include "game/island/shop/island_shop_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(IslandShopEntryController);

void IslandShopEntryController::started() {
    using Entry = IslandShopEntryController;
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::ItemChanged, {this, &Entry::OnItemChanged});
    events.AddListener(EventKeys::ActivityStart, {this, &Entry::OnActivityChanged});
    events.AddListener(EventKeys::ActivityEnd, {this, &Entry::OnActivityChanged});
    events.AddListener(EventKeys::OpenIslandShop, {this, &Entry::OnPlayerActed});
    events.AddListener(EventKeys::FixBuilding, {this, &Entry::OnPlayerActed});
    // The activity may have started before this listener did, so its state is read once here.
    refreshIslandMania();
}

void IslandShopEntryController::Init(TopUIController& parentCtrl) {
    _parentCtrl = parentCtrl;
    Refresh();
}

void IslandShopEntryController::Show() {
    // Must come first: ResetWeakGuide() starts a wait only for an active object. For the same
    // reason Hide() switches off before it resets, and so only ends the wait.
    object().setActive(true);
    Refresh();
    ResetWeakGuide(0);
}

void IslandShopEntryController::Hide() {
    object().setActive(false);
    ResetWeakGuide(0);
}

void IslandShopEntryController::Refresh() { redPoint->SetNum(IslandHelper::GetCanUpgradeBuildingNum()); }

void IslandShopEntryController::OnClick() {
    if (_parentCtrl) _parentCtrl->OnClickIslandShop();
}

void IslandShopEntryController::OnItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::Coin) Refresh();
}

void IslandShopEntryController::OnActivityChanged(const ActivityIdParam& activity) {
    if (activity.activityType == ActivityType::ISLAND_MANIA) refreshIslandMania();
}

void IslandShopEntryController::refreshIslandMania() {
    islandManiaNode->setActive(IslandManiaActivity::isIslandManiaOpen());
}

void IslandShopEntryController::ResetWeakGuide(double firstLookIn) {
    if (_weakGuideObj) _weakGuideObj->setActive(false);
    // Hiding the hand isn't enough, for a routine that has begun to point switches it on again in
    // each frame.
    _waitingForGuide.stop();
    if (object().isActive()) _waitingForGuide = run(*this, WaitForIdlePlayer(firstLookIn));
}

// Looks once a second, and points when the player could build and a second later still hasn't. The hand stays with the
// building, wherever a window of another shape shows it.
Flow<> IslandShopEntryController::WaitForIdlePlayer(double firstLookIn) {
    // With looks at 0 and 1 seconds that both say yes, the hand comes after 1 second. If the look
    // at 1 second says no, the second loop goes on, and a yes at 2 seconds brings the hand then,
    // without another second to confirm it.
    co_await seconds(firstLookIn);
    while (!CanWeakGuide()) co_await seconds(1);
    do co_await seconds(1);
    while (!CanWeakGuide());
    // Doesn't end by itself and doesn't ask CanWeakGuide() again. Only stopping the routine takes
    // the hand away for good, so whatever should end the pointing has to go through
    // ResetWeakGuide().
    for (;; co_await nextFrame()) ShowWeakGuide();
}

bool IslandShopEntryController::CanWeakGuide() const {
    constexpr int lastIslandWithHand = 2;
    const KProfileManager& player = KProfileManager::Instance();
    if (player.IslandId() > lastIslandWithHand || !object().isShown()) return false;
    if (_parentCtrl && _parentCtrl->DisableClickingIslandShopEntry) return false;

    const PlayerScene* scene = PlayerScene::Current();
    // The hand points at a building of the player's own island, so it waits while another scene is
    // showing.
    if (!scene || scene->ShowingScene() != PlayerScene::ShowingStatus::Island) return false;

    // The first building has a tutorial of its own, and the second leads into that of the equipment.
    const int built = player.Profile()->island->buildingCount;
    // With 0 built there is no hand; with 1 there is; with 2 only after EquipGoBack is finished;
    // from 3 on there is again.
    if (built < 1 || (built == 2 && !GuideUtil::IsGuideFinished(GuideStep::EquipGoBack))) return false;
    // Something must be there to upgrade, and the player must be free to go and not be in the shop
    // already.
    return IslandHelper::GetCanUpgradeBuildingNum() > 0 && Leaving::islandAllows() &&
           !UIManager::Instance().ExistsUI<IslandShopController>();
}

void IslandShopEntryController::ShowWeakGuide() {
    // The hand is copied once, when it is first needed, and from then on only switched on and off.
    // The copy leaves the arrow guide's own hand free for the guides that use it.
    if (!_weakGuideObj) {
        _weakGuideObj = UIGuider::Instance().GetOrCreateArrowGuide().hand->copy(&object());
        _weakGuideObj->setPosition(Vec3(0));
    }
    _weakGuideObj->setActive(true);
    // Set anew on each call, as the place of the building may move on the screen or another
    // building may become the one to upgrade. Without an island the hand keeps its last place.
    if (const auto island = GameManager::Instance().playerIslandManager)
        _weakGuideObj->setWorldPosition(island->getCanUpgradeBuildingPos());
}
