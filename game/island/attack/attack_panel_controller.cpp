/*
 * Shows whose island is under attack and later the result, and links the target list to the attack
 * mode. A choice from the list goes through switchTarget to the mode, which calls RefreshTarget
 * once the new island has loaded.
 */
#include "game/island/attack/attack_panel_controller.h"

#include "game/data/profile_manager.h"
#include "game/data/records/target_info.h"
#include "game/island/attack/attack_change_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(AttackPanelController);

void AttackPanelController::Open(std::shared_ptr<TargetInfo> target, AttackIslandManager& mode) {
    UIPanelBase::Open();
    _mode = mode;
    // Kept apart from the current target, which RefreshTarget replaces, so the list can still
    // offer the first one after a switch.
    _originTargetInfo = target;
    RefreshTarget(std::move(target));
    head->showBet(KProfileManager::Instance().Bet());
    resultCtrl->object().setActive(false);
}

void AttackPanelController::RefreshTarget(std::shared_ptr<TargetInfo> target) {
    _targetInfo = std::move(target);
    head->showOwner(EnumTextKey::attack_user_island, _targetInfo->target);
}

void AttackPanelController::OnAttackOver(bool hit, Loot loot, int bet, std::function<void()> onResultOk) {
    using Outcome = AttackRaidResultController::Outcome;
    resultCtrl->Show(hit ? Outcome::Hit : Outcome::Blocked, loot, bet, _targetInfo->target->name,
                     std::move(onResultOk));
}

void AttackPanelController::switchTarget(std::shared_ptr<TargetInfo> target,
                                         AttackIslandManager::TargetType type) {
    if (_mode) _mode->OnSwitchTarget(std::move(target), type);
}

void AttackPanelController::OpenTargetList(bool revenge) {
    // Until the tutorial's second attack is finished the list does not open, and the player stays
    // with the given target.
    if (GuideUtil::IsGuideFinished(GuideStep::Attack2))
        UIManager::Instance().Open<AttackChangeController>(revenge, *this);
}
