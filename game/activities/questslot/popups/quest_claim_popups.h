/*
 * Declares two claim popups that differ in what they ask the server for. In both, `Open` stores
 * what the request needs, so it has to run before `claim` is asked. The function that `claim`
 * returns captures copies of those values and not `this`, so the request doesn't depend on the
 * popup still being there.
 */
#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/rewards/popups/gift_box_claim_popup.h"

// The two popups that claim what the quest owes.

// The gift box of a finished stage.
class ZezizoSectionRewardController : public GiftBoxClaimPopup {
public:
    static Ref<ZezizoSectionRewardController> createAndPopup(const ZezizoQuestActivity& activity,
                                                             Vec3 fromPos);
    void Open(const ZezizoQuestActivity& activity, Vec3 fromPos);
    void destroyed() override;

private:
    // What the request, the log and the cards need to know of the stage.
    struct Stage {
        int activityId = 0, questIndex = 0;
        std::string questsName, instanceId;
    };

    Ask claim() override {
        return [stage = stage] { return claimStage(stage); };
    }
    static Flow<Claim> claimStage(Stage stage);
    void rewardAnimOver(const Items&) override;

    Stage stage;
};

// The coins with which a player begins.
class ZezizoStartUpController : public ClaimPopup {
public:
    // Opens nothing when the activity has no start-up items.
    static void createAndPopup(const ZezizoQuestActivity& activity);
    void Open(const ZezizoQuestActivity& activity);
    void destroyed() override;

private:
    Ask claim() override {
        return [id = activityId] { return claimCoins(id); };
    }
    static Flow<Claim> claimCoins(int activityId);

    Field<Object> rewardNode{this, "rewardNode"};
    Action collectTap{this, "onCollect", [this] { collect(); }};

    int activityId = 0;
};
