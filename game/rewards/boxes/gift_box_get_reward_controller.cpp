#include "game/rewards/boxes/gift_box_get_reward_controller.h"

#include <algorithm>
#include <utility>

#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(GiftBoxGetRewardController);

void GiftBoxGetRewardController::createAndpopup(Shared<Item> box, Vec3, std::function<void()> callback) {
    const bool opened = box && UIManager::Instance().Open<GiftBoxGetRewardController>(*box, callback);
    if (!opened && callback) callback();
}

void GiftBoxGetRewardController::Open(const Item& box, std::function<void()> callback) {
    logicCanCloseFlag = popupAnimFlag = popupSoundFlag = false;
    UIPopupBase::Open();
    _closeCallback = std::move(callback);
    if (!giftBox) return Close();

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

void GiftBoxGetRewardController::DestroySelf() {
    UIPopupBase::DestroySelf();
    if (const auto callback = std::exchange(_closeCallback, {})) callback();
}
