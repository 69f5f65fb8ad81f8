#pragma once

#include "engine/motion/flow.h"
#include "game/activities/battle_pass/battle_pass_activity.h"

class BattlePassIntroduceController;
class RewardItemController;
struct BattlePassCellHelper;

// A row of the track: the free reward on the left, that of the pass on the right, and its stud between them.
class BattlePassCellController : public Component {
public:
    void setCellData(BattlePassIntroduceController& screen, const BattlePassActivity& pass, int index);
    void refreshStatus();  // all that depends on the record
    void refreshClaimStatus(bool isPass);
    void refreshDynamicCard();
    void playUnlock();

    // The replay of a gain
    void setLastStatus(int lastStage);  // as before it was reached
    void hideMarkers();
    Flow<> curProgressAnim();                       // it becomes the row in progress
    Flow<> lastProgressAnim(bool needAdaptScroll);  // it is reached

private:
    void showRewards(Object& parent, const Items& items);
    void showMarkers(bool shown);
    void popClaimButtons();
    void onClickLock();

    Ref<BattlePassCellHelper> view;
    Ref<BattlePassIntroduceController> screen;
    ActivityRef<BattlePassActivity> activity;
    int index = 0;
    Ref<RewardItemController> dynamicCard;
};
