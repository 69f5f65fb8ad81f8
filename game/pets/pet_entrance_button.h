#pragma once

#include "engine/world/fields.h"

class PetSkeletonItem;

// The way to the pets, beside the slot: the pet in battle, hungry or full, or else an egg.
class PetEntranceButton : public Component {
public:
    static Object* Current();  // none while it doesn't show

    void started() override;
    void shown() override;

private:
    void refreshPetStatus();
    void GoToNextIsland();
    void onClick();

    Field<Object> petHolder{this, "petHolder"};
    Field<Object> hungryNode{this, "hungryNode"};
    Action tap{this, "onClickPet", [this] { onClick(); }};

    int petId = -1;  // 0: the egg
    Ref<PetSkeletonItem> pet;
};
