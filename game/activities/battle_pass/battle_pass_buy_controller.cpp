/*
 * Sells the pass in a popup that sums up all its rewards. Open subscribes to store updates and to
 * server replies, so the price and the outcome of a purchase arrive through these listeners. A
 * successful reply updates the events first and then tells the main screen, closes the popup and
 * refreshes the red dot. The popup also closes by itself once the event is no longer open.
 */
#include "game/activities/battle_pass/battle_pass_buy_controller.h"

#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/activities/countdown.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/util.h"
#include "game/net/messages/purchase.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(BattlePassBuyController);
REGISTER_COMPONENT(BattlePassCommonItemController);

// The higher number comes first. Types up to 99 count down from 1000, so type 3 gets 997 and
// precedes type 4 with 996; a type above 99 is its own priority, so type 120 gets 120 and follows
// both.
static int summaryPriority(const Shared<Item>& item) {
    const int type = static_cast<int>(item->itemType);
    switch (item->itemType) {
        case ItemType::WildCard: return 20000;
        case ItemType::DynamicCard: return 19000;
        case ItemType::RandomCard: return 18000;
        case ItemType::Box: return 10000;
        case ItemType::GiftBox: return 9900;
        case ItemType::ItemToActivity: return 9600;
        default: return type > 99 ? type : saturatedDifference(1000, type);
    }
}

// Merges by type, then sorts, then cuts, so that an important type found late in the list still
// makes the ten. Types of equal priority keep the order in which they first appeared.
Items BattlePassBuyController::summarize(const Items& rewards) {
    constexpr std::size_t mostShown = 10;
    Items summary;
    for (const Shared<Item>& reward : rewards) {
        const auto known = std::ranges::find(summary, reward->itemType, &Item::itemType);
        // A new item is made for each type because the amounts are added up in it; adding to the
        // reward itself would change the pass's own rows.
        if (known == summary.end())
            summary.push_back(std::make_shared<Item>(reward->itemType, reward->itemCount));
        else (*known)->itemCount = saturatedSum((*known)->itemCount, reward->itemCount);
    }
    std::ranges::stable_sort(summary, std::greater(), summaryPriority);
    // The minimum matters: resizing a shorter list to ten would pad it with null items, which
    // showSummary dereferences.
    summary.resize(std::min(summary.size(), mostShown));
    return summary;
}

void BattlePassBuyController::createAndPopup(const BattlePassActivity& pass,
                                             BattlePassIntroduceController& mainScreen) {
    UIManager::Instance().Open<BattlePassBuyController>(pass, mainScreen);
}

void BattlePassBuyController::Open(const BattlePassActivity& pass,
                                   BattlePassIntroduceController& mainScreen) {
    backAlpha = 210;
    UIPopupBase::Open();
    _activity = pass;
    _controller = mainScreen;
    StoreManager::Instance().handRepliesTo(*this, Product::BattlePass);
    EventManager::Instance().AddListener(EventKeys::S2CProtoEvent,
                                         {this, &BattlePassBuyController::onPurchaseReply});
    EventManager::Instance().AddListener(EventKeys::OnStoreUpdate,
                                         {this, &BattlePassBuyController::refreshPrice});
    showTimeLeft(*timeLabel, pass, EnumTextKey::event_time_left);
    everySecond(*this, [this] {
        if (!_activity || !_activity->isOpen()) Close();  // there is nothing left to sell
    });
    showSummary(pass);
    refreshPrice();
    titleImage->setSprite(pass.getSpriteByName("battle_pass_title2"));
    titleImage->setNativeSize();
    tipImage->setSprite(pass.getSpriteByName("battle_pass_box"));
    tipImage->setNativeSize();
}

void BattlePassBuyController::showSummary(const BattlePassActivity& pass) {
    // Without a cell template the summary is left out, but the rest of the popup still opens.
    if (!itemView.get()) return;
    const Items summary = summarize(pass.getAllRewards());
    // Keeps it to two rows: up to 8 items in fours, 9 or 10 in fives.
    layoutGroup->columns = summary.size() > 8 ? 5 : 4;
    for (const Shared<Item>& item : summary) {
        Object& cell = itemView.get()->instantiate(&layoutGroup->object());
        cell.setScale(0.9f);
        cell.getOrAdd<BattlePassCommonItemController>().setItem(*item, pass);
    }
}

// When the store has no such product yet, the button stays as it is until OnStoreUpdate brings
// another call.
void BattlePassBuyController::refreshPrice() {
    if (const auto product = StoreManager::Instance().getBattlePassProduct()) buyButton->sell(product);
}

void BattlePassBuyController::onPurchaseReply(const s2cProtoParam& handed) {
    // The listener hears other replies too: the cast gives null for these, and purchases of other
    // products are dropped by their type.
    const auto reply = std::dynamic_pointer_cast<S2CVerifyPurchase>(handed.s2cProto);
    const auto product = reply ? StoreManager::Instance().getProductById(reply->productId) : nullptr;
    if (!product || product->productType != Product::BattlePass) return;
    if (!reply->Succeed()) {
        // The popup stays open after a refusal, so the player can try again.
        NoticeController::Show("", reply->showErrorMsg());
        return;
    }
    // Has to come first: the main screen and the red dot read the record that it brings.
    ActivityManager::Instance().updateActivitys(reply->activityList);
    if (_controller) _controller->onActivePassOver();
    Close();
    EventManager::Instance().TriggerEvent(EventKeys::RefreshBattlePassRedDot);
    // The id is still known if the event has gone in the meantime; the badge count is then logged
    // as 0.
    LogManager::Instance().logPassPay(_activity.id(), _activity ? _activity->getTotalCollectCount() : 0);
}

// Boxes and tickets differ by their id, which a sum doesn't have: the pass has a picture for each of the two.
void BattlePassCommonItemController::setItem(const Item& item, const BattlePassActivity& pass) {
    const ItemType type = item.itemType;
    rewardImage->setSprite(type == ItemType::ItemToActivity
                               ? pass.getSpriteByName("battle_pass_activity_item_icon")
                           : type == ItemType::Box ? pass.getSpriteByName("battle_pass_box_icon")
                                                   : UIUtil::getItemSprite(type));
    rewardLabel->color = UIUtil::getItemColor(type);
    rewardLabel->setText(Util::formatNumber(item.itemCount));
}
