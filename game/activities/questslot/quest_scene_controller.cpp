/*
 * Builds the scene by placing the event's templates under named nodes, then finds the panel, the
 * reels and the spin button among them and connects them. OnShow has to succeed before the panel
 * and the reels are used, since later calls don't check those pointers. A spin reaches the wheel
 * and the progress bar through this class, and the event sent at the end makes the reels ready for
 * the next one.
 */
#include "game/activities/questslot/quest_scene_controller.h"

#include "game/activities/questslot/popups/quest_claim_popups.h"
#include "game/activities/questslot/popups/quest_info_screens.h"
#include "game/activities/questslot/popups/quest_reward_list.h"
#include "game/activities/questslot/quest_operation_controller.h"
#include "game/activities/questslot/quest_spin_layer.h"
#include "game/activities/questslot/quest_top_controller.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/ui/guide/ui_guider.h"

REGISTER_COMPONENT(ZezizoSceneController);

bool ZezizoSceneController::OnShow(ActivityBase* activity) {
    auto* quest = dynamic_cast<ZezizoQuestActivity*>(activity);
    // The list is also empty when there is no current stage, so the scene doesn't open without a
    // bet to play.
    if (!quest || quest->getBetList().empty()) return false;
    const auto place = [&](std::string_view view, std::string_view node) {
        const Ref<Template> found = quest->getView(view);
        // A missing template or node is passed over here; if a needed part is absent, the lookups
        // below find nothing and OnShow returns false.
        if (Object* parent = object().findBelow(node); found && parent) found->instantiate(parent);
    };
    place("ZezizoQuestSlot", "slotNode");
    place("SpinBtn", "spinBtnNode");
    place("Background", "backgroundNode");
    place("Front", "frontNode");

    _slotController = object().inChildren<ZezizoSlotOperationController>();
    _spinController = object().inChildren<ZezizoSpinLayer>();
    SpinButton* spinButton = object().inChildren<SpinButton>();
    if (!_slotController || !_spinController || !spinButton) return false;
    _zezizoTopUIController = ZezizoQuestTopController::createAndPop(*quest, *this);
    if (!_zezizoTopUIController) return false;

    _spinController->init(*quest, *this, *spinButton);
    _slotController->init(*quest, *this);
    LogManager::Instance().logQuestEnter(quest->getQuestsName(), quest->getInstanceId());
    return true;
}

void ZezizoSceneController::showOver() {
    // Cleared before checkEnter, because with a waiting gift the panel calls canLeaveScene, which
    // would otherwise return before stopping auto spin.
    isEntering = false;
    _slotController->checkEnter();
}

void ZezizoSceneController::Release() {
    if (_zezizoTopUIController) _zezizoTopUIController->Close();
    // The event may end under its tutorial, or behind one of these.
    if (UIGuider::InstanceExists()) UIGuider::Instance().Hide();
    if (UIManager::InstanceExists()) {
        UIManager::Instance().CloseUI<ZezizoRewardListController>();
        UIManager::Instance().CloseUI<ZezizoStartUpController>();
        UIManager::Instance().CloseUI<ZezizoQuestPayTableController>();
    }
    EventSceneController::Release();
}

bool ZezizoSceneController::canChangeBet() const {
    // Unlike canLeaveScene, this only looks and leaves auto spin running.
    return !_spinController->isAutoSpin() && _spinController->getSlotState() == KSlotState::ready;
}

bool ZezizoSceneController::canLeaveScene() const {
    if (isEntering) return false;
    // This prevents the next spin but doesn't break off the current one, so the answer stays false
    // until that has settled.
    _spinController->StopAutoSpin();
    return _spinController->getSlotState() == KSlotState::ready;
}

void ZezizoSceneController::refreshRaidProtect() {
    if (_zezizoTopUIController) _zezizoTopUIController->refreshRaidProtect();
}

Flow<> ZezizoSceneController::showWheelAnim(int rewardIndex) {
    return _slotController->onGetRewardIndex(rewardIndex);
}

Flow<> ZezizoSceneController::showProgressAnim() {
    co_await _slotController->showProgressAnim();
    // Sent after the gift popup has closed. The spin layer waits for it to leave the settle state;
    // without it no further spin could start.
    EventManager::Instance().TriggerEvent(EventKeys::ZezizoSlotAnimEnd);
}
