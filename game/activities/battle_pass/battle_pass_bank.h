#pragma once

#include "engine/motion/tween.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/ui/ui_popup_base.h"

struct BattlePassBonusCellHelper;

// The safe at the foot of the track: what it is for, and how many spins it holds.
class BattlePassBonusCellController : public Component {
public:
    static Ref<BattlePassBonusCellController> createCellItem(const BattlePassActivity& pass, Object& parent);

    void refreshTextStatus();
    void setProgressValue(int current);
    Tween countUpTo(int current);
    Object& safeBox() const;

private:
    void init(const BattlePassActivity& pass);

    Ref<BattlePassBonusCellHelper> view;
    ActivityRef<BattlePassActivity> activity;
    int maxSpins = 0;
    int currentValue = 0;
};

// Pays the bank out, after the end of the pass.
class BattlePassBonusClaimController : public UIPopupBase {
public:
    void Open(const BattlePassActivity& pass);

private:
    void onClaim();
    static Flow<> claimBank(Ref<UIPopupBase> popup, ActivityRef<BattlePassActivity> pass);

    ActivityRef<BattlePassActivity> activity;
    bool netFlag = false;
};
