/*
 * Runs the player's main scene, which switches between the slot machine and the island. The first
 * entry sets up both managers and the camera and then reports ready; later entries skip this and
 * only take over what the switch asked for. _showingStatus tells which half is up and steers
 * swipes, the menu and the switching itself. Showing the island pushes a logic scene on the store,
 * and going back to the slot pops it, so the two must stay paired. Event listeners are held only
 * between entering and leaving.
 */
#include "game/app/scenes/player_scene.h"

#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/animator.h"
#include "game/analytics/log_manager.h"
#include "game/app/camera/main_camera_controller.h"
#include "game/app/camera/screen_swiper.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/profile_manager.h"
#include "game/flow/bet_popups.h"
#include "game/flow/check_manager.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/island_helper.h"
#include "game/island/player_island_loader.h"
#include "game/island/player_island_manager.h"
#include "game/slot/slot_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"

// Runs the lambda once at most per scene manager, which keeps this scene after the first visit
// because outlivesLeaving is true.
static const SceneFactory factory{SceneType::Player, [] { return std::make_shared<PlayerScene>(); }};

static void fire(std::string_view event) { EventManager::Instance().TriggerEvent(event); }

PlayerScene* PlayerScene::Current() {
    // The scene manager sets its current scene only after OnEnter has returned, so during OnEnter
    // this still gives null.
    return dynamic_cast<PlayerScene*>(SceneManager::Instance().GetCurrScene());
}

void PlayerScene::OnPrepareEnter(const SceneArgs& args) {
    _showIsland = args.showIsland;
    _showShop = args.showShop;
    // A later visit keeps the island it has; the loader in the arguments is not looked at.
    if (_inited) return OnEnterReady();
    _islandLoader = args.islandLoader;
    InitIsland();
}

// Serves the first entry and each later move to a new island. The manager object is built the
// first time and then used again with the new loader.
void PlayerScene::InitIsland() {
    if (!_islandManager) {
        _islandManager = Object::create("PlayerIslandManager").add<PlayerIslandManager>();
        _islandManager->object().setWorldPosition({0, PlayerIslandManager::islandOffset, 0});
        _islandManager->object().add<Animator>().load("menu_aside");
        GameManager::Instance().playerIslandManager = _islandManager;
    }
    if (!_islandLoader) {
        logError("[PlayerScene] InitIsland(): _islandLoader is null, this should never happen.");
        return LogManager::Instance().logError("InitIslandException", "_islandLoader is null");
    }
    if (_islandManager->Init(*_islandLoader)) OnIslandInitOver();
}

void PlayerScene::OnIslandInitOver() {
    // Unlike the island manager, the slot group is looked up and not created, so it must already
    // stand in the scene.
    if (!_slotManager) {
        _slotManager = Object::findShown("SlotGroup")->get<SlotManager>();
        _slotManager->object().add<Animator>().load("menu_aside");
    }
    _slotManager->Init(*_islandLoader);
    _mainCameraController = Camera::main()->object().get<MainCameraController>();
    _mainCameraController->Init(_slotManager->object(), _islandManager->object());
    // Reports ready on the first setup only. When ShowNextIsland comes through here later, no
    // switch is waiting for an answer.
    if (!std::exchange(_inited, true)) OnEnterReady();
}

void PlayerScene::OnEnter() {
    // Must come before isNewcomer is read, so that a player who has already built something isn't
    // treated as new.
    if (IslandHelper::FirstBuildingBuilt()) GuideUtil::SetGuideFinished(GuideStep::AvatarAndName);
    TopUIController::OpenAndInit();
    _slotManager->Show();
    _islandManager->object().setActive(true);

    // A newcomer lands on the island whatever the switch asked for, and without the shop.
    const bool isNewcomer = !GuideUtil::IsGuideFinished(GuideStep::AvatarAndName);
    if (isNewcomer || _showIsland) {
        // Leaving has moved the camera off the island, so it is shown anew even when it showed last.
        if (_showingStatus == ShowingStatus::Island) StoreManager::Instance().popLogicScene();
        // With the status still at Island, ShowIsland would return early and not move the camera.
        // The pop above balances the push that ShowIsland is about to repeat.
        _showingStatus = ShowingStatus::None;
        ShowIsland(false, _showShop && !isNewcomer);
    } else {
        ShowSlot(false);
    }
    // The wishes hold for one entry; the next switch sets them anew.
    _showIsland = _showShop = false;
    Listen(true);
}

void PlayerScene::OnEnterOver(SceneType prevSceneType) {
    // With no scene before it, this is the start of the game and not a return.
    if (prevSceneType == SceneType::None) return;
    if (prevSceneType == SceneType::Attack || prevSceneType == SceneType::Raid) {
        ReturnToSlotEventParam param;
        param.SceneType = prevSceneType;
        EventManager::Instance().TriggerEvent(EventKeys::OnReturnToSlot, param);
    }
    CheckManager::Instance().showReturnMainScenePop(prevSceneType);
    fire(EventKeys::ReturnToPlayerScene);
}

// _showingStatus is left as it is. The next OnEnter needs it to know whether a logic scene of the
// store is still pushed.
void PlayerScene::OnLeave() {
    _slotManager->Hide();
    _islandManager->object().setActive(false);
    _mainCameraController->ResetPos();
    fire(EventKeys::ExitPlayerScene);
    Listen(false);
}

