/*
 * Builds the store's scrolling list from title rows and shelves of up to three cells, and fills
 * the product cells. The member shelf points to the row being filled; while it is null, the next
 * cell opens a new row. Product cells first run the shared show, which binds the buy button, the
 * picture and the ribbon, and then write their own labels.
 */
#include "game/store/shelves/store_shelves.h"

#include "game/core/util.h"
#include "game/store/prices.h"
#include "game/store/shelves/shop_look.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(StoreShelves);
REGISTER_COMPONENT(StoreCellController);
REGISTER_COMPONENT(StorePetCellController);

Object& StoreShelves::addTitle(std::string_view sprite, std::string text) {
    // Ends the current shelf, so that the next cell lands below this title even if the shelf above
    // still has room.
    shelf = nullptr;
    Object& title = addRow(titleView, *rows);
    title.setName(std::string(sprite));
    setStoreSprite(title.getOrAdd<Image>(), sprite);
    if (Text* label = title.inChildren<Text>()) label->setText(std::move(text));
    return title;
}

Object& StoreShelves::placeCell(Kind kind) {
    constexpr int cellsAShelf = 3;
    constexpr float cellDistance = 204;
    if (!shelf || cellsOnShelf == cellsAShelf) {
        shelf = addRow(shelfView, *rows);
        cellsOnShelf = 0;
    }
    Object& cell = addRow(cellViews[kind], *shelf);
    // Cells are centred on the middle one: the three stand at x = -204, 0 and 204, and a fourth
    // starts a new shelf. The height comes from the cell's own layout.
    cell.setPosition({cellDistance * static_cast<float>(cellsOnShelf++ - 1), cell.position().y, 0});
    return cell;
}

void StoreShelves::clear() {
    rows->destroyChildren();
    // The row it pointed to is being destroyed. cellsOnShelf needs no reset, as a null shelf makes
    // placeCell start again from zero.
    shelf = nullptr;
}

void StoreShelves::scrollTo(const Object& title) {
    LayoutGroup& layout = rows->getOrAdd<LayoutGroup>();
    // Rows added just now get their places only when the layout is rebuilt, and the title's
    // position is read right after.
    layout.rebuild();
    // The distance from the top of the list down to the title's upper edge. With the list's top at
    // 0, a title at y = -500 reaching 40 above its origin gives 460; a top padding of 20 makes the
    // scroll target 440.
    const float top = rows->rect().max.y - title.position().y - title.rect().max.y;
    object().getOrAdd<ScrollView>().scrollTo({0, top - layout.paddingTop});
}

void ProductCell::show(const Shared<Product>& product, std::string_view imageName) {
    // These are the values of the product's label field. With any other value the ribbon is
    // hidden, though its sprite and text are still set below.
    enum { BestOffer = 1, Popular };
    buyButton->sell(product);
    setStoreSprite(*productImage, imageName);
    const bool best = product->label == BestOffer;
    discountImage->object().setActive(best || product->label == Popular);
    setStoreSprite(*discountImage, best ? "store_bestoffer" : "store_popular");
    flagLabel->setText(LocaleManager::L(best ? EnumTextKey::store_best_offer : EnumTextKey::store_popular));
}

void StoreCellController::setProductData(const Shared<Product>& product, std::string_view imageName,
                                         int couponPercent) {
    show(product, imageName);
    // A product without items yields an item of type None and count 0, which ends up on the spins
    // card like everything that is neither coins nor gems.
    const ItemType type = mainItemOf(*product).itemType;
    const std::int64_t count = mainItemOf(*product).itemCount;
    setStoreSprite(*card, type == ItemType::Coin  ? "store_card_coins"
                          : type == ItemType::Gem ? "store_card_gems"
                                                  : "store_card_spins");
    // The title shows the count with the coupon included, and the smaller label the plain count,
    // struck through. 200 gems with a 50 % coupon read 300 above a struck 200. With no coupon the
    // count stays unchanged and the label carries the product's discount text.
    titleLabel->setText(UIUtil::getItemCountValue(type, withPercentMore(count, couponPercent)));
    titleLabel->setColor(UIUtil::getItemColor(type));

    const bool coupon = couponPercent != 0;
    discountLabel->setText(coupon ? UIUtil::getItemCountValue(type, count)
                                  : std::string(product->discountText));
    struckLine->setActive(coupon);
    couponNode->setActive(coupon);
    if (coupon)
        couponLabel->setText(
            LocaleManager::LFormat(EnumTextKey::common_count_more1, LocaleManager::Percent(couponPercent)));
}

void StorePetCellController::setProductData(const Shared<Product>& product, std::string_view imageName) {
    show(product, imageName);
    const bool boom = product->productType == Product::Boom;
    for (const auto& item : product->items) {
        // Null items and goods of other kinds are skipped, so extras in the product do not disturb
        // the two pet labels.
        if (!item || (item->itemType != ItemType::PetExp && item->itemType != ItemType::PetFoodComm))
            continue;
        const bool exp = item->itemType == ItemType::PetExp;
        const std::string count = Util::toThreeParts(item->itemCount);
        Text& label = exp ? *expLabel : *foodLabel;
        label.object().setActive(true);
        label.setText(
            boom ? "+" + count
                 : LocaleManager::LFormat(exp ? EnumTextKey::store_xp : EnumTextKey::store_food, count));
        if (!boom) continue;
        label.fontSize = 38;  // it has the head of the card to itself
        label.object().setSize({164, 46});
        label.object().setPosition({0, 100, 0});
    }
    // The badge needs a boom product with a percentage above zero; its text is set either way.
    discountNode->setActive(boom && product->discountPercent > 0);
    discountLabel->setText(percentMoreText(product->discountPercent));
}
