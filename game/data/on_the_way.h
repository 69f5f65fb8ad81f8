#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "game/data/records/item.h"

// What the server has booked and the profile hasn't: it waits to be collected, or flies to its counter. A total that
// the server tells meanwhile holds it already: the profile leaves it out until it lands. Whoever holds something booked
// holds it here too, from the answer until the flight takes it over.
class OnTheWay {
public:
    OnTheWay() = default;
    explicit OnTheWay(const Items& booked);
    explicit OnTheWay(const Item& booked) { add(booked); }
    OnTheWay(const OnTheWay&) = delete;
    ~OnTheWay();  // what has not landed by then never will

    void add(const Item& item);   // with all that it holds
    void land(const Item& item);  // just before it is credited; a card lands in the album

    static std::int64_t leftOutOf(std::int64_t total, ItemType counter);

private:
    std::map<ItemType, std::int64_t> own_;
    std::set<std::int32_t> cards_;  // new ones bring stars
};

// Watches the totals while an answer is awaited. When that is late, or asked for again, they may have told already what
// it has booked.
class EarlyTotals {
public:
    EarlyTotals();
    EarlyTotals(const EarlyTotals&) = delete;
    ~EarlyTotals();

    void takeOut(const Items& booked);  // of the profile, so that they can be credited like any others

    static void note(ItemType counter, std::int64_t surplus);  // by which a total was above the profile's count

private:
    std::map<ItemType, std::int64_t> surplus_;
};
