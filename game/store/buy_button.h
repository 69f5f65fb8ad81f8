#pragma once

#include "engine/widgets/widgets.h"
#include "game/data/records/product.h"

class UIPopupBase;
struct PurchaseEventParam;

// Sells one product for money: shows the server's price, then the phone's, and starts the purchase.
//
//   <Use template="BuyButton" name="buyButton"/>   <Use template="StruckPrice" name="originLabel"/>
//   buyButton->sell(product).strikeOut(*originLabel, product->discountPercent).hideAndClose(*this);
//
// For a button of another look: BuyButton::of(priceLabel).sell(product), and `buy` on its click.
class BuyButton : public Component {
public:
    static BuyButton& of(Text& priceLabel);

    BuyButton& sell(Shared<Product> product);                           // again for the next one
    BuyButton& strikeOut(Text& originLabel, std::int32_t percentMore);  // hidden when there is no such price
    BuyButton& hideAndClose(UIPopupBase& popup);                        // on `onBought` and on `onDelivered`
    BuyButton& close(UIPopupBase& popup);                               // on `onBought`

    void buy();
    const Shared<Product>& product() const { return product_; }

    Signal<> onBought;     // the player has collected this product
    Signal<> onDelivered;  // and its goods have landed

    void created() override;

private:
    void refreshLocalizedPrice();
    void onPurchaseSuccess(const PurchaseEventParam& purchase);
    void onPurchaseAnimOver(const PurchaseEventParam& purchase);

    OptionalField<Text> priceLabel{this, "label"};
    Action clickBuy{this, "buy", [this] { buy(); }};
    Shared<Product> product_;
    Ref<Text> originLabel_;
    std::int32_t percentMore_ = 0;
};
