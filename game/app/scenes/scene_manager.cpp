/*
 * Leads the game from one scene to the next. SwitchTo picks the scene, drops a switch that is
 * still pending and starts the routine Switch, which prepares both scenes, waits for their
 * answers, covers the screen and lets Swap exchange them. _loadingInfo describes the pending
 * switch until Swap or a drop empties it, and _switch is the routine that may still be replaced.
 * Scenes that outlive leaving are kept in _loadedScene; others are made anew.
 */
#include "game/app/scenes/scene_manager.h"

#include "engine/base/log.h"
#include "engine/widgets/animator.h"
#include "game/activities/voyage/voyage_loading_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/player_scene.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/ui/ui_manager.h"

namespace {

const ReleasedAtRestart scenesAtRestart{ReleaseStep::Scenes, SceneManager::Release};

// The curtain is timed by these numbers and not by the end of its animations, so they must fit the
// animations' lengths.
constexpr double curtainCloses = 0.7, curtainOpens = 0.9;  // seconds

}  // namespace

void SceneManager::SwitchTo(SceneType sceneType, SceneArgs args) {
    const std::string_view name = sceneTypeName(sceneType);
    // Uses args by reference and so may be called only before args is moved into the routine
    // below.
    const auto refuse = [&](std::string_view line, std::string_view errorType, std::string_view message) {
        logError("{}", line);
        LogManager::Instance().logError(errorType, message);
        if (args.onFailed) args.onFailed();
    };
    if (sceneType == SceneType::None)
        return refuse("switch to none", "SwitchSceneError_none", "switch to none");
    // The curtain is already closing for this very scene. Before that point a repeated request is
    // accepted and prepares the scene again.
    if (_loadingInfo.AnimFlag && _loadingInfo.NextScene->Type == sceneType)
        return refuse("next scene is not null", "SwitchSceneError",
                      fmt::format("_prevScene : {}, _currScene : {}, nextScene : {}, sceneType : {}",
                                  sceneTypeName(_prevSceneType), sceneTypeName(CurrSceneType()), name, name));
    const Scene scene = GetOrCreateScene(sceneType);
    if (!scene)
        return refuse(fmt::format("scene create error : {}", name), "SceneCreateError",
                      fmt::format("sceneType : {}", name));

    // Stopped before the pending data changes, or the old routine could go on with the new scene.
    _switch.stop();
    // The same scene asked for again keeps the callback of the first caller, unless the new one
    // brings its own.
    if (scene == _loadingInfo.NextScene && !args.onFailed) args.onFailed = _loadingInfo.OnFailed;
    DropPendingSwitch(scene);
    _loadingInfo = {.NextScene = scene, .OnFailed = args.onFailed};
    // A switch without a curtain ends inside this call, and its scene may have asked for the next one by
    // then.
    if (const Routine routine = run(*this, Switch(std::move(args))); routine.isRunning()) _switch = routine;
}

void SceneManager::SwitchBack() {
    if (_prevSceneType != SceneType::None) SwitchTo(_prevSceneType);
}

// The pending scene comes first, so that asking twice doesn't build a second one. Null means that
// no factory is registered for the type.
SceneManager::Scene SceneManager::GetOrCreateScene(SceneType sceneType) {
    if (_loadingInfo.NextScene && _loadingInfo.NextScene->Type == sceneType) return _loadingInfo.NextScene;
    if (_loadedScene.contains(sceneType)) return _loadedScene[sceneType];
    const Scene scene = SceneFactory::Create(sceneType);
    if (scene && scene->outlivesLeaving()) _loadedScene[sceneType] = scene;
    return scene;
}

void SceneManager::DropPendingSwitch(const Scene& keep) {
    // Emptied before OnFailed is called, as that callback may ask for another switch and must find
    // nothing pending.
    const LoadingInfo pending = std::exchange(_loadingInfo, {});
    if (!pending.NextScene || pending.NextScene == keep) return;
    // A scene that is kept for later visits also keeps what it has built.
    if (!pending.NextScene->outlivesLeaving()) pending.NextScene->Release();
    if (pending.OnFailed) pending.OnFailed();
}

