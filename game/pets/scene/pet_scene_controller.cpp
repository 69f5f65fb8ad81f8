/*
 * Opens the pet screen when the scene is shown, asks it before the scene may be left and closes it
 * on release. In between, update follows the pointer from press to release and sends each swipe it
 * reads as an event, so the scene needs no direct call to the screen for it.
 */
#include "game/pets/scene/pet_scene_controller.h"

#include "engine/platform/input.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/pets/scene/pet_ui_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(PetSceneController);

bool PetSceneController::OnShow(ActivityBase*) {
    _petUIController = UIManager::Instance().Open<PetUIController>();
    return static_cast<bool>(_petUIController);
}

bool PetSceneController::canLeaveScene() const {
    // Without a screen there is nothing that could hold the player here.
    return !_petUIController || _petUIController->canLeaveScene();
}

void PetSceneController::Release() {
    if (_petUIController) _petUIController->Close();
    EventSceneController::Release();
}

void PetSceneController::update(float) {
    // Under a popup or the tutorial the pet in front stays.
    if (Input::pointerWentDown() && UIManager::Instance().canTouchPanel()) swipes.begin();
    if (const auto swipe = swipes.read()) {
        // The reading ends with the first swipe, so that one long drag does not turn several pets.
        swipes.end();
        SwipingScreenEventParam swiped;
        swiped.Direction = swipe->direction;
        swiped.BeginPos = swipe->beginPos;
        EventManager::Instance().TriggerEvent(EventKeys::PetSceneSwiped, swiped);
    }
    if (Input::pointerWentUp()) swipes.end();
}
