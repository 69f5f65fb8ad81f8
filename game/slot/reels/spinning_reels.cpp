/*
 * Moves three reels of five symbol places each: the place that leaves at the bottom gets a new
 * symbol from the pool and comes in at the top. `Init` builds the stages and loads the strips,
 * `Start` sets the reels going, `StopOn` fixes how many rows each one runs, and `update` takes
 * distances from the stages until all reels stand and the awaited result is answered. A reel's
 * `rowCount` and `distance` count from the index where its strip stands, and both the choice and
 * the position of symbols derive from them. `Init` must come first, since `StopOn` replaces a
 * stage that it adds.
 */
#include "game/slot/reels/spinning_reels.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <sstream>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/content/audio_manager.h"
#include "game/slot/reels/bulb_chain.h"

REGISTER_COMPONENT(SpinningReels);

// Splits at commas, then reads a number and a path that ends at the first blank: "1 symbol_attack"
// gives id 1 and the blur path symbol_attack_blur. An empty text gives an empty list and true. At
// a malformed entry it answers false, and the list keeps what was read so far, the broken entry
// included.
bool readSetting(std::string_view text, std::vector<KSlotSymbol>& symbols) {
    symbols.clear();
    std::istringstream list{std::string(text)};
    for (std::string entry; std::getline(list, entry, ',');) {
        KSlotSymbol& symbol = symbols.emplace_back();
        if (!(std::istringstream(entry) >> symbol.symbolId >> symbol.symbolPath)) return false;
        symbol.symbolBlurPath = symbol.symbolPath + "_blur";
    }
    return true;
}

void SpinningReels::Init(Dress dress) {
    // Stored before the strips load, because showing them already dresses symbols, and calling an
    // empty `Dress` would throw.
    _dress = std::move(dress);
    for (int col = 0; col < reelCol; ++col) BuildStages(col);
    ReloadStrips();
    Strips().GenerateRandomResult(3);
}

void SpinningReels::ReloadStrips() {
    Strips().init();
    FillPool();
    if (_running) return;  // the new symbols come in from the top
    // Pulses end here, before their objects go back to the pool and could carry them to another
    // place.
    ShowLights(false);
    for (int col = 0; col < reelCol; ++col) SwitchBlurSymbol(col, false);
}

// The symbols

void SpinningReels::FillPool() {
    // Counts each symbol over all three strips, and reserves that many both sharp and blurred.
    std::map<int, int> entries;
    for (const auto& strip : Strips().Reels())
        for (int symbolId : strip) ++entries[symbolId];
    for (const auto& [symbolId, count] : entries)
        for (bool blur : {false, true}) _symbolObjPool.Reserve({symbolId, blur}, count);
}

Object& SpinningReels::MakeSymbol(SymbolPool::Key key) {
    Object& symbol = m_symbolPrefab->copy(&object());
    DressSymbol(symbol, key);
    return symbol;
}

void SpinningReels::DressSymbol(Object& symbol, SymbolPool::Key key) const {
    // Searched from the back, so the last of several entries with one id wins. An id without an
    // entry is dressed with the id alone.
    const auto entry = std::find_if(symbols->rbegin(), symbols->rend(),
                                    [&](const KSlotSymbol& one) { return one.symbolId == key.symbolId; });
    _dress(symbol, entry != symbols->rend() ? *entry : KSlotSymbol{key.symbolId}, key.blur);
}

void SpinningReels::RefreshPictures(int symbolId) {
    _symbolObjPool.ForEach(symbolId,
                           [this](Object& symbol, SymbolPool::Key key) { DressSymbol(symbol, key); });
}

Object& SpinningReels::GetSpinSymbol(int col, int viewRow) const {
    const Ref<Object>& symbol = _reel[col].symbols[GetModelRow(col, viewRow)].object;
    return symbol ? *symbol : standInNode("symbol");
}

// After a long frame whole rows wait to be recycled; left in, they would empty the window.
Vec3 SpinningReels::GetSymbolPosition(int col, int viewRow) const {
    // What the reels leave of the area, shared between two gaps: (430 - 3 * 138) / 2 = 8, which
    // puts the outer reels 146 to either side of the centre.
    const float reelGap = (areaWidth - reelCol * reelWidth) / 2;
    return {
        (reelWidth + reelGap) * static_cast<float>(col - centerCol),
        rowHeight * static_cast<float>(viewRow - centerRow) - std::fmod(_reel[col].distance, rowHeight.get()),
        0};
}

void SpinningReels::SetSpinSymbol(int col, int viewRow, int symbolId) {
    SymbolPool::Symbol& place = _reel[col].symbols[GetModelRow(col, viewRow)];
    _symbolObjPool.Return(place);
    place = _symbolObjPool.Fetch({symbolId, _reel[col].blur});
}

