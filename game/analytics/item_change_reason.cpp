/*
 * Turns an item kind into the text that the log uses for it.
 */
#include "game/analytics/item_change_reason.h"

std::string ItemChangeReason::itemTypeToDes(ItemType itemType) {
    switch (itemType) {
        case ItemType::None: return "none";
        case ItemType::Coin: return "coin";
        case ItemType::Shield: return "shield";
        case ItemType::Spins: return "spin";
        case ItemType::Star: return "star";
        case ItemType::Attack: return "attack";
        case ItemType::Raid: return "raid";
        case ItemType::Gem: return "gem";
        default: break;
    }
    // Kinds outside the switch take the name from itemKind, and one without a name is logged as
    // its number, such as 37.
    const std::string_view name = itemKind(itemType).name;
    return name.empty() ? std::to_string(static_cast<int>(itemType)) : std::string(name);
}
