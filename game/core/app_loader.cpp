/*
 * Sets the frame rate and fetches the game, atlas and font singletons before the login scene is
 * loaded.
 */
#include "game/core/app_loader.h"

#include "engine/scenes.h"
#include "game/content/atlas_loader.h"
#include "game/content/font_loader.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"

void AppLoader::Load() {
    App::setFrameRate(60);
    GameManager::Instance();
    AtlasLoader::Instance();
    FontLoader::Instance();
    Scenes::load(Constants::LOGIN_SCENE_NAME);
}
