#include "engine/assets/scenes.h"
#include "engine/base/log.h"
#include "engine/motion/flow.h"
#include "game/app/app_loader.h"
#include "game/app/game_manager.h"
#include "game/core/constants.h"

// Stands in the scene that covers a restart: ends the old run and begins the next.
class RestartSceneController : public Component {
public:
    void started() override;

private:
    static Flow<> Restart();
};

void RestartSceneController::started() { run(*this, Restart()); }

Flow<> RestartSceneController::Restart() {
    co_await nextFrame();
    co_await nextFrame();
    GameManager::Instance().ReleaseAll();

    // Gone before their next update, in which they would call the managers back to life.
    logInfo("[RestartSceneController] Unloading GameScene...");
    Scenes::unload(Constants::LOGIN_SCENE_NAME);
    Scenes::unload(Constants::GAME_SCENE_NAME);
    co_await nextFrame();
    AppLoader::Load();
}
REGISTER_COMPONENT(RestartSceneController);
