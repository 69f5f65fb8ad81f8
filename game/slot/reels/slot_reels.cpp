/*
 * Keeps the symbol strips of the reels, with a current and a target index on each. init() must
 * come first, because indices are wrapped by the length of a strip. A spin gets its targets from
 * given indices or at random; the index gap then tells how far a reel has to turn, and the symbols
 * and the win level are read from the targets, not from where the reels stand.
 */
#include "game/slot/reels/slot_reels.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/analytics/item_change_reason.h"
#include "game/data/records/record.h"

REGISTER_COMPONENT(SlotReels);

namespace {

// What a failed spin stops on: three that pay nothing.
constexpr SlotReels::PerReel<int> _timeoutSymbolIds{KSymbolId::SYMBOL_ID_SHIELD, KSymbolId::SYMBOL_ID_RAID,
                                                    KSymbolId::SYMBOL_ID_ATTACK};
constexpr SlotReels::PerReel<int> _questTimeoutSymbolIds{KSymbolId::SYMBOL_ID_SKERRIN_QUEST_BONUS,
                                                         KSymbolId::SYMBOL_ID_SKERRIN_QUEST_37,
                                                         KSymbolId::SYMBOL_ID_SKERRIN_QUEST_7};

}  // namespace

void SlotReels::init() {
    // If several flags are set, activity goes before classic and classic before quest.
    const Ref<TextAsset> asset = SlotsActivity  ? m_reelsActivityConfig.get()
                                 : SlotsClassic ? m_reelsClassicConfig.get()
                                 : SlotsQuest   ? m_reelsQuestConfig.get()
                                                : m_reelsConfig.get();
    const Json config = asset ? parseJson(asset->text) : Json();
    const auto strips = as<List<List<int32_t>>>(member(config, "reels"));
    _reelsId = as<int32_t>(member(config, "id"));

    for (int col = 0; col < reelCol; ++col) {
        const int timeoutSymbol = (SlotsQuest ? _questTimeoutSymbolIds : _timeoutSymbolIds)[col];
        std::vector<int>& strip = _reels[col];
        if (col < std::ssize(strips) && !strips[col].empty()) {
            strip.assign(strips[col].begin(), strips[col].end());
        } else {
            // A single symbol stands in for the strip, so that none stays empty and wrapped()
            // doesn't divide by zero.
            logError("[SlotReels] no strip for reel {}", col);
            strip = {timeoutSymbol};
        }
        const auto found = std::ranges::find(strip, timeoutSymbol);
        // If the strip lacks the symbol, the -1 is wrapped later and a failed spin stops on the
        // last place of the strip.
        _timeoutIndices[col] = found == strip.end() ? -1 : static_cast<int>(found - strip.begin());
        _currentIndices[col] = Random::range(0, GetReelLen(col));
        _targetIndices[col] = 0;
    }
}

int SlotReels::wrapped(int col, int index) const {
    const int length = GetReelLen(col);
    // The remainder keeps the sign of the index, hence the added length: on a strip of 20, -3
    // becomes 17 and 25 becomes 5.
    return (index % length + length) % length;
}

int SlotReels::GetSymbolId(int col, int row) const { return symbolAt(col, _currentIndices[col] + row); }

bool SlotReels::UpdateTargetIndices(const std::vector<int>& indices) {
    bool onStrips = std::ssize(indices) == reelCol;
    for (int col = 0; onStrips && col < reelCol; ++col)
        onStrips = 0 <= indices[col] && indices[col] < GetReelLen(col);
    // All or nothing: one index outside its strip, or a wrong number of them, sends every reel to
    // its timeout place.
    for (int col = 0; col < reelCol; ++col)
        _targetIndices[col] = onStrips ? indices[col] : wrapped(col, _timeoutIndices[col]);
    return onStrips;
}

SlotReels::PerReel<int> SlotReels::GetTargetSymbolIds() const {
    PerReel<int> ids;
    for (int col = 0; col < reelCol; ++col) ids[col] = symbolAt(col, _targetIndices[col]);
    return ids;
}

SlotWinLevel SlotReels::GetTargetWinLevel() const {
    const PerReel<int> line = GetTargetSymbolIds();
    const auto treasures = std::ranges::count(line, KSymbolId::SYMBOL_ID_TREASURE);
    const auto coins = std::ranges::count(line, KSymbolId::SYMBOL_ID_COIN);
    // Coins must fill the whole line for a medium win, while treasures may miss one reel. Two
    // coins without a treasure are thus a small win, like a single one.
    if (treasures == reelCol) return SlotWinLevel::BigWin;
    if (coins == reelCol || treasures == reelCol - 1) return SlotWinLevel::MediumWin;
    return treasures + coins > 0 ? SlotWinLevel::SmallWin : SlotWinLevel::None;
}

std::string SlotReels::getTargetWinLevelStr(SlotWinLevel level) {
    switch (level) {
        case SlotWinLevel::SmallWin: return std::string(ItemChangeReason::SLOT_SMALL_COINS);
        case SlotWinLevel::MediumWin: return std::string(ItemChangeReason::SLOT_MEDIUM_COINS);
        case SlotWinLevel::BigWin: return std::string(ItemChangeReason::SLOT_BIG_COINS);
        default: return "slot_no_coin";
    }
}

// The gap counts forward and is never negative: from 18 to 3 on a strip of 20, -15 wraps to 5.
int SlotReels::GetIndexGap(int col) const { return wrapped(col, _targetIndices[col] - _currentIndices[col]); }

void SlotReels::SetIndexGap(int col, int gap) {
    // The reverse of GetIndexGap(): the target stays and the current index moves. With target 3
    // and gap 5 on a strip of 20, -2 wraps to 18.
    _currentIndices[col] = wrapped(col, _targetIndices[col] - gap);
}

SlotReels::Panel SlotReels::GenerateRandomResult(int rowCount) {
    constexpr int mostDraws = 1000;  // some strips may allow no valid panel
    Panel panel;
    // The first draw is forced, because an empty panel would pass as valid. When the draws run
    // out, the last panel is returned even if it is not valid.
    for (int draw = 0; draw < mostDraws && (draw == 0 || !IsPanelValid(panel)); ++draw) {
        for (int col = 0; col < reelCol; ++col) {
            _targetIndices[col] = Random::range(0, GetReelLen(col));
            panel[col].clear();
            // The target lies in the middle row: three rows take the offsets -1, 0 and 1.
            for (int row = 0; row < rowCount; ++row)
                panel[col].push_back(symbolAt(col, _targetIndices[col] + row - rowCount / 2));
        }
    }
    return panel;
}

bool SlotReels::IsPanelValid(const Panel& panel) const {
    const auto lineHolds = [&](int symbolId) {
        // Reels without a row in the pay line, and rows outside the panel, are passed over.
        for (int col = 0; col < reelCol && col < std::ssize(PayLine.rows); ++col)
            if (const int row = PayLine.rows[col]; 0 <= row && row < std::ssize(panel[col]))
                if (panel[col][row] == symbolId) return true;
        return false;
    };
    // Only a line with both symbols is turned down: treasure, coin, shield fails, but treasure,
    // treasure, shield passes.
    return !lineHolds(KSymbolId::SYMBOL_ID_TREASURE) || !lineHolds(KSymbolId::SYMBOL_ID_COIN);
}
