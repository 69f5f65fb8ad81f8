/*
 * Keeps the button to the pets up to date with the pet in battle and its hunger.
 * `refreshPetStatus` does all the drawing: it rebuilds the figure only when the pet has changed,
 * but checks the hunger each time. It runs at the start, every ten seconds, on leaving the pets
 * and whenever the button shows again.
 */
#include "game/pets/pet_entrance_button.h"

#include "engine/world/timer.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/leaving.h"
#include "game/pets/pet_manager.h"
#include "game/pets/pet_skeleton_item.h"

REGISTER_COMPONENT(PetEntranceButton);

static bool isIslandOfPets() { return KProfileManager::Instance().IslandId() > 3; }

Object* PetEntranceButton::Current() {
    const auto* button = Object::findFirst<PetEntranceButton>();
    return button ? &button->object() : nullptr;
}

void PetEntranceButton::started() {
    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::OnExitPetScene, {this, &PetEntranceButton::refreshPetStatus});
    events.AddListener(EventKeys::OnGoToNextIsland, {this, &PetEntranceButton::GoToNextIsland});
    // Hunger comes with the passing of time and not with an event, so it has to be looked up again
    // and again.
    every(*this, 10, [this] { refreshPetStatus(); });
    refreshPetStatus();
    // A new player doesn't see the button before island 4; `GoToNextIsland` brings it back there.
    if (GameManager::Instance().isNewUser && !isIslandOfPets()) object().setActive(false);
}

void PetEntranceButton::shown() {
    // Before the first refresh `petId` is still -1, and `started` will do the work.
    if (petId >= 0) refreshPetStatus();
}

void PetEntranceButton::GoToNextIsland() {
    if (isIslandOfPets()) object().setActive(true);
}

void PetEntranceButton::refreshPetStatus() {
    const int inBattle = PetManager::Instance().getPetInBattle();
    // The initial -1 differs from every result, even from 0, so the first call builds a pet or the
    // egg.
    if (std::exchange(petId, inBattle) != inBattle) {
        petHolder->destroyChildren();
        if (petId > 0) pet = PetSkeletonItem::create(petId, *petHolder);
        else if (Object* egg =
                     EffectManager::Instance().getEffectObject("Effect/Prefab/pet_0", &*petHolder)) {
            egg->resetTransform();
            if (auto* skeleton = egg->inChildren<Skeleton>()) skeleton->play("egg_entry_idle", true);
        }
    }
    // With the egg there is no `pet`, so the hunger isn't asked for and the mark stays hidden.
    const bool isHungry = pet && PetManager::isHungry(*PetManager::Instance().getPetInfo(petId));
    hungryNode->setActive(isHungry);
    if (!pet) return;
    pet->refreshHungry(isHungry);
    pet->petIdle();
}

void PetEntranceButton::onClick() {
    if (Leaving::slotAllows()) GameManager::Instance().SwitchToPet();
}
