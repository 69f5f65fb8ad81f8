#pragma once

#include <vector>

#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/ui/hold.h"
#include "game/ui/ui_popup_base.h"

class BattlePassBonusCellController;
class BattlePassCellController;
struct BattlePassIntroduceHelper;

// The pass's main screen: stage and progress above, and below them the track of rewards with the bank at its foot.
class BattlePassIntroduceController : public UIPopupBase {
public:
    void Open(const BattlePassActivity& pass, bool showAnim);  // `showAnim`: it replays the latest gain
    void DestroySelf() override;

    void onClaimReward(int rewardIndex, bool isPass);
    void onActive();  // offers the pass, unless the player has it
    void onActivePassOver();
    void scrollViewAdapt(bool anim, int stage);

private:
    void adaptUI();
    void refreshUI(const BattlePassActivity& pass);
    void showProgress(int total);
    void refreshCurStageLabel(int stage);
    void refreshActiveButton();
    void showQuests(float closeTime);
    BattlePassCellController* row(int index) const;  // none beyond the track
    static Flow<> claimReward(Ref<BattlePassIntroduceController> screen, ActivityRef<BattlePassActivity> pass,
                              int rewardIndex, bool isPass);

    // The replay of a gain, with touches locked: battle_pass_replay.cpp
    Flow<> replayAtOpening(int lastTotal, int total);
    Flow<> showValueChanged(int lastTotal, int total);  // badges that a claim has brought
    void setLastStatus(int lastTotal, int total);
    Flow<> checkProgress(int lastTotal, int total);
    Flow<> progressAnim(int count, int end, int stage);
    void celebrate(int stage);
    Flow<> reachRow(int stage, int curStage);
    Flow<> fillBank();
    Flow<> flyRewardAnim();

    ActivityRef<BattlePassActivity> activity;
    PassTrack track;
    Ref<BattlePassIntroduceHelper> view;
    std::vector<Ref<BattlePassCellController>> rows;
    Ref<BattlePassBonusCellController> bonusCell;
    bool netFlag = false;
    Tween scrolling;
};
