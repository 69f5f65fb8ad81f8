#pragma once

#include "engine/widgets/animator.h"
#include "game/island/result/attack_raid_result_controller.h"
#include "game/island/result/target_head.h"
#include "game/ui/ui_base.h"

struct TargetInfo;

// Over a raid: whose treasure it is, the digs that are left, the sum stolen so far, and at the end the result.
// All loot is that of one unit of the bet.
class RaidPanelController : public UIPanelBase {
public:
    void Open(std::shared_ptr<TargetInfo> target);

    void UseShovel();
    Flow<> OnRaid(Loot found,
                  Vec3 hole);  // its number rises from that place of the screen, and joins the sum
    Flow<> AnimateRaidedCoins(Loot found);
    Vec3 sumPosition() const { return raidedCoinsText->object().worldPosition(); }
    Flow<> RaidOver(bool perfect, std::int64_t boomCoins, int bet, std::function<void()> onResultOk);

private:
    Flow<> Multiply(int bet);
    Tween Count(Loot from, Loot to);
    void SetRaidedCoinText(const Loot& loot);

    Field<Animator> underRaidObj{this, "underRaidObj"};
    Field<TargetHead> head{this, "TargetHead"};
    Field<Text> totalCoinText{this, "totalCoinText"};
    Field<Text> raidedCoinsText{this, "raidedCoinsText"};
    Fields<Object> shovelObjs{this, "shovelObjs"};
    Field<Animator> flyingCoinNumObj{this, "flyingCoinNumObj"};
    Field<Text> flyingCoinNumText{this, "flyingCoinNumText"};
    Field<Object> perfectRaidObj{this, "perfectRaidObj"};
    Field<AttackRaidResultController> resultCtrl{this, "resultCtrl"};

    std::string _targetName;
    Loot _raided;
};
