#pragma once

#include "engine/motion/flow.h"
#include "game/app/scenes/event_scene.h"

class ZezizoQuestTopController;
class ZezizoSlotOperationController;
class ZezizoSpinLayer;

// Builds the quest's scene from the event's templates, and stands between its top bar, panel and reels.
class ZezizoSceneController : public EventSceneController {
public:
    bool OnShow(ActivityBase* activity) override;
    void showOver() override;
    void Release() override;

    bool canChangeBet() const;
    bool canLeaveScene() const override;  // the reels rest; asking stops auto spin
    Ref<ZezizoQuestTopController> getTopUIController() const { return _zezizoTopUIController; }

    // The steps of a spin
    void refreshRaidProtect();
    Flow<> showWheelAnim(int rewardIndex);
    Flow<> showProgressAnim();  // the last: it ends with "ZezizoSlotAnimEnd"

private:
    Ref<ZezizoQuestTopController> _zezizoTopUIController;
    Ref<ZezizoSlotOperationController> _slotController;
    Ref<ZezizoSpinLayer> _spinController;
    bool isEntering = true;  // the scene to which it would go back isn't known yet
};
