#pragma once

#include <functional>

#include "game/store/shelves/store_shelves.h"
#include "game/ui/ui_popup_base.h"

// A stall with one kind of product, for a player who runs short outside the store. It closes when one is bought.
class SmallStore : public UIPopupBase {
public:
    using Products = List<Shared<Product>>;

protected:
    template <class Cell>
    BuyButton& sell(const Shared<Product>& product, std::string_view imageName) {
        Cell& cell = shelves->addCell<Cell>();
        cell.setProductData(product, imageName);
        return cell.buyButton->close(*this);
    }
    BuyButton& sellGems(const Products& products, std::size_t index);

    Field<StoreShelves> shelves{this, "shelves"};
};

// The callbacks run when the stall has gone, bought or not, and still see the purchase context.
class StoreGemController : public SmallStore {
public:
    static Ref<StoreGemController> createAndPopup(std::function<void()> callback = {});
    void Open();
};

// The voyage's own gems. The context's "vot_pay" names what was bought.
class StoreVotGemController : public SmallStore {
public:
    static Ref<StoreVotGemController> createAndPopup(const Products& products,
                                                     std::function<void()> callback);
    void Open(const Products& products);
};

// The first three products of the quest slot.
class StoreZezizoController : public SmallStore {
public:
    static Ref<StoreZezizoController> createAndPopup(const Products& products);
    void Open(const Products& products);
};

// The discount products of pet XP, or of pet food.
class StorePetController : public SmallStore {
public:
    static Ref<StorePetController> createAndPopup(ItemType itemType, const Products& products);
    void Open(ItemType itemType, const Products& products);

private:
    Field<Text> titleLabel{this, "title"};
    Field<Text> tipLabel{this, "tipLabel"};
};
