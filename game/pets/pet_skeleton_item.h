#pragma once

#include "engine/widgets/animator.h"

// Lets a pet act, and return to its idle after each action: drooping when it is hungry.
class PetSkeletonItem : public Component {
public:
    enum class PetAction {
        pet_appear,
        pet_eat_exp,
        pet_eat_food,
        pet_full_idle,
        pet_hunger_eat,
        pet_hunger_idle,
        pet_select,
        pet_skill,
        pet_touch,
        pet_upgrade,
    };

    static PetSkeletonItem& create(int petId, Object& parent);  // of the built-in views; it idles, full

    void refreshHungry(bool value) { hungry = value; }  // shows with the next idle
    void petIdle();

    // Says how long it takes: 0, and no call back, when it plays already. One that the view lacks ends at once.
    float playAnim(PetAction action, std::function<void()> callback = {});
    void resetPlayingAnim() { playingAction.reset(); }

    Vec3 mouthPosition() const;

private:
    void onPetAnimEnd(const std::string& name);

    Ref<Skeleton> petAnim;
    bool hungry = false;
    std::optional<PetAction> playingAction;
    std::function<void()> animEndCallback;
};

// Places an effect on the body of the pet that stands on this node, for as long as it takes.
void playOnPet(const Ref<Template>& effect, Object& petNode);
