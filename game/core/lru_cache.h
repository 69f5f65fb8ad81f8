/*
 * A map with a size limit that drops the entry unused for longest. Entries live in a list ordered
 * by last use, and a hash map leads from a key to its list node. Both must hold the same keys, so
 * they change together. With capacity 2, setting A and B, reading A and then setting C drops B.
 */
#pragma once

#include <list>
#include <unordered_map>
#include <utility>
#include <vector>

// Keeps what was used last, up to so many entries.
template <class Key, class Value>
class LRUCache {
public:
    static constexpr int DEFAULT_CAPACITY = 50;

    explicit LRUCache(int capacity = DEFAULT_CAPACITY)
        : _capacity(capacity < 1 ? DEFAULT_CAPACITY : capacity) {}

    void Set(const Key& key, Value value) {
        if (const auto known = _dictionary.find(key); known != _dictionary.end()) {
            // Replacing a value leaves the count as it was, so nothing needs evicting.
            known->second->second = std::move(value);
            moveToFront(known->second);
            return;
        }
        _linkedList.emplace_front(key, std::move(value));
        _dictionary[key] = _linkedList.begin();
        // The new entry is at the front and the capacity is at least 1, so it can't evict itself.
        evict();
    }

    // Counts as a use. On a miss, value keeps what the caller had in it.
    bool TryGet(const Key& key, Value& value) {
        const auto known = _dictionary.find(key);
        if (known == _dictionary.end()) return false;
        moveToFront(known->second);
        value = known->second->second;
        return true;
    }

    bool ContainsKey(const Key& key) const { return _dictionary.contains(key); }  // doesn't count as a use
    int Count() const { return static_cast<int>(_dictionary.size()); }

    int Capacity() const { return _capacity; }
    // A smaller capacity evicts at once; one below 1 is ignored.
    void SetCapacity(int capacity) {
        if (capacity < 1) return;
        _capacity = capacity;
        evict();
    }

    // Same order as Values(), so equal indexes belong together while the cache is unchanged.
    std::vector<Key> Keys() const {
        std::vector<Key> keys;
        for (const auto& [key, value] : _linkedList) keys.push_back(key);
        return keys;
    }
    std::vector<Value> Values() const {
        std::vector<Value> values;
        for (const auto& [key, value] : _linkedList) values.push_back(value);
        return values;
    }

private:
    using Entries = std::list<std::pair<Key, Value>>;

    void moveToFront(typename Entries::iterator entry) {
        // Splicing relinks the node without copying it, so the iterators in the dictionary stay
        // valid.
        _linkedList.splice(_linkedList.begin(), _linkedList, entry);
    }
    void evict() {
        while (Count() > _capacity) {
            // Must come before pop_back(), which destroys the key that is read here.
            _dictionary.erase(_linkedList.back().first);
            _linkedList.pop_back();
        }
    }

    int _capacity;
    Entries _linkedList;  // the last used first
    std::unordered_map<Key, typename Entries::iterator> _dictionary;
};
