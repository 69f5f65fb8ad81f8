#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/entity.h"

class PlayerIslandLoader;
class UIPopupBase;
struct TargetInfo;

// The modes of the game. They all play in the engine's scene "GameScene".
enum class SceneType : std::int32_t {
    None = 0,
    Loading = 1,
    Player = 2,
    Attack = 4,
    Raid = 8,
    Visit = 16,
    DailyWheel = 32,
    Pet = 64,
    Voyage = 128,
    Zezizo = 256,  // the quest slot
    SaveTheDog = 512,
    WestRush = 1024,
};
std::string_view sceneTypeName(SceneType type);

// What a switch tells the scene that it leads to.
struct SceneArgs {
    Ref<PlayerIslandLoader> islandLoader;  // player scene
    bool showIsland = false;
    bool showShop = false;
    std::shared_ptr<TargetInfo> target;  // attack, raid and visit
    Ref<UIPopupBase> fromPopup;          // visit
    std::function<void()> onFailed;      // the scene will not be entered, whatever the reason
};

// One mode of the game. The scene manager calls these in the order in which they stand.
class SceneBase : public Entity {
public:
    explicit SceneBase(SceneType type) : Type(type) {}
    ~SceneBase() override = default;

    const SceneType Type;
    virtual bool outlivesLeaving() const { return false; }  // else the next visit gets a new one

    // The switch goes on when the scene has called `OnEnterReady`, and is dropped by `OnEnterFailed`.
    virtual void OnPrepareEnter(const SceneArgs&) { OnEnterReady(); }
    virtual void OnEnter() = 0;  // behind the closed curtain
    virtual void OnEnterOver(SceneType /*prevSceneType*/) {}

    virtual void OnPrepareLeave() { OnLeaveReady(); }
    virtual void OnLeave() = 0;
    virtual void Release() {}  // drops what it has built, whether it was entered or not

    std::function<void()> OnEnterReady, OnEnterFailed, OnLeaveReady;
};

// A scene makes itself known in its own source file:
//   static const SceneFactory factory{SceneType::Player, [] { return std::make_shared<PlayerScene>(); }};
struct SceneFactory {
    SceneFactory(SceneType type, std::function<std::shared_ptr<SceneBase>()> create);
    static std::shared_ptr<SceneBase> Create(SceneType type);  // none for a type without a class
};
