/*
 * Sets the frame rate and asks for the three singletons before it loads the login scene, in that
 * order.
 */
#include "game/app/app_loader.h"

#include "engine/assets/scenes.h"
#include "game/app/game_manager.h"
#include "game/content/atlas_loader.h"
#include "game/content/font_loader.h"
#include "game/core/constants.h"

void AppLoader::Load() {
    App::setFrameRate(60);
    GameManager::Instance();
    AtlasLoader::Instance();
    FontLoader::Instance();
    Scenes::load(Constants::LOGIN_SCENE_NAME);
}
