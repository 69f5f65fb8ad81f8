#pragma once

#include "game/data/records/item_type.h"
#include "game/data/records/record.h"

// An amount of something: a currency, a reward, a card, a pet, a box.
struct Item;
using Items = List<Shared<Item>>;

struct Item : Record<Item> {
    int32_t itemId = 0;  // within its kind
    ItemType itemType{};
    int64_t itemCount = 0;
    Items items;              // what it holds
    int64_t expiredTime = 0;  // UTC milliseconds; 0 for never
    int64_t guid = 0;         // the server's number of this very item

    Item() = default;
    Item(ItemType type, int64_t count, int32_t id = 0) : itemId(id), itemType(type), itemCount(count) {}

    void keys(Keys& key) {
        key("itemType", itemType)("itemCount", itemCount)("itemId", itemId)("items", items, When::NotEmpty);
        key("guid", guid, When::ReadOnly)("expiredTime", expiredTime, When::ReadOnly);
    }

    std::string DisplayText(int32_t bet) const;  // as the result of a spin: "3 Shields"
    std::string toString() const;                // "[Coin,100,0]"
    static Shared<Item> copyItem(const Shared<Item>& src);
    static Items copyItems(const Items& src);

    // For all to read and none to change
    static const Shared<Item> ITEM_NONE, ITEM_SHIELD, ITEM_SPINS, ITEM_ATTACK, ITEM_RAID;
};
