#include "game/data/records/item.h"

#include <fmt/format.h>

const Shared<Item> Item::ITEM_NONE = std::make_shared<Item>(ItemType::None, -1);
const Shared<Item> Item::ITEM_SHIELD = std::make_shared<Item>(ItemType::Shield, 1);
const Shared<Item> Item::ITEM_SPINS = std::make_shared<Item>(ItemType::Spins, 10);
const Shared<Item> Item::ITEM_ATTACK = std::make_shared<Item>(ItemType::Attack, 1);
const Shared<Item> Item::ITEM_RAID = std::make_shared<Item>(ItemType::Raid, 1);

std::string Item::toString() const {
    const auto name = itemKind(itemType).name;
    return name.empty() ? fmt::format("[{},{},{}]", static_cast<int32_t>(itemType), itemCount, itemId)
                        : fmt::format("[{},{},{}]", name, itemCount, itemId);
}

Shared<Item> Item::copyItem(const Shared<Item>& src) {
    if (!src) return nullptr;
    auto copy = std::make_shared<Item>(*src);
    copy->items = copyItems(src->items);
    return copy;
}

Items Item::copyItems(const Items& src) {
    auto copies = src;
    for (auto& item : copies) item = copyItem(item);
    return copies;
}
