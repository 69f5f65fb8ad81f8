/*
 * Shows the boxes that spare cards can buy and acts on a tap by the box's state: it opens the
 * trade, skips the wait for coins, offers more coins or shows a tip. A cell asks CardManager for
 * that state on a refresh and again on a tap, and does not keep it. A skip runs apart from the
 * popup, writes its result to the profile and then refreshes the cell if that still exists. The
 * list closes on CardTradeOver, which the trade popup sends.
 */
#include "game/cards/trade/card_for_chest_buy_controller.h"

#include <algorithm>

#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/trade/card_for_chest_controller.h"
#include "game/cards/views/card_tips.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/widgets/countdown.h"
#include "game/net/messages/store.h"
#include "game/net/net_error_code.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/store/shelves/top_ups.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(CardForChestBuyCellController);
REGISTER_COMPONENT(CardForChestBuyController);

// One at a time, also across popups: a second request for a skip is answered like the first.
static Routine runningSkip;

void CardForChestBuyController::createAndPopup() { UIManager::Instance().Open<CardForChestBuyController>(); }

void CardForChestBuyController::Open() {
    UIPopupBase::Open();
    EventManager::Instance().AddListener(EventKeys::CardTradeOver, {this, &UIPopupBase::Close});
    starLabel->setText(
        LocaleManager::LFormat(EnumTextKey::exchange_card_desc3, CardManager::Instance().getSpareCardStar()));
    const auto& boxes = TableManager::getCardForChestCfg();
    // Cells and boxes are matched by position. A cell without a box is hidden, and a box beyond
    // the last cell is not shown.
    for (std::size_t i = 0; i < cellList.size(); ++i) {
        if (i < boxes.size()) cellList[i].init(static_cast<int>(i), boxes[i]);
        else cellList[i].object().setActive(false);
    }
    LogManager::Instance().logCardRecycleEnter();
}

// The trade popup uses it too, so a box looks the same in both places.
RewardItemController& CardForChestBuyController::placeBox(Object& parent, int boxId) {
    auto& box =
        RewardItemController::createRewardItem(parent, std::make_shared<Item>(ItemType::Box, 1, boxId));
    box.infoNode->setActive(false);
    return box;
}

void CardForChestBuyCellController::init(int boxIndex, Shared<TableCardsForChest> box) {
    index = boxIndex;
    itemChest = std::move(box);
    rewardItem = CardForChestBuyController::placeBox(*boxNode, itemChest->boxId);
    starLabel->setText(std::to_string(itemChest->costStars));
    lockLabel->setText(LocaleManager::LFormat(EnumTextKey::card_unlock_island, itemChest->islandStart));
    // A wait can end while the popup is open, so the view is read again each second.
    everySecond(*this, [this] { refreshButton(); });
}

void CardForChestBuyCellController::refreshButton() {
    using enum CardManager::BoxState;
    const CardManager::BoxState state = CardManager::stateOf(*itemChest);
    // Waiting counts as ready here because the button then sells the skip; in WaitingWithoutSkip a
    // tap only gets a tip.
    CardScreens::showReady(*buyButton, state == Ready || state == Waiting);
    lockLabel->object().setActive(state == Locked);
    exchangeNode->setActive(state == Ready || state == WaitingWithoutSkip);
    buyNode->setActive(state == Waiting);
    timeNode->setActive(state == Waiting || state == WaitingWithoutSkip);
    lockImage->setActive(state != Ready);
    rewardItem->setOpacity(state == Ready ? 255 : 150);

    const auto wait = KProfileManager::Instance().getCardForChestInfo(itemChest->boxId);
    coinLabel->setText(Util::formatNumber(wait->skipCost));
    timeLabel->setText(clockText(timeUntil(wait->cd)));
}

void CardForChestBuyCellController::onClick() {
    using enum CardManager::BoxState;
    // The view may be up to a second old, so the tap goes by the state of this moment.
    switch (CardManager::stateOf(*itemChest)) {
        case Locked: return;
        case Waiting: return skipOrTopUp();
        case WaitingWithoutSkip:
            return CardMoveTipsController::createAndPopup(
                NetErrorCode::getDescription(NetErrorCode::CardForChestError::RECYCLE_NOT_ALLOWED),
                buyButton->object().worldPosition() + Vec3(0, 0.5f, 0), CardMoveTipsController::Above);
        case Ready:
            CardForChestController::createAndPopup(index);
            LogManager::Instance().logCardRecycleSelectChest(itemChest->boxId,
                                                             CardManager::Instance().getSpareCardStar());
    }
}

void CardForChestBuyCellController::skipOrTopUp() {
    const int cost = KProfileManager::Instance().getCardForChestInfo(itemChest->boxId)->skipCost;
    // Exactly the cost is enough. With fewer coins and no fitting offer the tap does nothing.
    if (KProfileManager::Instance().Coins() >= cost) {
        // Run on the CardManager and not on the cell, so closing the list does not end the
        // request.
        if (!runningSkip.isRunning())
            runningSkip = run(CardManager::Instance(), buyChestCD(this, itemChest->boxId, cost));
    } else if (const auto offer = StoreManager::Instance().getDiscountProduct(ItemType::Coin, cost)) {
        StoreManager::Instance().cahceOrderContext("order_scene", "card_for_chest");
        ReplenishController::createAndPopup(offer, [] { StoreManager::Instance().clearOrderContext(); });
    }
}

// What the server books reaches the profile, whether or not the list is still open.
Flow<> CardForChestBuyCellController::buyChestCD(Ref<CardForChestBuyCellController> cell, int boxId,
                                                 int costCoins) {
    C2SSkipCDForChest skip;
    skip.boxId = boxId;
    LogManager::Instance().logCardRecycleSkipCD(skip.boxId, costCoins);
    const auto answer = co_await requestUntilAnswered<S2CSkipCDForChest>(skip);
    // After a failure neither the coins nor the box change in the profile.
    if (!answer.succeeded()) {
        NoticeController::Show("", answer.errorText());
        co_return;
    }
    // The price noted at the tap is taken, the same that was logged.
    KProfileManager::Instance().CostCoins(costCoins, "card_for_chest");
    KProfileManager::Instance().updateCardsForChestInfo(answer->boxId, answer->cardsForChestInfo);
    // Comes last, since refreshButton reads the wait from the profile; the cell may be gone by
    // now.
    if (cell) cell->refreshButton();
}
