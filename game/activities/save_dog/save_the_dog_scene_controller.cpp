/*
 * Switches between the event's main screen and the level view, and carries a won reward from one
 * to the other. OnShow opens the screen and loads the map pieces; startGame hides the screen and
 * endGame brings it back. What cacheLevelReward stores in between is shown by endGame.
 */
#include "game/activities/save_dog/save_the_dog_scene_controller.h"

#include "game/activities/save_dog/level/map_item_type.h"
#include "game/activities/save_dog/level/play_controller.h"
#include "game/activities/save_dog/screens/save_the_dog_main_ui_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(SaveTheDogSceneController);

bool SaveTheDogSceneController::OnShow(ActivityBase* event) {
    auto* dogEvent = dynamic_cast<SaveTheDogActivity*>(event);
    if (!dogEvent) return false;
    activity = *dogEvent;
    saveTheDogUIController = SaveTheDogMainUIController::createAndPop(*this, *dogEvent);
    dogEvent->setController(*this);
    preLoadMapItems();
    return static_cast<bool>(saveTheDogUIController);
}

// Loads through the activity, so OnShow has to set that first. getMapItemPrefab loads nothing
// itself and gives null for a name that is not in the dictionary.
void SaveTheDogSceneController::preLoadMapItems() {
    const auto load = [this](std::string_view name) {
        mapItemPrefabDic[std::string(name)] = activity->loadActivityPrefab(name);
    };
    for (const MapItemKind& kind : mapItemKinds()) load(kind.name);
    for (const char* variant : {"Water2", "GroundSmooth2", "GroundSmooth_1", "GroundSmooth_2", "Bee2"})
        load(variant);
}

Ref<Template> SaveTheDogSceneController::getMapItemPrefab(std::string_view name) const {
    const auto found = mapItemPrefabDic.find(name);
    return found == mapItemPrefabDic.end() ? nullptr : found->second;
}

void SaveTheDogSceneController::showOver() {
    if (saveTheDogUIController) saveTheDogUIController->enterOver();
}

void SaveTheDogSceneController::startGame(int level) {
    if (!activity || !activity->isOpen() || !saveTheDogUIController)
        return SceneManager::Instance().SwitchBack();
    // A play controller that is still there is reused; a missing one is instantiated and has to
    // pass init before a level starts.
    if (!playController) {
        const Ref<Template> view = activity->loadActivityPrefab("GameMain");
        if (view)
            playController = view->instantiate(&object(), Template::Place::KeepWorld).get<PlayController>();
        if (!playController || !playController->init(*this, *activity.get())) {
            if (playController) playController->object().destroy();
            return PlayController::tellLevelIsBroken();
        }
        LogManager::Instance().logLevelEnter(level);
    }
    // The screen is hidden only after the checks above, so a level view that can't be set up
    // leaves it visible.
    saveTheDogUIController->object().setActive(false);
    playController->startWithLevel(level);
}

void SaveTheDogSceneController::endGame() {
    if (playController) playController->endGame();
    if (!saveTheDogUIController) return;
    saveTheDogUIController->object().setActive(true);
    saveTheDogUIController->showRewardAnim(cacheItems, cacheCardPackReward);
    // Emptied after showing, so a later level that pays nothing doesn't show the same rewards
    // again.
    cacheLevelReward(nullptr, nullptr);
}

void SaveTheDogSceneController::cacheLevelReward(Items items, List<Shared<Reward>> cardPackRewards) {
    // The booking reads the items before they are moved into the cache; after the move the list
    // could be empty.
    booked = std::make_unique<OnTheWay>(items);
    cacheItems = std::move(items);
    cacheCardPackReward = std::move(cardPackRewards);
}

void SaveTheDogSceneController::Release() {
    // The reference is cleared before Close runs, so a call that comes back during closing finds
    // no screen.
    if (const auto screen = std::exchange(saveTheDogUIController, nullptr)) screen->Close();
    EventSceneController::Release();
}
