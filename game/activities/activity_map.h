#pragma once

#include <memory>
#include <utility>
#include <vector>

class ActivityBase;

// The events by their ids, in the order of their coming. One that comes after a removal takes the place that
// was freed last.
class ActivityMap {
public:
    using Entry = std::pair<int, std::shared_ptr<ActivityBase>>;

    std::shared_ptr<ActivityBase>& operator[](int activityId);  // adds a place for it when it has none
    ActivityBase* find(int activityId) const;
    bool erase(int activityId);  // false when it wasn't there

    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    std::size_t size() const { return entries_.size(); }

private:
    std::vector<Entry> entries_;
    std::vector<int> places_;  // of each entry, rising
    std::vector<int> freePlaces_;
};
