/*
 * Passes on taps that no UI covers while the button is interactable, and ties a raid spot's target
 * to its listeners and to the outcome of the dig.
 */
#include "game/island/view/island_buttons.h"

#include "engine/platform/input.h"

REGISTER_COMPONENT(BuildingButton);
REGISTER_COMPONENT(IslandQuickButton);
REGISTER_COMPONENT(IslandTargetButton);
REGISTER_COMPONENT(RaidController);

void IslandButton::pointerClick(const Pointer&) {
    if (interactable && !Input::pointerIsOverUi()) Tapped();
}

void RaidController::RegisterClickEvent(const Owner& owner, std::function<void(int)> onClick) {
    // Dropping the owner's earlier listener keeps one tap from being answered twice.
    if (owner) UnregisterClickEvent(*owner);
    targetButton->OnClickEvent.listen(owner, std::move(onClick));
}

void RaidController::EndProcess(bool succeed) {
    Raided = succeed;
    targetButton->object().setActive(!succeed);
}
