#pragma once

#include "game/data/records/item_type.h"
#include "game/data/records/record.h"

// Something that a box may hold, as the player reads it.
struct BoxItem : Record<BoxItem, Missing::Blank> {
    ItemType itemType{};
    Str itemValue;              // "5,000-100K\nCoins"; missing for the kinds that need no words
    int32_t jokeCardValue = 0;  // wild cards among its cards

    void keys(Keys& key);
};

// What a random box may hold. It is only ever read.
struct RewardBox : Record<RewardBox, Missing::Blank> {
    int32_t boxId = 0;
    Str itemName;
    List<Shared<BoxItem>> boxItems;

    void keys(Keys& key);
};
