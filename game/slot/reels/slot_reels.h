#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/world/fields.h"
#include "game/slot/reels/slot_records.h"

// The strips of a slot's three reels: where each stands, and where it must stop.
class SlotReels : public Component {
public:
    static constexpr int reelCol = 3;
    template <class T>
    using PerReel = std::array<T, reelCol>;
    using Panel = PerReel<std::vector<int>>;

    // Which strips `init` loads: the first of these that is set, else the normal ones.
    bool SlotsActivity = false, SlotsClassic = false, SlotsQuest = false;
    void init();  // every reel then stands somewhere by chance

    int ReelsId() const { return _reelsId; }
    const Panel& Reels() const { return _reels; }
    int GetReelLen(int col) const { return static_cast<int>(_reels[col].size()); }
    int GetSymbolId(int col, int row) const;  // so many rows above the centre

    // Without three places on the strips the targets become the time-out places, and it answers false.
    bool UpdateTargetIndices(const std::vector<int>& indices);
    const PerReel<int>& GetTargetIndices() const { return _targetIndices; }
    const PerReel<int>& GetTimeoutIndices() const {
        return _timeoutIndices;
    }  // -1: the strip lacks the symbol
    PerReel<int> GetTargetSymbolIds() const;
    SlotWinLevel GetTargetWinLevel() const;
    static std::string getTargetWinLevelStr(SlotWinLevel level);  // as the event log names it

    int GetIndexGap(int col) const;      // the rows from where the reel stands to its target
    void SetIndexGap(int col, int gap);  // moves the reel so that there are so many
    void OnReelStopped(int col) { _currentIndices[col] = _targetIndices[col]; }

    // Targets by chance, and the symbols around them. Treasures and coins never share the pay line.
    Panel GenerateRandomResult(int rowCount);
    bool IsPanelValid(const Panel& panel) const;
    KSlotPayLine PayLine;

private:
    int wrapped(int col, int index) const;
    int symbolAt(int col, int index) const { return _reels[col][wrapped(col, index)]; }

    Setting<Ref<TextAsset>> m_reelsConfig{this, "reelsConfig"};
    Setting<Ref<TextAsset>> m_reelsActivityConfig{this, "reelsActivityConfig"};
    Setting<Ref<TextAsset>> m_reelsClassicConfig{this, "reelsClassicConfig"};
    Setting<Ref<TextAsset>> m_reelsQuestConfig{this, "reelsQuestConfig"};

    int _reelsId = 0;
    Panel _reels;
    PerReel<int> _currentIndices{}, _targetIndices{}, _timeoutIndices{-1, -1, -1};
};
