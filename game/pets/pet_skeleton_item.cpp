/*
 * Builds a pet's animated view under a parent node and keeps it moving. playAnim starts a clip and
 * stores the caller's callback; when the skeleton reports the end, onPetAnimEnd runs that callback
 * and falls back to the idle that fits the pet's hunger. Both share the current action, which
 * turns away a repeat of itself until it is cleared.
 */
#include "game/pets/pet_skeleton_item.h"

#include "game/hud/effects/effect_manager.h"

// Indexed by the value of PetAction, so both lists must keep the same order. The ending "idle"
// matters too: such clips loop and count as having no end.
static constexpr std::string_view petClipNames[] = {
    "pet_appear",      "pet_eat_exp", "pet_eat_food", "pet_full_idle", "pet_hunger_eat",
    "pet_hunger_idle", "pet_select",  "pet_skill",    "pet_touch",     "pet_upgrade"};

PetSkeletonItem& PetSkeletonItem::create(int petId, Object& parent) {
    Object* view =
        EffectManager::Instance().getEffectObject("Effect/Prefab/pet_" + std::to_string(petId), &parent);
    if (!view) view = &Object::create("pet", &parent);
    view->resetTransform();
    auto& pet = view->add<PetSkeletonItem>();
    pet.petAnim = view->inChildren<Skeleton>();
    if (pet.petAnim)
        pet.petAnim->onComplete.listen(pet, [&pet](std::string name) { pet.onPetAnimEnd(name); });
    pet.petIdle();
    return pet;
}

void PetSkeletonItem::petIdle() { playAnim(hungry ? PetAction::pet_hunger_idle : PetAction::pet_full_idle); }

float PetSkeletonItem::playAnim(PetAction action, std::function<void()> callback) {
    if (playingAction == action) return 0;
    const std::string_view name = petClipNames[static_cast<int>(action)];
    const bool isIdle = name.ends_with("idle");
    playingAction = action;
    // The callback of the action that is cut off still runs, so a flow that waits for it goes on.
    if (const auto cutOff = std::exchange(animEndCallback, std::move(callback))) cutOff();

    if (petAnim) petAnim->toSetupPose();
    const float length = petAnim ? petAnim->play(name, isIdle) : 0;
    // Without a skeleton or with a clip of length 0 no end would be reported, so it is reported
    // here. For an idle that call returns at once, which keeps a view without clips from calling
    // itself forever.
    if (length == 0) onPetAnimEnd(std::string(name));
    return length;
}

void PetSkeletonItem::onPetAnimEnd(const std::string& name) {
    if (name.ends_with("idle")) return;
    playingAction.reset();
    if (const auto callback = std::exchange(animEndCallback, nullptr)) callback();
    // The callback may have started another action already; the idle must not cut that off.
    if (!playingAction) petIdle();
}

Vec3 PetSkeletonItem::mouthPosition() const {
    return petAnim ? petAnim->bonePosition("BoneFollower") : object().worldPosition();
}

void playOnPet(const Ref<Template>& effect, Object& petNode) {
    if (effect) effect->instantiate(&petNode).destroyAfter(2);
}
