#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "game/data/records/item_type.h"

class Object;

// What the coupon that the player has applied adds to one section of the store. Without one it is empty.
struct StoreCoupon {
    static bool isOn();
    static StoreCoupon of(ItemType itemType);

    int percentOn(const std::string& productId) const {
        return std::ranges::count(productIds, productId) ? percent : 0;
    }
    void createCouponView(Object& listContent) const;  // its line below the section's title

    ItemType itemType{};
    int percent = 0;
    std::vector<std::string> productIds;
};
