/*
 * Keeps one product's price label up to date and turns store-wide purchase events into signals for
 * that product alone. Store updates and each change of product or strike-out data lead to the same
 * repaint, so the order of the chained setup calls doesn't matter. A popup hooks its hiding and
 * closing to the two signals, which fire only when the event's product id matches.
 */
#include "game/store/buy_button.h"

#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/store/prices.h"
#include "game/store/store_manager.h"
#include "game/ui/ui_popup_base.h"

REGISTER_COMPONENT(BuyButton);

// Reuses a button component already on the label's object, so a second call only points it at the
// label again.
BuyButton& BuyButton::of(Text& priceLabel) {
    BuyButton& button = priceLabel.object().getOrAdd<BuyButton>();
    button.priceLabel = Ref<Text>(priceLabel);
    return button;
}

void BuyButton::created() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnStoreUpdate, {this, &BuyButton::refreshLocalizedPrice});
    events.AddListener(EventKeys::OnPurchaseSuccess, {this, &BuyButton::onPurchaseSuccess});
    events.AddListener(EventKeys::OnPurchaseAnimOver, {this, &BuyButton::onPurchaseAnimOver});
}

BuyButton& BuyButton::sell(Shared<Product> product) {
    product_ = std::move(product);
    refreshLocalizedPrice();
    return *this;
}

BuyButton& BuyButton::strikeOut(Text& originLabel, std::int32_t percentMore) {
    originLabel_ = originLabel;
    percentMore_ = percentMore;
    refreshLocalizedPrice();
    return *this;
}

BuyButton& BuyButton::hideAndClose(UIPopupBase& popup) {
    // The popup is only hidden at purchase and closes once the purchase animation is over.
    onBought.listen(popup, [&popup] { popup.FakeHide(true); });
    onDelivered.listen(popup, [&popup] { popup.Close(); });
    return *this;
}

BuyButton& BuyButton::close(UIPopupBase& popup) {
    onBought.listen(popup, [&popup] { popup.Close(); });
    return *this;
}

void BuyButton::buy() { StoreManager::Instance().buyProduct(product_); }

void BuyButton::refreshLocalizedPrice() {
    // Store updates and `strikeOut` may come before `sell`; their values wait until there is a
    // product.
    if (!product_) return;
    const Billing::Product* local = StoreManager::Instance().getLocalizedProduct(product_->id);
    const std::string& price = local ? local->localizedPriceString : product_->priceText;
    priceLabel->setText(price);
    if (!originLabel_) return;
    // An empty original price switches its label off, and a later refresh can switch it on again.
    const std::string origin =
        originPriceText(price, local ? local->localizedCents : product_->price, percentMore_);
    originLabel_->setText(origin);
    originLabel_->object().setActive(!origin.empty());
}

void BuyButton::onPurchaseSuccess(const PurchaseEventParam& purchase) {
    if (product_ && product_->id == purchase.productId) onBought();
}

void BuyButton::onPurchaseAnimOver(const PurchaseEventParam& purchase) {
    if (product_ && product_->id == purchase.productId) onDelivered();
}
