#pragma once

#include <string>

// What stands between the groups of a number and before its decimals.
struct Separators {
    std::string group, point;

    static Separators
    current();  // those of the phone's region, or of the player's language where it names none
};

std::string hundredthsText(int hundredths);  // 250 reads "2.5", and "2,5" in German
