#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/motion/flow.h"
#include "engine/world/fields.h"
#include "engine/world/timer.h"
#include "game/data/on_the_way.h"
#include "game/net/messages/slot.h"
#include "game/slot/reels/slot_records.h"
#include "game/slot/reels/spin_button.h"

class SpinningReels;
template <class R>
struct Answer;
enum class GuideDialogId;

// Turns a press of the spin button into a settled result: takes the bet, asks the server, lands the reels and
// pays. It stands on the object of its reels.
class KSkerrinSpinLayer : public Component, public SpinHandler {
public:
    void Spin();  // a press: ends auto spin, or else starts a spin
    void AutoSpin() override;
    void StopAutoSpin();
    bool CanSpin() const override;
    bool CanAutoSpin() const override;

    KSlotState getSlotState() const { return slotState; }
    bool isAutoSpin() const { return _autoSpin; }

    void resetActivitySymbolObjPool();  // an event that may have a symbol on the reels has come or gone
    void ResetIslandSymbolObjPool();    // another island has brought its chest and bag

    Field<Object> coinAnimCenter{this, "coinAnimCenter"};

    void created() override;

private:
    SpinningReels& reels() const;
    void resetReelConfig(bool isActivity);

    // A spin, in its order
    void StartSpin();
    Flow<> PlaySpin();
    Flow<Answer<S2CSpin>> SendSpinRequest(int32_t bet);
    Flow<Answer<S2CSpin>> Ask(C2SSpin spin);
    Flow<> TakePresentSpins(KSpinResult& result);
    void HandleSpinResult(const S2CSpin& reply);
    std::shared_ptr<S2CSpin> handleErrorSpinResult(const Answer<S2CSpin>& answer,
                                                   int32_t bet);  // pays nothing
    void updateActivities(const S2CSpin& reply);
    void FinishSettle(bool answered);
    void OnReceiveServerResult(const S2CSpin& push);

    // What it pays: spin_layer_results.cpp
    Flow<> ShowSpinResult(std::shared_ptr<S2CSpin> reply);
    void PayCoins(const S2CSpin& reply);
    void PayUnseen(const S2CSpin& reply);  // of a spin whose answer was lost
    Flow<> PayShields(std::shared_ptr<KSpinResult> result);
    Flow<> PaySpins(int32_t spins);
    Flow<> GoToTarget(std::shared_ptr<KSpinResult> result);
    Flow<> Explain(GuideDialogId dialog);
    void logSpinEvent(const S2CSpin& reply) const;
    void OnSlotItemAnimEnd();
    void OnReturnToSlot() { _away = false; }

    Field<SpinButton> m_spinButton{this, "spinBtn"};
    Field<Object> slotCenter{this, "slotCenter"};
    Field<Object> coinKingCenter{this, "coinKingCenter"};

    KSlotState slotState = KSlotState::ready;
    bool _autoSpin = false;
    Timer _settleTimer;  // the pause before an automatic spin

    struct Unanswered {
        C2SSpin spin;
        std::shared_ptr<EarlyTotals> totals;
    };
    std::optional<Unanswered> _unanswered;  // it may be booked

    // Of the spin that runs
    int64_t net_start_time = 0;
    bool isActivityValueChange = false;
    bool _away = false;      // on the island that it attacks or raids
    Later<bool> _itemShown;  // false: the way to that island has failed
};