// Each switch waits for answers of its own, so that a late one of a replaced switch moves nothing.
Flow<> SceneManager::Switch(SceneArgs args) {
    // Both are copied now, because Swap clears _loadingInfo and changes the current scene before
    // they are last used.
    const Scene next = _loadingInfo.NextScene;
    const SceneType from = CurrSceneType();

    Later<bool> readyToLeave, readyToEnter;
    if (_currScene) {
        // The callbacks must be set before the prepare calls, since the default versions answer
        // from inside the call.
        _currScene->OnLeaveReady = [readyToLeave] { readyToLeave.set(true); };
        _currScene->OnPrepareLeave();
    }
    next->OnEnterReady = [readyToEnter] { readyToEnter.set(true); };
    next->OnEnterFailed = [readyToEnter] { readyToEnter.set(false); };
    next->OnPrepareEnter(args);
    // Both scenes prepare at the same time, and the old one stays current until both have
    // answered.
    if (_currScene) co_await readyToLeave;
    // The new scene has given up: it is released, its caller is told, and the old scene stays.
    if (!co_await readyToEnter) co_return DropPendingSwitch();

    Later<bool> covered, uncovered;
    // The voyage brings its own loading screen, which reports covered and uncovered together. The
    // first scene and the way out of the voyage use no cover. Player to Raid, for example, gets
    // the curtain.
    if (from != SceneType::None && next->Type == SceneType::Voyage) {
        VoyageLoadingController::startLoading(
            [covered, uncovered] { uncovered.set(true), covered.set(true); });
    } else if (from != SceneType::None && from != SceneType::Voyage) {
        _loadingInfo.AnimFlag = true;
        ShowSwitchSceneAnim([covered] { covered.set(true); }, [uncovered] { uncovered.set(true); });
    } else {
        covered.set(true), uncovered.set(true);
    }
    co_await covered;
    _switch = {};  // from here on nothing replaces it
    // Scenes may call SwitchTo from within Swap. With _switch emptied above, that call can't stop
    // this routine halfway.
    Swap();
    co_await uncovered;
    // Another switch may have swapped the scene while the curtain opened; the scene that was
    // replaced is then not told.
    if (_currScene == next) next->OnEnterOver(from);
}

void SceneManager::Swap() {
    // Cleared first, so that a switch requested by OnLeave or OnEnter isn't wiped out afterwards.
    const Scene next = std::exchange(_loadingInfo, {}).NextScene;
    const Scene left = _currScene;
    if (left) left->OnLeave();
    // During this call the current scene is still the old one.
    next->OnEnter();
    // Has to precede the next line, which overwrites the type it reads. SwitchBack relies on it.
    _prevSceneType = CurrSceneType();
    _currScene = next;
}

void SceneManager::ShowSwitchSceneAnim(std::function<void()> onCoveredScreen,
                                       std::function<void()> onFinished) {
    logInfo("[SceneManger] ShowSwitchSceneAnim()");
    run(*this, PlayCurtain(std::move(onCoveredScreen), std::move(onFinished)));
}

Flow<> SceneManager::PlayCurtain(std::function<void()> onCoveredScreen, std::function<void()> onFinished) {
    UIManager& ui = UIManager::Instance();
    // Made at the first use and kept. If it can't be loaded, the waits and callbacks below still
    // happen, so a switch doesn't hang.
    if (!_switchSceneAnim)
        if (const auto curtain = Resources::load<Template>("Effect/Prefab/switch_scene"))
            _switchSceneAnim = curtain->instantiate(&ui.Layer(UILayer::Mask)).get<Skeleton>();
    const auto play = [this](std::string_view animation) {
        if (_switchSceneAnim) _switchSceneAnim->play(animation);
    };

    EventManager::Instance().TriggerEvent(EventKeys::StartSwitchIsland);
    // Held by the routine until it ends, so touches stay locked for the full 1.6 seconds.
    const Hold lock = ui.LockTouches();
    play("Change_Scene_Close");
    co_await seconds(curtainCloses);
    // The exchange happens here, after closing and before the opening animation starts.
    if (onCoveredScreen) onCoveredScreen();
    play("Change_Scene_Open");
    co_await seconds(curtainOpens);
    if (onFinished) onFinished();
}

std::string_view SceneManager::getShowSceneName() const {
    switch (CurrSceneType()) {
        case SceneType::None: return "none";
        case SceneType::Player:
            // Current can't be null here, as the type has just been checked. A status of None
            // counts as slot.
            return PlayerScene::Current()->ShowingScene() == PlayerScene::ShowingStatus::Island ? "island"
                                                                                                : "slot";
        case SceneType::Raid: return "raid";
        case SceneType::Attack: return "attack";
        case SceneType::DailyWheel: return "daily_wheel";
        case SceneType::Pet: return "pet";
        case SceneType::Voyage: return "voyage";
        default: return "unknow";
    }
}

void SceneManager::Release() {
    // Avoids creating a manager only to release it.
    if (!InstanceExists()) return;
    SceneManager& manager = Instance();
    // Must come before the drop, which would otherwise call it.
    manager._loadingInfo.OnFailed = {};  // nobody waits any more
    manager.DropPendingSwitch();
    if (manager._currScene) manager._currScene->Release();
    Singleton::Release();
}
