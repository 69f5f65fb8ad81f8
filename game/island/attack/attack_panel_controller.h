#pragma once

#include "engine/widgets/animator.h"
#include "game/island/attack/attack_island_manager.h"
#include "game/island/result/attack_raid_result_controller.h"
#include "game/island/result/target_head.h"
#include "game/ui/ui_base.h"

// Over an attack: whose island it is, the ways to another target, and at the end the result.
class AttackPanelController : public UIPanelBase {
public:
    void Open(std::shared_ptr<TargetInfo> target, AttackIslandManager& mode);
    void RefreshTarget(std::shared_ptr<TargetInfo> target);
    void HideTop() { underAttackObj->setTrigger("hide"); }
    void OnAttackOver(bool hit, Loot loot, int bet, std::function<void()> onResultOk);

    // For the list of targets
    void switchTarget(std::shared_ptr<TargetInfo> target, AttackIslandManager::TargetType type);
    const std::shared_ptr<TargetInfo>& originTargetInfo() const { return _originTargetInfo; }
    std::shared_ptr<TargetInfo> randomTargetInfo;  // kept from one opening of the list to the next

private:
    void OpenTargetList(bool revenge);

    Field<Animator> underAttackObj{this, "underAttackObj"};
    Field<TargetHead> head{this, "TargetHead"};
    Field<AttackRaidResultController> resultCtrl{this, "resultCtrl"};
    Action OnRevenge{this, "OnRevenge", [this] { OpenTargetList(true); }};
    Action OnFriends{this, "OnFriends", [this] { OpenTargetList(false); }};

    Ref<AttackIslandManager> _mode;
    std::shared_ptr<TargetInfo> _targetInfo, _originTargetInfo;
};
