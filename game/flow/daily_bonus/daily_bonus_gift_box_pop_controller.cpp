/*
 * Runs a gift box popup as one coroutine: Open prepares the box and starts present, which waits
 * for each movement and tap in turn, then closes the popup. Without a giftBox the popup closes at
 * once.
 */
#include "game/flow/daily_bonus/daily_bonus_gift_box_pop_controller.h"

#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(DailyBonusGiftBoxPopController);

Ref<DailyBonusGiftBoxPopController> DailyBonusGiftBoxPopController::createAndPopup(const Items& items,
                                                                                   int boxIndex,
                                                                                   Vec3 position) {
    return UIManager::Instance().Open<DailyBonusGiftBoxPopController>(items, boxIndex, position);
}

void DailyBonusGiftBoxPopController::Open(const Items& items, int boxIndex, Vec3 position) {
    logicCanCloseFlag = popupAnimFlag = popupSoundFlag = false;
    UIPopupBase::Open();
    if (!giftBox) return Close();
    giftBox->begin(boxIndex);
    run(*this, present(items, position));
}

// The items are taken by value because the flow is still using them after Open, and the caller's
// reference, are gone.
Flow<> DailyBonusGiftBoxPopController::present(Items items, Vec3 fromPos) {
    co_await giftBox->flyIn(fromPos);
    co_await giftBox->tap();
    co_await giftBox->open(items);
    co_await giftBox->tap();
    co_await giftBox->close();
    Close();
}
