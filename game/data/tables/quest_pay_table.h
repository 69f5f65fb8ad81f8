#pragma once

#include "game/data/tables/table.h"

// What a line of the quest slot pays. Game and server read the same rows; the first that fits a line counts.
struct QuestPayRow : RowTable<QuestPayRow> {
    static constexpr std::string_view CONFIG_NAME = "quest_pay_table";

    List<int32_t> symbols;
    int32_t count = 0;    // so many of the line's three are among them
    int32_t winRate = 0;  // in percent of the bet; none for the bonus wheel
    int32_t chance = 0;   // in a thousand spins
    Str name;             // by which a tester asks for it

    void keys(Keys& key) {
        key("symbols", symbols)("count", count)("winRate", winRate)("chance", chance)("name", name);
    }
    bool startsWheel() const { return winRate == 0; }
};
