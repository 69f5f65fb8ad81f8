#pragma once

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/rewards/tips/icon_tip.h"
#include "game/ui/ui_popup_base.h"

class RewardItemController;

// One stop on the treasure map.
class ZezizoStageView : public Component {
public:
    void show(const ZezizoQuestActivity& activity, int index);

    Field<Object> slot{this, "slot"};  // of its gift box
    Event<> clickEvent{this, "onClick"};

private:
    Field<Image> stage{this, "stage"};
    Field<Text> numberLabel{this, "numberLabel"};
    Field<Image> giftIcon{this, "giftIcon"};
    Field<Object> goldenCard{this, "golden_card"};
};

// The quest as a treasure map: the stages with their gift boxes, and the grand prize.
class ZezizoRewardListController : public UIPopupBase {
public:
    static Ref<ZezizoRewardListController> createAndPopup(const ZezizoQuestActivity& activity);
    void Open(const ZezizoQuestActivity& activity);
    void ShowOver() override;

private:
    void onShowRewardDetail(int index);
    Flow<> guideGrandPrize();

    Field<Object> rewardNode{this, "rewardNode"};
    Fields<ZezizoStageView> stageList{this, "stageList"};
    Fields<Object> passLineList{this, "passLineList"};

    ActivityRef<ZezizoQuestActivity> quest;
    Ref<RewardItemController> lastGrandPrize;
};

// What a stage's gift box holds, for three seconds.
class ZezizoQuestRewardTipController : public IconTip {
public:
    static void createAndPopup(const Items& items, Vec3 fromPos);
    void Open(const Items& items, Vec3 fromPos);

private:
    Field<Object> rewardNode{this, "rewardNode"};
};

// A new stage has opened higher bets.
class ZezizoHighBetController : public IconTip {
public:
    static void createAndPopup(Vec3 fromPos);
    void Open(Vec3 fromPos);
};
