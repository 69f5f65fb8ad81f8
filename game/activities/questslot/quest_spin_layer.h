#pragma once

#include "engine/world/timer.h"
#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/data/on_the_way.h"
#include "game/net/request.h"
#include "game/slot/reels/slot_records.h"
#include "game/slot/reels/spin_button.h"

class SpinningReels;
class ZezizoSceneController;
struct QuestSpinResult;
struct S2CQuestSpin;

// A spin of the quest slot, from the bet to the mission's progress. It stands on the object of the reels.
class ZezizoSpinLayer : public Component, public SpinHandler {
public:
    void init(const ZezizoQuestActivity& activity, ZezizoSceneController& controller, SpinButton& spinButton);

    void Spin();  // the button: it stops auto spin, or else starts a spin
    bool CanSpin() const override;
    bool CanAutoSpin() const override { return true; }
    void AutoSpin() override;
    void StopAutoSpin();

    bool isAutoSpin() const { return _autoSpin; }
    KSlotState getSlotState() const { return slotState; }

private:
    SpinningReels& reels() const;
    void dressSymbol(Object& object, const KSlotSymbol& symbol, bool blur) const;

    void StartSpin();
    Flow<> PlaySpin();
    Flow<Shared<QuestSpinResult>> SendSpinRequest(int64_t bet);  // none for a failed spin
    bool isSound(const QuestSpinResult& result) const;
    void OnReceiveServerResult(const S2CQuestSpin& reply);
    void handleErrorSpinResult(const Answer<S2CQuestSpin>& answer, int64_t bet);

    Flow<> ShowSpinResult(Shared<QuestSpinResult> result);
    Flow<> payLine(Shared<QuestSpinResult> result);
    Flow<> payWheel(Shared<QuestSpinResult> result);
    void payGain(int64_t gain, bool longCount, std::string_view reason);
    Flow<> showSlotSymbolAnim(List<int32_t> symbolIds);
    Flow<> showBigWin();
    void FinishSettle();
    void showStore();

    ActivityRef<ZezizoQuestActivity> quest;
    Ref<ZezizoSceneController> _controller;
    Ref<SpinButton> _spinButton;
    KSlotState slotState = KSlotState::ready;
    bool _autoSpin = false;
    Timer autoSpinTimer;
    std::unique_ptr<OnTheWay> won;  // until the reels stand
};
