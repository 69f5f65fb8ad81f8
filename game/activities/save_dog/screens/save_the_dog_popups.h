#pragma once

#include "game/activities/activity_claim.h"
#include "game/activities/save_dog/save_the_dog_activity.h"
#include "game/rewards/popups/reward_grid_popup.h"
#include "game/ui/ui_tips_base.h"

// Cheers for a level that is won. Closing it tells the server of a level that is new, and ends the level.
class SaveTheDogWinController : public UIPopupBase {
public:
    static void createAndPopup(SaveTheDogSceneController& scene, const ActivityRef<SaveTheDogActivity>& event,
                               int level);
    void Open(SaveTheDogSceneController& wonIn, const ActivityRef<SaveTheDogActivity>& event, int wonLevel);
    void DestroySelf() override;

private:
    void onClose();
    static Flow<> onLevelComplete(Ref<SaveTheDogWinController> popup, Ref<SaveTheDogSceneController> scene,
                                  ActivityRef<SaveTheDogActivity> event, int level);

    Field<Text> levelLabel{this, "levelLabel"};
    Action clickClose{this, "onClose", [this] { onClose(); }};

    Ref<SaveTheDogSceneController> scene;
    int level = 0;
    ActivityRef<SaveTheDogActivity> activity;
    bool netFlag = false;
};

// Shows the energy that a full bar pays, and claims it.
class SaveTheDogRewardController : public RewardGridPopup {
public:
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open

    static void createAndPopup(int activityId, int levelId, const Items& items, Callback callback);
    void Open(int eventId, int level, const Items& items, Callback callback);

private:
    Ask claim() override {
        return [section = section, level = levelId] { return claimEnergy(section, level); };
    }
    static Flow<Claim> claimEnergy(ActivityClaim::ShownSection section, int levelId);
    void onRefused() override;

    ActivityClaim::ShownSection section;
    int levelId = 0;
};

// Says beside the info button what an attack and a raid bring.
class SaveTheDogInfoController : public UITipsBase {
public:
    static void createAndPopup(const std::string& path, int attackBet, int raidBet, Vec3 fromPos,
                               float closeTime);
    void Open(int attackBet, int raidBet, Vec3 fromPos, float closeTime);

private:
    Field<Text> attackBetLabel{this, "attackBetLabel"};
    Field<Text> raidBetLabel{this, "raidBetLabel"};
};
