#pragma once

#include "engine/motion/flow.h"
#include "game/island/target_island_manager_base.h"

class AttackAnimController;
class AttackPanelController;
class IslandTargetButton;
struct S2CAttack;

// The attack: the player picks a building of another island, the server says whether the shot hits, and the
// cannon shows it.
class AttackIslandManager : public TargetIslandManagerBase {
public:
    enum class TargetType { Random, Friends, Revenge };  // how the target was chosen

    void OnShow() override;
    void OnSwitchTarget(std::shared_ptr<TargetInfo> target, TargetType type);
    void OnAttack(BuildingType buildingType);

private:
    void InitIsland() override;
    void ShowAttackButtons(bool show);
    IslandTargetButton* ButtonToPointAt() const;  // none when nothing can be hit
    void FinishGuideStep();
    Flow<> SwitchTarget(std::shared_ptr<TargetInfo> target, TargetType type);

    Flow<> Attack(BuildingType buildingType);
    void Book(const S2CAttack& reply);
    Flow<> Shoot(BuildingType buildingType, std::shared_ptr<S2CAttack> reply);
    void OnExit();

    Ref<AttackPanelController> attackPanel;
    Ref<AttackAnimController> attackAnimCtrl;
    TargetType targetType = TargetType::Random;
    int guidingState = 0;  // which of the tutorial's two attacks this is
    Routine attacking, switching;
    int refusals = 0;
    bool responded = false;
};
