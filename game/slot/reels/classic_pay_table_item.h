#pragma once

#include "game/data/records/item.h"

// One row of a classic pay table.
struct KClassicPayTableItem : Record<KClassicPayTableItem> {
    static constexpr int32_t InOrder = 0, AnyOrder = 1;

    int32_t index = 0;
    int32_t type = InOrder;
    List<int32_t> symbols;  // in any order, a 0 stands for any symbol
    Shared<Item> pay;

    void keys(Keys& key);

    Shared<Item> CalculatePay(
        const std::vector<int32_t>& line) const;  // `Item::ITEM_NONE` when it doesn't pay
};
