#pragma once

#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "engine/world/object.h"

// The objects that show the symbols of the reels, kept by symbol and picture so that a passing row makes none.
class SymbolPool {
public:
    struct Key {
        int symbolId = 0;
        bool blur = false;
        auto operator<=>(const Key&) const = default;
    };
    struct Symbol {
        Key key;
        Ref<Object> object;
    };

    explicit SymbolPool(std::function<Object&(Key)> make) : _make(std::move(make)) {}

    void Reserve(Key key, int count);  // so many in all, those in use too
    Symbol Fetch(Key key);             // shown; a new one when none is free
    void Return(const Symbol& symbol);
    void ForEach(int symbolId, const std::function<void(Object&, Key)>& visit) const;  // in use or not

private:
    struct Stock {
        std::vector<Ref<Object>> all, free;
    };
    void Add(Key key, Stock& stock);

    std::function<Object&(Key)> _make;
    std::map<Key, Stock> _stocks;
};
