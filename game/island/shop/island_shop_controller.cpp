/*
 * Runs the shop of the player's island: Open fills a row for each building type, a timer keeps the
 * rows up to date, and Close ends it all. On the first island with nothing built it guides the
 * player instead: no timer runs, and ShowOver points an arrow at the first row's button. _showId
 * marks the present state of the buttons, and the rows send it along with what they buy or fix.
 */
#include "game/island/shop/island_shop_controller.h"

#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/island/island_loader_base.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"

REGISTER_COMPONENT(IslandShopController);
REGISTER_COMPONENT(IslandWelcomeController);

void IslandShopController::Open(Shared<TableIsland> islandTable, Ref<Atlas> atlas) {
    _islandTable = std::move(islandTable);
    _atlas = atlas;
    const Island& island = *KProfileManager::Instance().Profile()->island;
    // Settled before the rows are set up, because their Init asks IsGuiding to hold back all but
    // the house.
    _guiding = island.id == 1 && island.buildingCount == 0;
    _showId = std::to_string(TimeUtil::getTimeStamp());
    for (BuildingType type : buildingTypes) items[static_cast<int>(type)].Init(type, *this);
    refreshQuickBuild();
    UIPopupBase::Open();

    if (_guiding) LogManager::Instance().LogNewGuideBuy();
    else _timer = every(*this, 0.3, [this] { Refresh(); });
    EventManager::Instance().AddListener(EventKeys::CloseFirstCharge, {this, &IslandShopController::Close});
    EventManager::Instance().TriggerEvent(EventKeys::OpenIslandShop);
}

void IslandShopController::ShowOver() {
    UIPopupBase::ShowOver();
    Object* buy = items[0].object().findBelow("btnBuy");
    // The arrow waits for the popup to be fully shown, and doesn't come if it is closing already.
    if (!_guiding || !buy || IsClosing()) return;
    // Takes away the close button, so that the player stays with the purchase the arrow points at.
    btnClose->setActive(false);
    UIGuider::Instance().GetOrCreateArrowGuide().Show(*buy, true);
    pointing = true;
}

void IslandShopController::Close() {
    UIPopupBase::Close();
    _timer.cancel();
    // The guide step counts as finished only if the arrow was shown. The exchange also keeps a
    // second Close from finishing it again.
    if (!std::exchange(pointing, false)) return;
    UIGuider::Instance().GetOrCreateArrowGuide().Hide();
    GuideUtil::SetGuideFinished(GuideStep::IslandShop);
}

Ref<Sprite> IslandShopController::IconOf(BuildingType type, int level) const {
    return _atlas ? _atlas->sprite(IslandLoaderBase::IconName(_islandTable->name, type, level)) : nullptr;
}

void IslandShopController::Refresh() {
    for (const auto& item : items) {
        // The state is read before and after, as the row's Refresh may change it. A row that goes
        // from Buy to BuyQueued gives the shop a new id.
        const auto before = item->GetBuyBtnState();
        item->Refresh();
        if (item->GetBuyBtnState() != before) _showId = std::to_string(TimeUtil::getTimeStamp());
    }
}

void IslandShopController::refreshQuickBuild() {
    const GameManager& game = GameManager::Instance();
    background->setSize({background->size().x, game.isQuickBuildUnlock() ? 1020 : 963});
    quickBuildNode->setActive(game.isQuickBuildUnlock());
    onNode->setActive(game.isQuickBuildAccess());
    offNode->setActive(!game.isQuickBuildAccess());
}

void IslandShopController::onClickQuickBuild() {
    LocalStorage::SetInt(LocalStorage::Key::QuickBuild, GameManager::Instance().isQuickBuildAccess() ? 0 : 1);
    // Comes after the storing, since it asks GameManager anew which switch to show.
    refreshQuickBuild();
    EventManager::Instance().TriggerEvent(EventKeys::RefreshQuickBuild);
}
