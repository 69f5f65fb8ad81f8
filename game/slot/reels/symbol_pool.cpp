/*
 * Keeps two lists for each symbol and picture: every object made, and those now free. Fetch takes
 * one off the free list and shows it, making one first if the list is empty; Return hides it and
 * lists it again. Return each symbol once, or two later fetches would share one object.
 */
#include "game/slot/reels/symbol_pool.h"

#include <fmt/format.h>

void SymbolPool::Reserve(Key key, int count) {
    Stock& stock = _stocks[key];
    while (std::ssize(stock.all) < count) Add(key, stock);
}

void SymbolPool::Add(Key key, Stock& stock) {
    Object& object = _make(key);
    object.setName(fmt::format("{}{}", key.symbolId, key.blur ? "_blur" : ""));
    object.setActive(false);
    stock.all.emplace_back(object);
    stock.free.emplace_back(object);
}

SymbolPool::Symbol SymbolPool::Fetch(Key key) {
    Stock& stock = _stocks[key];
    if (stock.free.empty()) Add(key, stock);
    Symbol symbol{key, std::move(stock.free.back())};
    stock.free.pop_back();
    if (symbol.object) symbol.object->setActive(true);
    return symbol;
}

void SymbolPool::Return(const Symbol& symbol) {
    if (!symbol.object) return;
    symbol.object->setActive(false);
    _stocks[symbol.key].free.push_back(symbol.object);
}

// Only the id is compared, so the blurred stock is visited as well.
void SymbolPool::ForEach(int symbolId, const std::function<void(Object&, Key)>& visit) const {
    for (const auto& [key, stock] : _stocks)
        if (key.symbolId == symbolId)
            for (const Ref<Object>& object : stock.all)
                if (object) visit(*object, key);
}
