#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/app/scenes/scene_base.h"
#include "game/core/singleton.h"

class Skeleton;

// Switches between the modes of the game. The next scene is built while the present one still shows; when
// both are ready they change places behind a curtain.
class SceneManager : public Singleton<SceneManager> {
public:
    void SwitchTo(SceneType sceneType, SceneArgs args = {});  // in place of a switch that still waits
    void SwitchBack();

    SceneBase* GetCurrScene() const { return _currScene.get(); }
    SceneType CurrSceneType() const { return _currScene ? _currScene->Type : SceneType::None; }
    std::string_view getShowSceneName() const;  // for the event log

    // Closes the curtain and opens it again; touches are locked meanwhile.
    void ShowSwitchSceneAnim(std::function<void()> onCoveredScreen, std::function<void()> onFinished = {});

    static void Release();

private:
    using Scene = std::shared_ptr<SceneBase>;

    Scene GetOrCreateScene(SceneType sceneType);
    void DropPendingSwitch(const Scene& keep = {});
    Flow<> Switch(SceneArgs args);
    void Swap();
    Flow<> PlayCurtain(std::function<void()> onCoveredScreen, std::function<void()> onFinished);

    Scene _currScene;
    SceneType _prevSceneType = SceneType::None;
    std::map<SceneType, Scene> _loadedScene;  // those that outlive their leaving

    struct LoadingInfo {
        Scene NextScene;
        bool AnimFlag = false;  // its curtain is closing
        std::function<void()> OnFailed;
    } _loadingInfo;
    Routine _switch;
    Ref<Skeleton> _switchSceneAnim;
};
