/*
 * Opens small popups that each sell one group of products on a StoreShelves. Each createAndPopup
 * goes through UIManager, whose Open passes the products to the stall, and the stall's own Open
 * fills the shelves. Stalls that take part in the order context are wrapped in endingContext,
 * which clears it once they have closed.
 */
#include "game/store/shelves/small_stores.h"

#include <ranges>

#include "game/store/shelves/shop_look.h"
#include "game/store/store_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(StoreGemController);
REGISTER_COMPONENT(StoreVotGemController);
REGISTER_COMPONENT(StoreZezizoController);
REGISTER_COMPONENT(StorePetController);

// Ties the order context to the life of the stall. The callback runs first because it may still
// read the context; clearing it earlier would leave nothing to read. An empty callback is allowed,
// and the context is cleared all the same.
template <class Stall>
static Ref<Stall> endingContext(Ref<Stall> stall, std::function<void()> callback) {
    whenClosed(stall, [callback = std::move(callback), store = Ref(StoreManager::Instance())] {
        if (callback) callback();
        if (store) store->clearOrderContext();
    });
    return stall;
}

BuyButton& SmallStore::sellGems(const Products& products, std::size_t index) {
    // The pictures are numbered from 1 and the last one repeats: index 0 gets "store_icon_gems1",
    // and index 5 and all later ones get "store_icon_gems6".
    return sell<StoreCellController>(products[index],
                                     fmt::format("store_icon_gems{}", std::min<std::size_t>(index + 1, 6)));
}

Ref<StoreGemController> StoreGemController::createAndPopup(std::function<void()> callback) {
    return endingContext(UIManager::Instance().Open<StoreGemController>(), std::move(callback));
}

void StoreGemController::Open() {
    UIPopupBase::Open();
    const Products products = StoreManager::Instance().getProducts(ItemType::Gem);
    for (std::size_t i = 0; i < products.size(); ++i) sellGems(products, i);
}

Ref<StoreVotGemController> StoreVotGemController::createAndPopup(const Products& products,
                                                                 std::function<void()> callback) {
    return endingContext(UIManager::Instance().Open<StoreVotGemController>(products), std::move(callback));
}

void StoreVotGemController::Open(const Products& products) {
    UIPopupBase::Open();
    for (std::size_t i = 0; i < products.size(); ++i)
        sellGems(products, i).onBought.listen(*this, [id = products[i]->id] {
            // Written only on a purchase, so a callback that finds no "vot_pay" from this stall
            // knows that it closed without one.
            StoreManager::Instance().cahceOrderContext("vot_pay", id);
        });
}

Ref<StoreZezizoController> StoreZezizoController::createAndPopup(const Products& products) {
    return endingContext(UIManager::Instance().Open<StoreZezizoController>(products), {});
}

void StoreZezizoController::Open(const Products& products) {
    UIPopupBase::Open();
    // Set on opening rather than on buying, so it covers the whole visit; endingContext removes it
    // even if nothing is bought.
    StoreManager::Instance().cahceOrderContext("order_scene", "zezizo");
    for (const auto& product : products | std::views::take(3))
        sell<StoreCellController>(product, shopImageName("coins", product->productKey));
}

Ref<StorePetController> StorePetController::createAndPopup(ItemType itemType, const Products& products) {
    // This stall writes nothing to the order context, so it needs no endingContext.
    return UIManager::Instance().Open<StorePetController>(itemType, products);
}

void StorePetController::Open(ItemType itemType, const Products& products) {
    UIPopupBase::Open();
    // Any type other than PetExp is treated as pet food, in the texts and in the section that the
    // pictures come from.
    const bool exp = itemType == ItemType::PetExp;
    titleLabel->setText(
        LocaleManager::L(exp ? EnumTextKey::pet_xp_boom_title : EnumTextKey::pet_food_boom_title));
    tipLabel->setText(
        LocaleManager::L(exp ? EnumTextKey::pet_xp_boom_desc : EnumTextKey::pet_food_boom_desc));
    for (const auto& product : products)
        sell<StorePetCellController>(product,
                                     shopImageName(exp ? "pet_exp" : "pet_food", product->productKey));
}
