#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"

// The numbers of the symbols on the strips. From 200 on an event brings their pictures.
struct KSymbolId {
    static constexpr int SYMBOL_ID_INVALID = -1;
    static constexpr int SYMBOL_ID_ANY = 0;  // in a row of a pay table
    static constexpr int SYMBOL_ID_ATTACK = 1;
    static constexpr int SYMBOL_ID_RAID = 2;
    static constexpr int SYMBOL_ID_SHIELD = 3;
    static constexpr int SYMBOL_ID_SPINS = 4;
    static constexpr int SYMBOL_ID_NORMAL_BEGIN = 100;
    static constexpr int SYMBOL_ID_TREASURE = 100;
    static constexpr int SYMBOL_ID_COIN = 101;
    static constexpr int SYMBOL_ID_ACTIVITY = 200;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_BONUS = 2100;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_SKERRIN = 2101;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_37 = 2102;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_7 = 2103;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_3BAR = 2104;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_2BAR = 2105;
    static constexpr int SYMBOL_ID_SKERRIN_QUEST_BAR = 2106;
};

enum class KSlotState { ready, spinning, settle };

enum class SlotWinLevel { None, SmallWin, MediumWin, BigWin };

// For each reel, the row of a panel that lies on the line.
struct KSlotPayLine {
    std::vector<int> rows{1, 1, 1};
    Color color;
};

// A symbol and the names of its two pictures.
struct KSlotSymbol {
    int symbolId = KSymbolId::SYMBOL_ID_INVALID;
    std::string symbolName;
    std::string symbolPath;
    std::string symbolBlurPath;
};

// So many symbols on one line, and what they pay.
struct KSlotWinLine {
    int lineIndex = 0;
    int num = 0;
    int winRate = 0;
};
