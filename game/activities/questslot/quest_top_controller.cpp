/*
 * Runs the quest scene's top bar from its opening until the player is sent back to the scene
 * before. Open pushes the quest's logic scene onto the store manager and Close pops it, so the two
 * calls must stay paired. In between, a tick each second renews the time and the raid badge, and
 * asks to leave once the quest is no longer open. That tick, the back key and the close action all
 * meet in onClose, which decides whether the scene may be left.
 */
#include "game/activities/questslot/quest_top_controller.h"

#include "engine/platform/input.h"
#include "game/activities/countdown.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/activities/questslot/popups/quest_info_screens.h"
#include "game/activities/questslot/quest_scene_controller.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_manager.h"
#include "game/data/config_manager.h"
#include "game/data/records/activity_type.h"
#include "game/store/packs/pack_entrances.h"
#include "game/store/store_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ZezizoQuestTopController);

static void addToColumn(Object& column, Object& icon, bool first) {
    icon.setParent(&column);
    icon.setScale(1);
    // Index 0 goes ahead of what is already there, so the last icon added this way stands on top:
    // a battle pass added after the pack pushes the pack to second place.
    if (first) icon.setSiblingIndex(0);
}

Ref<ZezizoQuestTopController> ZezizoQuestTopController::createAndPop(const ZezizoQuestActivity& activity,
                                                                     ZezizoSceneController& scene) {
    return UIManager::Instance().Open<ZezizoQuestTopController>(activity, scene);
}

void ZezizoQuestTopController::Open(const ZezizoQuestActivity& activity, ZezizoSceneController& scene) {
    UIPanelBase::Open();
    quest = activity;
    controller = scene;
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::quest);
    everySecond(*this, [this] { refreshTime(); });
    createPackIcon();
    createActivityIcon();

    EventManager& events = EventManager::Instance();
    // Both events run the same pass as Open does. It can be repeated freely, because an activity
    // that already has a lasting icon is skipped.
    events.AddListener(EventKeys::CreateNewActivity, {this, &ZezizoQuestTopController::createActivityIcon});
    events.AddListener(EventKeys::JoinActivity, {this, &ZezizoQuestTopController::createActivityIcon});
    events.AddListener(EventKeys::OnEnterVoyageScene, {this, &ZezizoQuestTopController::Hide});
    events.AddListener(EventKeys::OnExitVoyageScene, {this, &ZezizoQuestTopController::Show});
}

void ZezizoQuestTopController::Close() {
    for (const auto& [id, icon] : activityIconDic)
        if (icon) icon->Close();
    if (achievementPackIcon) achievementPackIcon->Close();
    // The store manager may already be gone when the game shuts down, and asking for its instance
    // then must be avoided.
    if (StoreManager::InstanceExists()) StoreManager::Instance().popLogicScene();
    UIPanelBase::Close();
}

// At the event's end a spin that is under way settles first.
void ZezizoQuestTopController::refreshTime() {
    if (quest) timeLabel->setText(quest->getLeftTimeInStr());
    refreshRaidProtect();
    // When the controller refuses to leave, nothing is latched, so the next tick simply asks
    // again.
    if (!quest || !quest->isOpen()) onClose();
}

void ZezizoQuestTopController::refreshRaidProtect() {
    raidProtectNode->setActive(quest && quest->getRaidProtectTime() > 0);
}

void ZezizoQuestTopController::createPackIcon() {
    StoreManager::Instance().openWindowIfDue();
    if (!StoreManager::Instance().IsAchievementPackAvailable()) return;
    achievementPackIcon = AchievementPackEntranceController::CreateEntranceIcon();
    if (achievementPackIcon) addToColumn(*rechargeNode, achievementPackIcon->object(), true);
}

// One that says "loading" gives way as soon as its event is open.
void ZezizoQuestTopController::createActivityIcon() {
    for (const auto& [id, activity] : ActivityManager::Instance().getActivityMap()) {
        if (!activity->reachIsland() || activity->inRight()) continue;
        // The lookup adds an empty entry for an id seen for the first time. It stays empty when no
        // icon can be made, which is why Close tests each icon.
        Ref<ActivityEntranceBase>& shown = activityIconDic[id];
        if (shown && !(shown->isLoadingPlaceholder() && activity->isOpen())) continue;
        const Ref<ActivityEntranceBase> icon = ActivityEntranceBase::createFor(*activity, false);
        if (!icon) continue;
        // The old icon is closed only once its successor exists, so a failed creation leaves the
        // placeholder in the column.
        if (shown) shown->Close();
        shown = icon;
        addToColumn(*rechargeNode, icon->object(), activity->getActivityType() == ActivityType::BATTLE_PASS);
    }
}

void ZezizoQuestTopController::update(float) {
    if (Input::backWentDown() && ConfigManager::Instance().escapeEnabled &&
        UIManager::Instance().canTouchPanel())
        onClose();
}

void ZezizoQuestTopController::onClose() {
    // The order of the tests matters: isLeaving is set only after the controller has agreed. If it
    // were set first, one refusal would block every later try, while without it two requests could
    // switch back twice.
    if (controller && controller->canLeaveScene() && !std::exchange(isLeaving, true))
        SceneManager::Instance().SwitchBack();
}

void ZezizoQuestTopController::onClickInfo() {
    if (controller && controller->canLeaveScene() && quest)
        ZezizoQuestPayTableController::createAndPopup(*quest.get());
}
