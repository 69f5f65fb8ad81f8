/*
 * Fills a Json with what the game shows now and how the player stands. Each manager is asked only
 * if it exists, and the keys of one that doesn't are left out; the touchable spots, the blemishes
 * and the login flag are written in either case. The touch spots and blemishes come from the
 * inspection of the stage.
 */
#include "game/app/drive_state.h"

#include "game/app/inspection.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/profile_manager.h"
#include "game/login/login_manager.h"
#include "game/ui/ui_manager.h"

void describeGame(Json& state) {
    if (UIManager::InstanceExists()) {
        const UIManager& ui = UIManager::Instance();
        // Both start as empty arrays, so that the keys are there even when nothing is open.
        state["screens"] = state["popups"] = Json::array();
        for (const UIBase* screen : ui.object().allInChildren<UIBase>(false))
            state[dynamic_cast<const UIPopupBase*>(screen) ? "popups" : "screens"].push_back(
                screen->object().name());
        state["touchLock"] = ui.interactMask->IsHeld();
        state["spinner"] = ui.netWaitController->IsHeld();
    }
    if (SceneManager::InstanceExists()) {
        state["mode"] = sceneTypeName(SceneManager::Instance().CurrSceneType());
        state["showing"] = SceneManager::Instance().getShowSceneName();
    }
    state["touchable"] = Json::array();
    // Spots that can only be dragged are left out. The places are already whole pixels, so the
    // casts to int lose nothing.
    for (const TouchSpot& spot : findTouchSpots())
        if (spot.takesTaps)
            state["touchable"].push_back(
                {{"name", spot.object->name()}, {"x", int(spot.at.x)}, {"y", int(spot.at.y)}});
    state["blemishes"] = findBlemishes();
    state["loggedIn"] = LoginManager::InstanceExists() && LoginManager::Instance().IsLogin();
    // The manager can exist before it has a profile, and the values below need one.
    if (KProfileManager::InstanceExists() && KProfileManager::Instance().Profile()) {
        const KProfileManager& player = KProfileManager::Instance();
        state["profile"] = {{"id", player.UserId()},       {"island", player.IslandId()},
                            {"coins", player.Coins()},     {"spins", player.Spins()},
                            {"shields", player.Shields()}, {"stars", player.Stars()},
                            {"gems", player.Gems()},       {"tokens", player.Tokens()}};
        state["dog"] = {{"level", player.SaveTheDogLevel()}, {"energy", player.SaveTheDogEnergy()}};
    }
}
