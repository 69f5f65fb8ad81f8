#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/rewards/boxes/gift_box_opening.h"
#include "game/ui/ui_popup_base.h"

struct S2CClaimQuestReward;

// The two popups that claim what the quest owes. Nothing but their own end closes them, and after a time-out the
// player may claim again.

// The gift box of a finished stage.
class ZezizoSectionRewardController : public UIPopupBase {
public:
    static Ref<ZezizoSectionRewardController> createAndPopup(const ZezizoQuestActivity& activity,
                                                             Vec3 fromPos);
    void Open(const ZezizoQuestActivity& activity, Vec3 fromPos);
    void destroyed() override;

private:
    Flow<> play(Vec3 fromPos);
    Flow<Shared<S2CClaimQuestReward>> claim();  // none when it is refused

    Field<GiftBoxOpening> giftBox{this, "giftBox"};

    int activityId = 0, questIndex = 0;
    std::string activityName, questsName, instanceId;
};

// The coins with which a player begins.
class ZezizoStartUpController : public UIPopupBase {
public:
    static void createAndPopup(const ZezizoQuestActivity& activity);
    void Open(const ZezizoQuestActivity& activity);
    void destroyed() override;

private:
    void onCollect();
    Flow<> claim();

    Field<Object> rewardNode{this, "rewardNode"};
    Action collect{this, "onCollect", [this] { onCollect(); }};

    int activityId = 0;
    std::string activityName;
    Routine claiming;
};