// Fetches all five places anew, as sharp and blurred symbols are different pool objects. The rows
// count from `rowCount`, so a switch in mid-spin keeps the symbols that are in view.
void SpinningReels::SwitchBlurSymbol(int col, bool blur) {
    _reel[col].blur = blur;
    for (int row = 0; row < viewRowCount; ++row)
        SetSpinSymbol(col, row, GetReelSymbolId(col, row + _reel[col].rowCount));
    PlaceSymbols(col);
}

void SpinningReels::PlaceSymbols(int col) {
    constexpr float edge = std::numbers::pi_v<float> / 2;
    for (int row = 0; row < viewRowCount; ++row) {
        Vec3 at = GetSymbolPosition(col, row);
        float height = 1;
        if (drumRadius > 0) {
            // The flat height becomes an arc on the drum: with a radius of 256, a row at 128 has
            // the angle 0.5, moves to about 123 and shrinks to 0.88. Beyond a quarter turn it
            // stays at the edge, with a sliver of height.
            const float angle = std::clamp(at.y / drumRadius, -edge, edge);
            at.y = drumRadius * std::sin(angle);
            height = std::max(std::cos(angle), 0.01f);
        }
        Object& symbol = GetSpinSymbol(col, row);
        symbol.setPosition(at);
        symbol.setScale({1, height, 1});
    }
}

// Their movement

void SpinningReels::BuildStages(int col) {
    // With the default settings the reels get 24, 40 and 56 rows in 0.75, 1.25 and 1.75 seconds,
    // so all run at the same speed.
    const float duration = spinningDurationBase + spinningDurationIncPerReel * static_cast<float>(col);
    const auto rows =
        static_cast<int>(std::nearbyint(duration * static_cast<float>(spinningRowCountPerSecond)));
    auto fullSpeed = std::make_unique<SpinningUniformBlurStage>(col, rows, rowHeight, duration);
    fullSpeed->OnStageStarted = [this](int col) { SwitchBlurSymbol(col, true); };
    fullSpeed->OnStageCompleted = [this](int col) { SwitchBlurSymbol(col, false); };

    SpinningEffect& effect = _reel[col].effect = SpinningEffect(col);
    effect.AddStage(std::move(fullSpeed));
    effect.AddStage(StopStage(0));
}

// The drum stops bring rows of their own, which count towards the target; the default one swings
// by a quarter row and adds none.
std::unique_ptr<ISpinningStage> SpinningReels::StopStage(int stopType) const {
    const auto drum = [this](int rows, float duration, const Curve& curve) {
        return std::make_unique<SpinningCurveEaseStage>(reelCol - 1, rows, rowHeight, duration, curve);
    };
    switch (stopType) {
        case 1: return drum(8, 0.5f, _drumNoEasingCurve);
        case 2: return drum(4, 0.5f, _drumEasingCurve);
        case 3: return drum(12, 1.5f, _drumModeCurve);
        default: return std::make_unique<SpinningCurveEaseStayStage>(0.25f * rowHeight, _easingCurve, 0.15f);
    }
}

// Two equal symbols may draw the third reel out, unless the third would bring little.
int SpinningReels::ChooseStopType() const {
    if (curveTypeOfLastCol != -1) return curveTypeOfLastCol;
    const auto line = Strips().GetTargetSymbolIds();
    const bool isSmall = line[0] == KSymbolId::SYMBOL_ID_SHIELD || line[0] == KSymbolId::SYMBOL_ID_COIN;
    return line[0] == line[1] && !isSmall ? Random::range(0, 4) : 0;
}

void SpinningReels::Start() {
    // Set before `ShowLights`, which picks the chasing bulbs by it.
    _running = true;
    // A fresh result for this spin; the one before has already been answered.
    _stopped = {};
    ShowLights(false);
    for (Reel& reel : _reel) {
        reel.distance = 0;
        reel.rowCount = reel.rowLimit = 0;
        reel.stopped = false;
        reel.effect.StartOver();
    }
    playReelAudio(0);
}

Later<bool> SpinningReels::StopOn(const std::vector<int>& targetIndices) {
    SlotReels& strips = Strips();
    // The targets must be in place first, since the stop type and the gaps below are read from
    // them. Time-out symbols get the plain stop, whatever the setting says.
    lastReelCurveType = strips.UpdateTargetIndices(targetIndices) ? ChooseStopType() : 0;
    // Exchanged before the rows are adjusted, because the rows of this stage go into that sum.
    _reel.back().effect.SetStage(1, StopStage(lastReelCurveType));

    const float rowsApart = spinningDurationIncPerReel * static_cast<float>(spinningRowCountPerSecond);
    // From left to right, as each reel's rows build on the `rowLimit` of the one before.
    for (int col = 0; col < reelCol; ++col) {
        Reel& reel = _reel[col];
        reel.effect.OnSpinResultReceived();
        const int gap = reel.effect.AdjustRowCount(strips.GetIndexGap(col), strips.GetReelLen(col), rowsApart,
                                                   col == 0 ? 0 : _reel[col - 1].rowLimit);
        // The later reels keep a fixed distance in rows, so their strip position is moved to fit
        // the target, not the other way round.
        if (col > 0) strips.SetIndexGap(col, gap);
        reel.rowLimit = reel.effect.RowCount();
        logInfo("col={}, rowLimit={}", col, reel.rowLimit);
    }
    return _stopped;
}

