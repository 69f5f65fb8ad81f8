#pragma once

#include "engine/motion/flow.h"
#include "game/pets/pet_skeleton_item.h"

class PetUIController;

// One pet on the pet screen, or its egg, with the moves that the screen asks of it.
class PetCellItemController : public Component {
public:
    void init(int petId, PetUIController& controller);
    void refreshPetInfo();

    Flow<> petAppear();  // out of its egg
    void petIdle() { petSpinItem->petIdle(); }
    void petEatFood();
    void petEatExp();
    void petUpgrade();
    Later<bool> petSelect();

    Vec3 getPetPos() const { return petNode->worldPosition(); }
    Vec3 geteMousePos() const { return petSpinItem->mouthPosition(); }

    Field<Object> petNode{this, "petNode"};

private:
    using PetAction = PetSkeletonItem::PetAction;

    Later<bool> play(PetAction action, std::string_view sound);
    std::string_view touchSound() const;
    void onPetTouch();

    Field<Object> eggSteering{this, "eggSteering"};  // the nest
    Fields<Object> petEggs{this, "petEggs"};         // by pet id
    Action tap{this, "onPetTouch", [this] { onPetTouch(); }};

    int _petId = 0;
    bool isHungry = false;
    Ref<PetSkeletonItem> petSpinItem;
    Ref<PetUIController> _controller;
};