void PlayerScene::Listen(bool on) {
    // Adding and removing go through the same table, so a new entry can't be added without also
    // being removed.
    const std::pair<std::string_view, EventListener> listeners[] = {
        {EventKeys::ScreenSwiped, {this, &PlayerScene::OnScreenSwiped}},
        {EventKeys::OnOpenMenu, {this, &PlayerScene::MoveLeft}},
        {EventKeys::OnGoToNextIsland, {this, &PlayerScene::GoToNextIsland}},
        {EventKeys::OnShowNextIsland, {this, &PlayerScene::ShowNextIsland}},
    };
    EventManager& events = EventManager::Instance();
    for (const auto& [event, listener] : listeners)
        on ? events.AddListener(event, listener) : events.RemoveListener(event, listener);
}

void PlayerScene::ShowIsland(bool animated, bool showShop) {
    // Already there, so no curtain and no second push on the store; at most the shop opens.
    if (_showingStatus == ShowingStatus::Island) {
        if (showShop) _islandManager->ShowShop(PlayerIslandManager::OpenType::Menu);
        return;
    }
    UIManager::Instance().CloseUI<SuperBetShowController>();
    _islandManager->Show();
    // Everything that the player shouldn't see happens in here, behind the curtain. In an animated
    // switch ShowingScene therefore still names the old half until the curtain has closed, 0.7
    // seconds later.
    const auto switchHalves = [this, showShop] {
        _slotManager->Hide();
        _showingStatus = ShowingStatus::Island;
        if (showShop) _islandManager->ShowShop(PlayerIslandManager::OpenType::Menu);
        fire(EventKeys::OnEnterPlayerIsland);
        _mainCameraController->MoveToIsland({}, false);
        StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::build);
    };
    if (animated) SceneManager::Instance().ShowSwitchSceneAnim(switchHalves);
    else switchHalves();
}

void PlayerScene::ShowSlot(bool animated, std::function<void()> onFinished) {
    // The callback runs even when nothing has to change, but OnEnterSlot isn't fired again.
    if (_showingStatus == ShowingStatus::Slot) {
        if (onFinished) onFinished();
        return;
    }
    const auto switchHalves = [this] {
        _slotManager->Show();
        // Coming from None, at the first entry, there is no island to exit and nothing was pushed,
        // so a pop would upset the store's stack.
        if (_showingStatus == ShowingStatus::Island) {
            fire(EventKeys::OnExitPlayerIsland);
            StoreManager::Instance().popLogicScene();
        }
        _showingStatus = ShowingStatus::Slot;
        _mainCameraController->MoveToSlot({}, false);
    };
    // With the curtain this waits until it is open again, 0.7 + 0.9 = 1.6 seconds after the start.
    // Without it, it follows the change directly.
    const auto finish = [onFinished = std::move(onFinished)] {
        fire(EventKeys::OnEnterSlot);
        if (onFinished) onFinished();
    };
    if (animated) return SceneManager::Instance().ShowSwitchSceneAnim(switchHalves, finish);
    switchHalves();
    finish();
}

void PlayerScene::OnScreenSwiped(const SwipingScreenEventParam& swipe) {
    const bool isTold = GuideUtil::IsGuideFinished(GuideStep::SwipeToIsland);
    // Swipes are ignored until at least one of the two guide steps is finished.
    if (!isTold && !GuideUtil::IsGuideFinished(GuideStep::AvatarAndName)) return;
    // Read once, before ShowIsland can change it. Up leads from slot to island, down leads from
    // slot to the daily wheel or from island to slot, and up on the island does nothing.
    const bool onSlot = _showingStatus == ShowingStatus::Slot;
    if (swipe.Direction == ScreenSwipeDirection::Up && onSlot) ShowIsland(true);
    if (swipe.Direction != ScreenSwipeDirection::Down) return;
    if (onSlot) DailyWheelManager::Instance().switchDailyWheel();
    else if (!_islandManager->IsBuildIng() && _islandManager->swiperEnable()) ShowSlot(true);
}

// The side menu pushes the shown half aside.
void PlayerScene::MoveLeft(const OpenMenuEventParam& menu) {
    if (_showingStatus == ShowingStatus::Slot) _slotManager->showCoinKing();
    // Any status but Island, None included, moves the slot half.
    Object& half =
        _showingStatus == ShowingStatus::Island ? _islandManager->object() : _slotManager->object();
    // Both halves have loaded the animator "menu_aside" during setup. An OpenStatus other than 1
    // or 2 moves nothing.
    if (menu.OpenStatus == 1) half.get<Animator>()->setTrigger("open");
    if (menu.OpenStatus == 2) half.get<Animator>()->setTrigger("close");
}

void PlayerScene::GoToNextIsland(const GoToNextIslandEventParam* param) {
    // The event may come without a parameter or a reward. A reward is handed over before the
    // switch to the slot begins.
    if (param && param->islandMasterReward)
        CheckManager::Instance().setNewIslandReward(param->islandMasterReward);
    ShowSlot(true);
}

void PlayerScene::ShowNextIsland() {
    // There is no further island to load, so the present one is just shown.
    if (KProfileManager::Instance().ReachedMaxIsland()) return _islandManager->Show();
    _islandLoader = GameManager::Instance().playerIslandLoader();
    InitIsland();
}