void SpinningReels::update(float seconds) {
    if (_running) Spinning(seconds);
}

void SpinningReels::Spinning(float deltaTime) {
    for (int col = 0; col < reelCol; ++col) {
        Reel& reel = _reel[col];
        if (reel.stopped) continue;
        // Seen one frame after the last distance, so the final movement is still drawn before the
        // reel is set to rest.
        if (reel.effect.IsCompleted()) OnReelStopped(col);
        else SpinningReel(col, reel.effect.CalculateDeltaDistance(deltaTime));
    }
    if (!std::ranges::all_of(_reel, &Reel::stopped)) return;
    _running = false;
    ShowLights(false);
    Later<bool>(_stopped).set(true);  // a copy: whoever waits may start the reels again
}

void SpinningReels::SpinningReel(int col, float deltaDistance) {
    Reel& reel = _reel[col];
    reel.distance += deltaDistance;
    // One row at most per call; the rest waits for the next frames. At 32 rows a second a frame of
    // 0.1 seconds brings 3.2 rows, of which one is recycled now.
    if (reel.distance >= rowHeight) {
        reel.distance -= rowHeight;
        OnSpinOneRow(col);
    }
    PlaceSymbols(col);
}

void SpinningReels::OnSpinOneRow(int col) {
    // The higher count turns the ring of places: what was view row 0 is now view row 4, and just
    // that one needs a new symbol.
    const int passed = _reel[col].rowCount++;
    SetSpinSymbol(col, viewRowCount - 1, GetReelSymbolId(col, passed + viewRowCount));
}

// However many rows the frames have left over, a reel that stands shows its target.
void SpinningReels::OnReelStopped(int col) {
    logInfo("OnReelStopped: {}", col);
    Reel& reel = _reel[col];
    reel.stopped = true;
    reel.distance = 0;
    // The strip now stands on the target, so the count from it must be zero before the symbols are
    // fetched again.
    reel.rowCount = 0;
    Strips().OnReelStopped(col);
    SwitchBlurSymbol(col, false);

    AudioManager::Instance().playEffectSound(fmt::format("{}_{}", AudioNames::SlotStop, col));
    stopReelAudio(col);
    if (col + 1 < reelCol && !_reel[col + 1].stopped) playReelAudio(col + 1);
    if (col == centerCol && lastReelGlow) lastReelGlow->setActive(lastReelCurveType > 0);
}

// Lights and sounds

void SpinningReels::Celebrate(const std::function<bool(int symbolId)>& pays) {
    // Comes first, as it ends older pulses and sets the line back to scale 1, from where the new
    // ones start.
    ShowLights(true);
    for (int col = 0; col < reelCol; ++col)
        if (pays(GetReelSymbolId(col, centerRow)))
            scaleTo(GetSpinSymbol(col, centerRow), 1.17f, 0.2).ease(Ease::InOutSine).pingPong(6);
}

void SpinningReels::ShowLights(bool win) {
    for (int col = 0; col < reelCol; ++col)
        if (const Ref<Object>& symbol = _reel[col].symbols[GetModelRow(col, centerRow)].object) {
            killTweens(*symbol);
            symbol->setScale(1);
        }
    if (lastReelGlow) lastReelGlow->setActive(false);
    if (winGlow) winGlow->setActive(win);
    if (BulbChain* chain = bulbs ? bulbs->get<BulbChain>() : nullptr)
        chain->Play(win ? BulbChain::Mode::Flash : _running ? BulbChain::Mode::Chase : BulbChain::Mode::Idle);
}

void SpinningReels::playReelAudio(int col) {
    stopReelAudio(col);
    // The third reel has a sound of its own when it is drawn out; otherwise it shares that of the
    // second.
    const int sound = col == reelCol - 1 && lastReelCurveType == 0 ? col - 1 : col;
    _reel[col].audioId =
        AudioManager::Instance().playEffectSound(fmt::format("{}_{}", AudioNames::SlotSpin, sound), true);
}

void SpinningReels::stopReelAudio(int col) {
    // The id is cleared even if nothing can be stopped, so a second call does nothing.
    if (const int id = std::exchange(_reel[col].audioId, -1); id > 0 && AudioManager::InstanceExists())
        AudioManager::Instance().stopAudio(id);
}

void SpinningReels::hidden() {
    for (int col = 0; col < reelCol; ++col) stopReelAudio(col);
}
