#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/widgets/widgets.h"
#include "game/core/event_params.h"
#include "game/slot/reels/spin_button.h"
#include "game/slot/spin_layer.h"

class KSlotActivityController;
class KSlotAtlasController;
class KSlotOperationController;
class PlayerIslandLoader;
class SlotCoinKingController;

// The slot half of the player's scene: all that stands around the reels, and whether the player may leave.
class SlotManager : public Component {
public:
    void Init(PlayerIslandLoader& islandLoader);  // takes its machine, in place of the one it has
    void SetIslandChanged() { _islandChanged = true; }

    void Show() { holder->setActive(true); }
    void Hide();
    bool canLeaveSlotUI(bool stopAuto);  // every entrance asks first; a spin that runs is never cut off
    void setClickEnabled(bool enabled);

    void showCoinKing();
    void CheckWeakGuideSpin();            // the hand on the button, for a newcomer
    void CheckGuideBet();                 // the mask over the bet button, once
    void shieldToSpinAnim(int spins);     // shows them; the profile has them already
    void addSpinTextMoveTips(int spins);  // "+10" over the counter

    KSlotActivityController* ActivityController() const;     // the collect event's bar; none before `Init`
    Ref<Sprite> getSlotSprite(std::string_view name) const;  // of the island's machine

    Field<SpinButton> spinBtn{this, "spinBtn"};
    Field<KSkerrinSpinLayer> spinController{this, "spinController"};

    void update(float seconds) override;

private:
    void BindMachine(Object& machine);
    void RegisterEvents();
    void addCheck();
    KSlotOperationController& panel() const;
    SlotCoinKingController& coinKing() const;

    void OnEnterSlot();
    void GuideFirstSpin();
    void OnReturnToSlot(const ReturnToSlotEventParam& from);
    void OnStartSwitchIsland() { spinBtn->resetAnim(); }
    void RefreshCoinKing(const animParam* param);

    void OnClickBet();
    void OnBetChanged();
    void RefreshBetLabel();
    void OnSuperBet();

    void ShowSpinResult(const SpinResultEventParam* result);
    Flow<> ShowCoinBoom(int64_t coins);

    void DressSpinButton();
    void OnActivityStartOrEnd(const ActivityIdParam& activity);
    void OnActivityValueChanged(const ActivityParam& change);
    void OnCollectActivityRefresh(const refrshActivityParam* param);

    // The counter of spins: slot_manager_spins.cpp
    void OnItemChanged(const ItemChangeEventParam& change);
    void RefreshSpins(bool anim);
    void RefreshSpinLeftTime();
    Flow<> RequestRefill();
    Flow<> ShowSpinsGain(int spins, std::function<void()> onAnimFinish);

    Field<Object> holder{this, "holder"};
    Field<Object> machineHolder{this, "machineHolder"};
    Setting<Ref<Template>> coinKingPrefab{this, "coinKingPrefab"};
    Setting<Ref<Template>> activityProgressPrefab{this, "activityProgressPrefab"};
    Setting<Ref<Template>> coinBoomLabelPrefab{this, "coinBoomLabelPrefab"};
    Setting<Ref<Atlas>> commonSlotTexturesAtlas{this, "commonSlotTexturesAtlas"};

    // Of the island whose machine it shows
    std::string _islandName;
    Ref<KSlotOperationController> _slotController;
    Ref<KSlotAtlasController> _slotAtlasController;
    Ref<SlotCoinKingController> _coinKingController;
    Ref<KSlotActivityController> _activityController;
    Ref<Text> _coinBoomResultLabel;

    int showCount = 0;            // of islands
    bool _islandChanged = false;  // since the player was last here
    bool clickFlag = true;
    Routine _refill, coinBoomSeq;
};
