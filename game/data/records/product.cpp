/*
 * Lists the JSON keys of things on sale. Packs that extend Product run its key list first and then
 * add their own, and each pass, even a writing one, derives productKey from the id again.
 */
#include "game/data/records/product.h"

#include "game/data/records/whole_records.h"

// "a.b.pack" gives "pack". Without a dot, rfind returns npos and npos + 1 wraps to 0, so the whole
// id is kept.
static Str lastPart(const Str& id) { return id.missing() ? id : Str(id.substr(id.rfind('.') + 1)); }

void Product::keys(Keys& key) {
    key("id", id)("price", price)("items", items)("label", label)("discountPercent", discountPercent);
    key("discountText", discountText)("priceText", priceText);
    productKey = lastPart(id);
}

List<int32_t> Product::getItemIdListByType(ItemType itemType) const {
    // Made from an empty vector so that no match gives an empty list, not a missing one.
    List<int32_t> ids{std::vector<int32_t>()};
    for (const auto& item : items) {
        if (item && item->itemType == itemType) ids.push_back(item->itemId);
    }
    return ids;
}

void TriggerProduct::keys(Keys& key) {
    Product::keys(key);
    key("packName", packName)("duration", duration)("countLimit", countLimit);
}

void AchievementProduct::keys(Keys& key) {
    Product::keys(key);
    key("maxPopup", maxPopup)("dayPopup", dayPopup)("islandId", islandId)("openIslandIds", openIslandIds);
    key("firstDuration", firstDuration)("laterDuration", laterDuration)("countLimit", countLimit);
}

void ChestProduct::keys(Keys& key) {
    key("id", id);
    if (key.reading() || WholeRecords::wanted()) key.in("price")("itemCount", price);
    else key("price", price);
    key("item", item);
    productKey = lastPart(id);
}
