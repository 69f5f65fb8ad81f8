#pragma once

#include <functional>

#include "game/app/scenes/scene_base.h"

class MainCameraController;
class PlayerIslandManager;
class SlotManager;
struct GoToNextIslandEventParam;
struct OpenMenuEventParam;
struct SwipingScreenEventParam;

// The player's own place: the slot machine, and below it the island. One half shows at a time. The scene is
// set up once; leaving only hides it.
class PlayerScene : public SceneBase {
public:
    enum class ShowingStatus { None, Slot, Island };

    PlayerScene() : SceneBase(SceneType::Player) {}
    static PlayerScene* Current();  // none while another scene shows

    ShowingStatus ShowingScene() const { return _showingStatus; }
    void ShowIsland(bool animated, bool showShop = false);
    void ShowSlot(bool animated, std::function<void()> onFinished = {});

    bool outlivesLeaving() const override { return true; }
    void OnPrepareEnter(const SceneArgs& args) override;
    void OnEnter() override;
    void OnEnterOver(SceneType prevSceneType) override;
    void OnLeave() override;

private:
    void InitIsland();
    void OnIslandInitOver();
    void Listen(bool on);

    void OnScreenSwiped(const SwipingScreenEventParam& swipe);
    void MoveLeft(const OpenMenuEventParam& menu);
    void GoToNextIsland(const GoToNextIslandEventParam* param);
    void ShowNextIsland();

    Ref<PlayerIslandManager> _islandManager;
    Ref<SlotManager> _slotManager;
    Ref<MainCameraController> _mainCameraController;
    Ref<PlayerIslandLoader> _islandLoader;
    bool _inited = false;
    bool _showIsland = false;  // what the switch has asked for
    bool _showShop = false;
    ShowingStatus _showingStatus = ShowingStatus::None;
};
