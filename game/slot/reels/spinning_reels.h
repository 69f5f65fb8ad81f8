#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/fields.h"
#include "game/slot/reels/slot_reels.h"
#include "game/slot/reels/spinning_stages.h"
#include "game/slot/reels/symbol_pool.h"

bool readSetting(std::string_view text,
                 std::vector<KSlotSymbol>& symbols);  // "1 symbol_attack, 2 symbol_raid"

// The three reels of a slot machine as the player sees and hears them. They run until they are told where to
// stop, and know nothing of requests or rewards. Their strips are the `SlotReels` on the same object.
//
//   reels->Start();
//   const auto answer = co_await request<S2CSpin>(spin);
//   co_await reels->StopOn(answer->spinResult->targetIndices);
class SpinningReels : public Component {
public:
    static constexpr int reelCol = SlotReels::reelCol;
    static constexpr int viewRowCount = 5, centerRow = 2, centerCol = 1;  // view row 0 is the lowest

    // Gives a symbol's object its picture; it is asked again at `RefreshPictures`.
    using Dress = std::function<void(Object& symbol, const KSlotSymbol& entry, bool blur)>;

    SlotReels& Strips() const { return object().getOrAdd<SlotReels>(); }
    void Init(Dress dress);  // loads the strips that their flags choose, and shows them at rest
    void ReloadStrips();     // after a change of those flags; not between `StopOn` and the stop
    void RefreshPictures(int symbolId);

    void Start();
    // Answered when the third reel stands. Without three places on the strips they stop on the time-out
    // symbols.
    Later<bool> StopOn(const std::vector<int>& targetIndices);
    bool IsRunning() const { return _running; }

    // For a moment the lights flash, and the symbols on the line that `pays` names pulse.
    void Celebrate(const std::function<bool(int symbolId)>& pays);

    Object& GetSpinSymbol(int col, int viewRow) const;
    int RowLimit(int col) const { return _reel[col].rowLimit; }  // the rows of the last spin
    int lastReelCurveType = -1;  // how its third reel stopped; 0: as the others

    void update(float seconds) override;
    void hidden() override;

private:
    struct Reel {
        explicit Reel(int col) : effect(col) {}

        SpinningEffect effect;
        std::array<SymbolPool::Symbol, viewRowCount> symbols;  // by model row
        float distance = 0;                                    // since the last full row
        int rowCount = 0;                                      // passed in this spin
        int rowLimit = 0;
        bool stopped = true;
        bool blur = false;
        int audioId = -1;
    };

    // The symbols
    void FillPool();
    Object& MakeSymbol(SymbolPool::Key key);
    void DressSymbol(Object& symbol, SymbolPool::Key key) const;
    int GetReelSymbolId(int col, int row) const { return Strips().GetSymbolId(col, row - centerRow); }
    int GetModelRow(int col, int viewRow) const { return (viewRow + _reel[col].rowCount) % viewRowCount; }
    Vec3 GetSymbolPosition(int col, int viewRow) const;
    void SetSpinSymbol(int col, int viewRow, int symbolId);
    void SwitchBlurSymbol(int col, bool blur);
    void PlaceSymbols(int col);

    // Their movement
    void BuildStages(int col);
    int ChooseStopType() const;
    std::unique_ptr<ISpinningStage> StopStage(int stopType) const;
    void Spinning(float deltaTime);
    void SpinningReel(int col, float deltaDistance);
    void OnSpinOneRow(int col);
    void OnReelStopped(int col);

    void playReelAudio(int col);
    void stopReelAudio(int col);

    Setting<float> rowHeight{this, "rowHeight", 128.0f};
    Setting<float> reelWidth{this, "reelWidth", 138.0f};
    Setting<float> areaWidth{this, "areaWidth", 430.0f};
    Setting<float> drumRadius{this, "drumRadius"};  // the symbols bend away as on a drum; 0: flat
    Setting<float> spinningDurationBase{this, "spinningDurationBase", 0.75f};
    Setting<float> spinningDurationIncPerReel{this, "spinningDurationIncPerReel", 0.5f};
    Setting<int> spinningRowCountPerSecond{this, "spinningRowCountPerSecond", 32};
    Setting<int> curveTypeOfLastCol{this, "curveTypeOfLastCol", -1};  // 0 to 3; -1: chosen for each result
    Setting<Curve> _easingCurve{this, "easingCurve", {{{0, 0}, {0.28f, -1}, {0.72f, 0.14f}, {1, 0}}}};
    Setting<Curve> _drumNoEasingCurve{
        this, "drumNoEasingCurve", {{{0, 0}, {0.25f, 0.46f}, {0.5f, 0.8f}, {0.78f, 1.015f}, {1, 1}}}};
    Setting<Curve> _drumEasingCurve{
        this, "drumEasingCurve", {{{0, 0}, {0.15f, 0.48f}, {0.4f, 0.88f}, {0.7f, 1.05f}, {1, 1}}}};
    Setting<Curve> _drumModeCurve{
        this,
        "drumModeCurve",
        {{{0, 0}, {0.1f, 0.33f}, {0.25f, 0.63f}, {0.45f, 0.83f}, {0.7f, 0.94f}, {0.9f, 1.008f}, {1, 1}}}};
    Setting<std::vector<KSlotSymbol>> symbols{this, "symbols"};
    Field<Object> m_symbolPrefab{this, "symbolPrefab"};        // hidden; every symbol is a copy of it
    OptionalField<Object> lastReelGlow{this, "lastReelGlow"};  // while the third reel is drawn out
    OptionalField<Object> winGlow{this, "winGlow"};
    OptionalField<Object> bulbs{this, "bulbs"};  // with a BulbChain

    void ShowLights(bool win);

    Dress _dress;
    SymbolPool _symbolObjPool{[this](SymbolPool::Key key) -> Object& { return MakeSymbol(key); }};
    SlotReels::PerReel<Reel> _reel{Reel(0), Reel(1), Reel(2)};
    bool _running = false;
    Later<bool> _stopped;
};
