/*
 * Runs the gift box popup and its tabs. Open() subscribes to the gift events and starts load();
 * until the manager has its list, _isOpen stays false and refreshUI() and changeTab() do nothing.
 * From then on tab switches, claims and new coupons all end in refreshUI(), which reads the
 * manager afresh and lets fillTable() set the row count. A waiting coupon sits in front of the
 * spins and coins rows, so the table's index is shifted by coupons against the manager's list.
 */
#include "game/social/gifts/gifts_controller.h"

#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/core/event_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/hud/widgets/red_point_controller.h"
#include "game/social/gifts/gift_cells.h"
#include "game/store/packs/coupon_activity.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_color.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(GiftsController);

void GiftsController::createAndPopup(std::function<void()> closeCallback) {
    whenClosed(UIManager::Instance().Open<GiftsController>(), std::move(closeCallback));
}

void GiftsController::Open() {
    UIPopupBase::Open();
    LogManager::Instance().logGiftsShow("menu");
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::GiftChanged, {this, &GiftsController::refreshUI});
    events.AddListener(EventKeys::GiftsCountRefresh, {this, &GiftsController::refreshUI});
    events.AddListener(EventKeys::CloseGift, {this, &GiftsController::Close});
    collectedLabel->object().setActive(false);
    // Greyed until the list has come and refreshUI() can tell whether anything is left to do.
    refreshQuickBtn(false);
    run(*this, load());
}

void GiftsController::DestroySelf() {
    // Takes off what Open() added, or the events would still call a popup that is gone.
    EventManager& events = EventManager::Instance();
    events.RemoveListener(EventKeys::GiftChanged, {this, &GiftsController::refreshUI});
    events.RemoveListener(EventKeys::GiftsCountRefresh, {this, &GiftsController::refreshUI});
    events.RemoveListener(EventKeys::CloseGift, {this, &GiftsController::Close});
    UIPopupBase::DestroySelf();
    // The check manager may be gone before this popup is, so it is used only while it exists.
    if (CheckManager::InstanceExists()) CheckManager::Instance().battlePassShowValueChanged();
}

int GiftsController::getCouponCount() { return CouponActivity::getWaitingCoupon() ? 1 : 0; }

Flow<> GiftsController::load() {
    // If loading fails, the flag stays false and the call below returns at once.
    _isOpen = co_await GiftsManager::Instance().getGiftsList();
    refreshUI();
    every(*this, 1, [this] {
        // Compares with the number last drawn, to catch a coupon that appears or runs out while
        // the box is open. The cards tab draws none and keeps coupons at 0, so without the first
        // test a waiting coupon would redraw it every second.
        if (tabTypes[_tab] != ItemType::Card && coupons != getCouponCount()) refreshUI();
    });
}

void GiftsController::changeTab(std::size_t tab) {
    if (!_isOpen || tab == _tab) return;
    _tab = tab;
    refreshUI();
}

void GiftsController::refreshUI() {
    if (!_isOpen) return;
    GiftsManager& gifts = GiftsManager::Instance();
    const ItemType type = tabTypes[_tab];
    const bool isCards = type == ItemType::Card, locked = isCards && !CardManager::Instance().Unlocked();
    // One index serves tabTypes, the buttons, the tables and the red points, so their order in the
    // layout has to match.
    for (std::size_t tab = 0; tab < tabTypes.size(); ++tab) {
        setAtlasSprite(tabButtons[tab], giftUISpriteAtlas,
                       tab == _tab ? "gifts_tab_select" : "gifts_tab_normal");
        tableViews[tab].object().setActive(tab == _tab && !locked);
        redPointControllers[tab].SetNum(gifts.getGiftCount(tabTypes[tab]));
    }
    lockNode->setActive(locked);
    if (!locked) fillTable();

    quickButton->object().setActive(!isCards);
    collectedLabel->object().setActive(!isCards);
    cardsLabel->setActive(isCards);
    cardsPicture->setActive(isCards && !locked);
    // Cards have neither a daily total nor a quick action, and DailyGift::of() would give them the
    // texts for coins.
    if (isCards) return;
    refreshQuickBtn(!gifts.isAllFinished(type));
    collectedLabel->setText(
        LocaleManager::LFormat(DailyGift::of(type).collected, gifts.getCollectedValue(type)) + " / 100");
}

// A list that has been filled keeps its place.
void GiftsController::fillTable() {
    const ItemType type = tabTypes[_tab];
    // Set before the count and the row callbacks use it. With 1 coupon and 20 rows the table gets
    // 21: index 0 is the coupon and index 1 reads rows[0].
    coupons = type == ItemType::Card ? 0 : getCouponCount();
    const int count = coupons + static_cast<int>(GiftsManager::Instance().getShowList(type).size());
    SimpleLoopScrollView& table = tableViews[_tab];
    // exchange() returns the old value, so Init() runs once for a tab and later calls only change
    // the count.
    if (std::exchange(isCreated[_tab], true)) return table.SetItemCount(count);

    table.heightOf = [this](int index) {
        return (index < coupons ? GiftsCellController::couponSize : GiftsCellController::friendSize).y;
    };
    // The type is captured by value, since _tab may have moved on when a row is drawn; coupons is
    // read through this, so that later changes count.
    table.Init(type == ItemType::Card ? cardRow : friendRow, count, [this, type](SimpleLoopScrollItem& item) {
        auto* cell = item.object().get<GiftsCellController>();
        if (cell && item.Index < coupons) return cell->showCoupon();
        const GiftsManager::GiftRows& rows = GiftsManager::Instance().getShowList(type);
        const auto index = static_cast<std::size_t>(item.Index - coupons);
        // The manager's list can be shorter than when the rows were counted, for instance after a
        // card was claimed.
        if (index >= rows.size()) return;
        if (cell) cell->show(type, rows[index]);
        if (auto* card = item.object().get<GiftsCardCellController>()) card->show(rows[index]);
    });
}

void GiftsController::refreshQuickBtn(bool enabled) {
    quickButton->interactable = enabled;
    quickButton->object().getOrAdd<Image>().setSprite(enabled ? "common_button_green_middle"
                                                              : "common_button_grey_middle");
    quickButtonLabel->color = enabled ? UIColor::GreenButtonColor : UIColor::GreyButtonColor;
    quickButtonLabel->shadowColor =
        enabled ? UIColor::GreenButtonShadowColor : UIColor::GreyButtonShadowColor;
}

Flow<> GiftsController::quickAction() {
    // Tests and sets the flag in one step, so a second tap during the wait ends here.
    if (std::exchange(netFlag, true)) co_return;
    GiftsManager& gifts = GiftsManager::Instance();
    // Kept across the wait, during which the player may change tabs.
    const ItemType type = tabTypes[_tab];
    co_await gifts.quickSend(type);
    netFlag = false;
    refreshUI();
    // Called for its tip, not its result: spins that still wait because the player is full need an
    // explanation.
    if (gifts.getGiftCount(type) > 0) refusesWhenFull(type);
}
