#pragma once

#include "game/data/records/record.h"

// Which bets the slot offers, by the number of spins held. A reply without them leaves all three missing.
struct BetSections {
    List<int32_t> spin_section;  // where each section begins
    List<List<int32_t>> bet_section;
    List<List<int32_t>> bet_craze_section;  // during the bet craze

    void betKeys(Keys& key) {
        if (!key.reading() && spin_section.missing()) return;
        Keys list = key.in("betList", When::Filled);
        list("spin_section", spin_section)("bet_section", bet_section, When::Given);
        list("bet_craze_section", bet_craze_section, When::Given);
    }
};
