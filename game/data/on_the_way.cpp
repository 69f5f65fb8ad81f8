#include "game/data/on_the_way.h"

#include <algorithm>
#include <set>

#include "game/core/saturate.h"

static std::set<const OnTheWay*> rewardsOnTheWay;

OnTheWay::~OnTheWay() { rewardsOnTheWay.erase(this); }

void OnTheWay::add(const Item& item) {
    rewardsOnTheWay.insert(this);
    own_[item.itemType] = saturatedSum(own_[item.itemType], std::max<std::int64_t>(item.itemCount, 0));
}

void OnTheWay::land(const Item& item) {
    std::int64_t& left = own_[item.itemType];
    left -= std::clamp<std::int64_t>(item.itemCount, 0, left);
}

std::int64_t OnTheWay::leftOutOf(std::int64_t total, ItemType currency) {
    for (const OnTheWay* reward : rewardsOnTheWay)
        if (const auto flying = reward->own_.find(currency); flying != reward->own_.end() && total > 0)
            total -= std::min(total, flying->second);
    return total;
}
