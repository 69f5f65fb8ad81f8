/*
 * Shows the bought items in a popup and, after Collect, runs a coroutine on StoreManager that
 * announces the purchase, flies the goods and closes the popup. Open fills the fields and books
 * the items in an OnTheWay, which onClickCollect later hands over to collectPurchase along with
 * the rest. When no popup can be opened, createAndPopup starts the same coroutine directly, so the
 * purchase events are sent all the same.
 */
#include "game/store/store_reward_controller.h"

#include "game/analytics/item_change_reason.h"
#include "game/app/scenes/player_scene.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/store/store_controller.h"
#include "game/store/store_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(StoreRewardController);

// It belongs to the manager: what is paid for arrives, whatever becomes of the popup.
static Flow<> collectPurchase(Ref<UIPopupBase> popup, Items items, std::string productId, Rewards rewards,
                              bool onSlot, std::shared_ptr<OnTheWay> booked) {
    EventManager& events = EventManager::Instance();
    if (PlayerScene* scene = PlayerScene::Current();
        onSlot && scene && scene->ShowingScene() == PlayerScene::ShowingStatus::Island) {
        if (popup) popup->HideMask();
        events.TriggerEvent(EventKeys::CloseFirstCharge);
        // Both the slot's arrival and a three-second timer can set this, so a switch that never
        // reports back can't hold up the purchase events.
        const Later<bool> switched;
        scene->ShowSlot(true, [switched] { switched.set(true); });
        after(StoreManager::Instance(), 3, [switched] { switched.set(false); });
        co_await switched;
    }

    PurchaseEventParam purchase;
    purchase.productId = productId;
    events.TriggerEvent(EventKeys::OnPurchaseSuccess, purchase);
    if (const auto store = StoreManager::Instance().storeUI) store->Close();
    const Finish landed = EffectManager::Instance().showRewardAnim(items, ItemChangeReason::PURCHASE,
                                                                   {.cardPackRewards = rewards});
    // The booking is let go once the flight has started, not when it lands. Without a popup it is
    // null and this does nothing.
    booked.reset();
    co_await landed;
    events.TriggerEvent(EventKeys::OnPurchaseAnimOver, purchase);
    // Asked again, because the popup may have gone during the waits above.
    if (popup) popup->Close();
}

void StoreRewardController::createAndPopup(const Items& items, const std::string& productId,
                                           std::function<void()> closeCallback, const Rewards& rewards) {
    const auto popup = UIManager::Instance().Open<StoreRewardController>(items, productId, rewards);
    if (!popup)
        run(StoreManager::Instance(), collectPurchase(nullptr, items, productId, rewards, false, nullptr));
    whenClosed(popup, std::move(closeCallback));
}

void StoreRewardController::Open(Items items, std::string id, Rewards rewards) {
    logicCanCloseFlag = false;
    backAlpha = 200;
    UIPopupBase::Open();
    // Has to come before the move below, which takes the content out of `items`.
    booked = std::make_shared<OnTheWay>(items);
    storeItems = std::move(items);
    productId = std::move(id);
    storeRewards = std::move(rewards);
    const Shared<Product> first = StoreManager::Instance().getFirstChargeProduct();
    // Without a first-charge product this stays false, and Collect then skips the switch to the
    // slot.
    isFirstProduct = first && first->id == productId;
    EventManager::Instance().AddListener(EventKeys::PurchaseEndSwitchToSlot,
                                         {this, &StoreRewardController::onClickCollect});
    if (storeItems.empty()) Close();
    else RewardGrid::show(*contentNode, storeItems);
}

void StoreRewardController::onClickCollect() {
    // The button and the PurchaseEndSwitchToSlot event both lead here; the flag lets only the
    // first through. A closing popup returns before the flag is touched.
    if (IsClosing() || std::exchange(onceFlag, true)) return;
    FakeHide(false);
    ShowMask();  // light enough to see the goods land
    // The exchange empties the field, so from here on the booking's life depends on the coroutine
    // and not on the popup.
    run(StoreManager::Instance(), collectPurchase(this, storeItems, productId, storeRewards, isFirstProduct,
                                                  std::exchange(booked, nullptr)));
}
