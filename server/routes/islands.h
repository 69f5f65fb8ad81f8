#pragma once

#include "game/data/records/record.h"

// A random building shields the player's island for a while.
struct AttackProtection {
    static constexpr auto name = "attackProtection";
    int64_t until = 0;
    void keys(Keys& key) { key("until", until); }
};
