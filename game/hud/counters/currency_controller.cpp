/*
 * Shows the player's coins and leads to the store. Each refresh reads the total from the profile
 * and takes no amount from the event, so a change that went unnoticed is made up for by the next
 * one.
 */
#include "game/hud/counters/currency_controller.h"

#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/leaving.h"
#include "game/hud/top_ui_controller.h"
#include "game/store/store_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"

REGISTER_COMPONENT(CurrencyController);

void CurrencyController::started() {
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &CurrencyController::OnItemChanged});
    // The first number appears at once; only later changes are counted up to.
    RefreshCoin(false);
}

void CurrencyController::OnItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType == ItemType::Coin) RefreshCoin(true);
}

void CurrencyController::RefreshCoin(bool animate) {
    const std::int64_t coins = KProfileManager::Instance().Coins();
    if (animate) numText->countTo(coins);
    else numText->show(coins);
}

void CurrencyController::SetCanClick(bool canClick) {
    _canClick = canClick;
    moreImage->setActive(canClick);
}

void CurrencyController::OnClick() {
    const TopUIController* bar = TopUIController::Current();
    // A missing top bar doesn't block the tap; only one that is guiding the swipe does.
    if (!_canClick || (bar && bar->GuidingSwipeToIsland()) || !Leaving::slotAllows()) return;
    if (!GuideUtil::IsGuideFinished(GuideStep::Spin) || !Leaving::islandAllows() ||
        !Leaving::questSlotAllows())
        return;
    // Hidden only after all the tests, so a tap that is turned away leaves a running guide in
    // place.
    UIGuider::Instance().Hide();
    StoreController::createAndPopup(StoreController::OpenType::Top, {}, Leaving::onReturning());
}
