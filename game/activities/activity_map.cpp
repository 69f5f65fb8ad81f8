/*
 * Keeps two parallel vectors, the entries and their place numbers, sorted by place, so that an
 * index into one holds for the other.
 */
#include "game/activities/activity_map.h"

#include <algorithm>

std::shared_ptr<ActivityBase>& ActivityMap::operator[](int activityId) {
    const auto known = std::ranges::find(entries_, activityId, &Entry::first);
    if (known != entries_.end()) return known->second;

    // With none freed, the places in use are 0 to size - 1, so the size is the next one.
    int place = static_cast<int>(places_.size());
    if (!freePlaces_.empty()) {
        place = freePlaces_.back();
        freePlaces_.pop_back();
    }
    // Say ids 5, 6, 7 hold places 0, 1, 2: once 5 and then 6 are erased, a new id takes 1 and
    // stands before 7.
    const auto index = std::ranges::lower_bound(places_, place) - places_.begin();
    places_.insert(places_.begin() + index, place);
    return entries_.insert(entries_.begin() + index, Entry{activityId, nullptr})->second;
}

ActivityBase* ActivityMap::find(int activityId) const {
    const auto found = std::ranges::find(entries_, activityId, &Entry::first);
    return found == entries_.end() ? nullptr : found->second.get();
}

bool ActivityMap::erase(int activityId) {
    const auto found = std::ranges::find(entries_, activityId, &Entry::first);
    if (found == entries_.end()) return false;
    const auto place = places_.begin() + (found - entries_.begin());
    freePlaces_.push_back(*place);
    places_.erase(place);
    entries_.erase(found);
    return true;
}
