/*
 * Runs a won box through one flow, started by Open(): each stage waits for the one before, and the
 * popup closes itself after the last.
 */
#include "game/rewards/boxes/gift_box_get_reward_controller.h"

#include <algorithm>
#include <utility>

#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(GiftBoxGetRewardController);

void GiftBoxGetRewardController::createAndpopup(Shared<Item> box, Vec3, std::function<void()> callback) {
    whenClosed(box ? UIManager::Instance().Open<GiftBoxGetRewardController>(*box) : nullptr,
               std::move(callback));
}

void GiftBoxGetRewardController::Open(const Item& box) {
    logicCanCloseFlag = popupAnimFlag = popupSoundFlag = false;
    UIPopupBase::Open();
    if (!giftBox) return Close();

    // Box ids count from 1 and box indexes from 0, so id 3 gives index 2; an id of 0 or less also
    // gives index 0.
    giftBox->begin(std::max(box.itemId, 1) - 1, {.infoButtons = true});
    run(*this, present(box.items));
}

Flow<> GiftBoxGetRewardController::present(Items items) {
    co_await giftBox->bounceIn();
    co_await giftBox->open(items);
    co_await giftBox->tap();
    co_await giftBox->close();
    Close();
}
