/*
 * Reports the offers feature as not built and returns a coupon with only its item type.
 */
#include "game/store/offers/store_coupon.h"

#include "game/core/not_built.h"

StoreCoupon StoreCoupon::of(ItemType itemType) {
    notBuilt(Feature::Offers);
    return {.itemType = itemType};
}

void StoreCoupon::createCouponView(Object&) const { notBuilt(Feature::Offers); }
