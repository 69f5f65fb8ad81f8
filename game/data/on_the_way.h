#pragma once

#include <cstdint>
#include <map>

#include "game/data/records/item.h"

// Currencies that the server has booked, and that are credited only when they have flown to their counters. A
// total that the server tells meanwhile holds them already: the profile leaves them out of it until they land.
class OnTheWay {
public:
    OnTheWay() = default;
    OnTheWay(const OnTheWay&) = delete;
    ~OnTheWay();  // what has not landed by then never will

    void add(const Item& item);
    void land(const Item& item);  // just before it is credited

    static std::int64_t leftOutOf(std::int64_t total, ItemType currency);

private:
    std::map<ItemType, std::int64_t> own_;
};
