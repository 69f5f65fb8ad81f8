/*
 * Tests a line of symbols against one row of a pay table. An ordered row must match from the first
 * symbol on, and further symbols in the line are ignored; an unordered row uses up its own symbols
 * one by one.
 */
#include "game/slot/reels/classic_pay_table_item.h"

#include <algorithm>

#include "game/slot/reels/slot_records.h"

void KClassicPayTableItem::keys(Keys& key) {
    key("index", index)("type", type)("symbols", symbols)("pay", pay);
}

Shared<Item> KClassicPayTableItem::CalculatePay(const std::vector<int32_t>& line) const {
    if (type == InOrder) {
        const bool matches =
            line.size() >= symbols.size() && std::equal(symbols.begin(), symbols.end(), line.begin());
        return matches ? pay : Item::ITEM_NONE;
    }
    if (type != AnyOrder) return Item::ITEM_NONE;

    std::vector<int32_t> unused(symbols.begin(), symbols.end());
    for (int32_t symbol : line) {
        auto place = std::ranges::find(unused, symbol);
        if (place == unused.end()) place = std::ranges::find(unused, KSymbolId::SYMBOL_ID_ANY);
        if (place == unused.end()) return Item::ITEM_NONE;
        unused.erase(place);
    }
    return pay;
}
