/*
 * Lowers the price of the building types that the row lists and leaves others as they are: at 20
 * percent off, 999 becomes 79920 / 100 = 799, rounded down.
 */
#include <algorithm>

#include "server/routes/events/event.h"

namespace {

// Some kinds of buildings cost less.
struct IslandMania : ServerEvent {
    int64_t priceOf(int32_t buildingType, int64_t price) const override {
        const Json& discount = config("discountConfig");
        const auto kinds = as<List<int32_t>>(member(discount, "buildingTypes"));
        if (std::ranges::count(kinds, buildingType) == 0) return price;
        return price * (100 - as<int32_t>(member(discount, "discountPercent"))) / 100;
    }
};

const EventClass<IslandMania> islandManiaRules{ActivityType::ISLAND_MANIA};

}  // namespace
