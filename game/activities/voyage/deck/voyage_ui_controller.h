#pragma once

#include <array>

#include "engine/motion/flow.h"
#include "game/data/records/item.h"
#include "game/ui/guide/guide_step.h"
#include "game/ui/ui_base.h"

class VoyageDiceItemController;
class VoyageMapController;
class VoyageRewardBoardController;
class VoyageRewardItemController;
class VoyageTreasureActivity;
struct VoyageUIHelper;

// The ship's deck, on which the voyage is played: a round for each stage, in which the cups show their prizes and
// whirl while the server draws, and the player picks one.
class VoyageUIController : public UISceneBase {
public:
    static Ref<VoyageUIController> createAndPop();  // none without a voyage that can be played
    void Open(Shared<VoyageTreasureActivity> voyage);
    bool canLeaveScene() const { return clickFlag; }
    void destroyed() override;

    // For the cups
    void onClickCup(int index);
    void flyRewardAnim(const Shared<Item>& item, Vec3 startPos, double flyTime);
    void playSound(std::string_view name) const;

private:
    void refreshUI();
    Flow<> begin();
    Flow<> guideVoyageStart(GuideStep step);

    Flow<> startNewRound(bool isNext);
    Flow<> withAllCups(Flow<> (VoyageDiceItemController::*motion)());
    Flow<> whirl(bool golden);
    Flow<> askForDraw();
    void setDiceCupClickFlag(bool flag);
    void setQuitBtnEnable(bool enable);

    Flow<> pick(int index);
    void onOpenDiceCup(const Shared<Item>& item);
    Flow<> offerRevive();
    Flow<> handleNetError(int errorCode);
    Flow<> onClickBack();
    static Flow<> switchToHome();

    Shared<VoyageTreasureActivity> _activity;
    Ref<VoyageUIHelper> view;
    std::array<Ref<VoyageDiceItemController>, 4> diceItemList;
    Ref<VoyageMapController> mapController;
    Ref<VoyageRewardBoardController> rewardBoardController;
    Ref<VoyageRewardItemController> flyRewardItem;
    bool clickFlag = false;    // the cups wait for the pick
    bool netOverFlag = false;  // this round's draw has come
};
