#pragma once

#include "engine/motion/tween.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/rewards/popups/claim_popup.h"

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
class BattlePassBonusClaimController : public ClaimPopup {
public:
    void Open(const BattlePassActivity& pass);

private:
    Ask claim() override {
        return [event = activity] { return claimBank(event); };
    }
    static Flow<Claim> claimBank(ActivityRef<BattlePassActivity> pass);
    Flow<> present(Items) override { co_return FakeHide(true); }

    ActivityRef<BattlePassActivity> activity;
};
