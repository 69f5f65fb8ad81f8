/*
 * Opens the top-up popups through one template: a product becomes a popup whose Open passes it to
 * offer, which opens the base popup, puts the product on the button and shows the count. Open then
 * sets the picture to suit the product, and for a discount product also the title, the colour and
 * the tip. The caller's callback is tied to the popup's end in that same template.
 */
#include "game/store/shelves/top_ups.h"

#include "game/core/util.h"
#include "game/store/prices.h"
#include "game/store/shelves/shop_look.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(ReplenishController);
REGISTER_COMPONENT(ReplenishGemController);

template <class Popup>
static Ref<Popup> openTopUp(const Shared<Product>& product, std::function<void()> callback) {
    // A null product opens nothing, but whenClosed still gets the null popup with the callback, so
    // callers may pass on a failed lookup unchecked.
    const Ref<Popup> popup = product ? UIManager::Instance().Open<Popup>(product) : nullptr;
    whenClosed(popup, std::move(callback));
    return popup;
}

void TopUpPopup::offer(const Shared<Product>& product) {
    UIPopupBase::Open();
    buyButton->sell(product).close(*this);
    countLabel->setText("+" + Util::toThreeParts(mainItemOf(*product).itemCount));
}

Ref<ReplenishController> ReplenishController::createAndPopup(const Shared<Product>& product,
                                                             std::function<void()> callback) {
    return openTopUp<ReplenishController>(product, std::move(callback));
}

void ReplenishController::Open(const Shared<Product>& product) {
    // The listener holds its own share of the product, so the id can still be read when the
    // purchase comes, even if the store's lists have been replaced by then.
    buyButton->onBought.listen(
        *this, [product] { StoreManager::Instance().cahceOrderContext("vot_pay", product->id); });
    offer(product);
    const ItemType type = mainItemOf(*product).itemType;
    countLabel->setColor(UIUtil::getItemColor(type));
    // Pet goods change the picture but not the title; a type outside both branches leaves title
    // and picture as they were.
    if (type == ItemType::Coin || type == ItemType::Spins) {
        const bool coins = type == ItemType::Coin;
        titleLabel->setText(
            LocaleManager::L(coins ? EnumTextKey::ad_want_coins : EnumTextKey::ad_want_spins));
        setStoreSprite(*moneyImage, coins ? "store_icon_coins4" : "store_icon_spins4");
    } else if (type == ItemType::PetExp || type == ItemType::PetFoodComm) {
        setStoreSprite(*moneyImage, "store_icon_pet4");
    }
    tipBack->setActive(product->discountPercent > 0);
    tipLabel->setText(percentMoreText(product->discountPercent));
}

Ref<ReplenishGemController> ReplenishGemController::createAndPopup(const Shared<Product>& product,
                                                                   std::function<void()> callback) {
    return openTopUp<ReplenishGemController>(product, std::move(callback));
}

void ReplenishGemController::Open(const Shared<Product>& product) {
    offer(product);
    setStoreSprite(*moneyImage, shopImageName("gems", product->productKey));
}
