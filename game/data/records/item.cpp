/*
 * Puts items into words for spin results and logs, and copies them in depth. The shared constants
 * at the top are handed out by pointer, so code that wants to alter one has to take a copy first.
 */
#include "game/data/records/item.h"

#include <fmt/format.h>

#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/ui/locale/locale_manager.h"

const Shared<Item> Item::ITEM_NONE = std::make_shared<Item>(ItemType::None, -1);
const Shared<Item> Item::ITEM_SHIELD = std::make_shared<Item>(ItemType::Shield, 1);
const Shared<Item> Item::ITEM_SPINS = std::make_shared<Item>(ItemType::Spins, 10);
const Shared<Item> Item::ITEM_ATTACK = std::make_shared<Item>(ItemType::Attack, 1);
const Shared<Item> Item::ITEM_RAID = std::make_shared<Item>(ItemType::Raid, 1);

std::string Item::DisplayText(int32_t bet) const {
    using enum EnumTextKey;
    // Saturates, so a large count times a large bet stays at the limit instead of wrapping round.
    const int64_t amount = saturatedProduct(itemCount, bet);
    const auto counted = [&](EnumTextKey word) {
        return fmt::format("{} {}", amount, LocaleManager::L(word));
    };
    switch (itemType) {
        case ItemType::Coin: return Util::toThreeParts(amount);
        // 1 shield at bet 1 takes the singular, at bet 3 the plural.
        case ItemType::Shield: return counted(amount > 1 ? slot_result_shields : slot_result_shield);
        case ItemType::Spins: return counted(slot_result_spins);
        case ItemType::Attack: return LocaleManager::L(slot_result_attack);
        case ItemType::Raid: return LocaleManager::L(slot_result_raid);
        default: return "";
    }
}

std::string Item::toString() const {
    const auto name = itemKind(itemType).name;
    // A kind without a table row is printed by its number.
    return name.empty() ? fmt::format("[{},{},{}]", static_cast<int32_t>(itemType), itemCount, itemId)
                        : fmt::format("[{},{},{}]", name, itemCount, itemId);
}

Shared<Item> Item::copyItem(const Shared<Item>& src) {
    if (!src) return nullptr;
    auto copy = std::make_shared<Item>(*src);
    // The record's copy still shares its sub-items with the source, so they are replaced by copies
    // of their own; the recursion ends at items that hold none.
    copy->items = copyItems(src->items);
    return copy;
}

Items Item::copyItems(const Items& src) {
    auto copies = src;
    // Null entries stay null and keep their places.
    for (auto& item : copies) item = copyItem(item);
    return copies;
}
