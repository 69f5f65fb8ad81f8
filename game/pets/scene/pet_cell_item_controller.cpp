/*
 * Shows one pet or its egg and carries out the moves that the screen asks for. init creates the
 * pet's view and uses the pet's record to decide whether the pet or the egg is visible; it must
 * come first, as the other methods use the id and the view that it sets. The moves go through
 * play, whose result is set when the clip ends. A tap goes the other way: it asks the screen to
 * hatch the egg, or plays the touch clip.
 */
#include "game/pets/scene/pet_cell_item_controller.h"

#include "game/content/audio_manager.h"
#include "game/pets/pet_manager.h"
#include "game/pets/scene/pet_ui_controller.h"

REGISTER_COMPONENT(PetCellItemController);

static void playEgg(Object& egg, std::string_view clip, bool loop) {
    if (auto* skeleton = egg.inChildren<Skeleton>()) skeleton->play(clip, loop);
}

// A part that the egg's view lacks is passed over.
static void showPartOfEgg(Object& egg, std::string_view part, bool shown) {
    if (Object* node = egg.findBelow(part)) node->setActive(shown);
}

void PetCellItemController::init(int petId, PetUIController& controller) {
    _petId = petId;
    _controller = controller;
    petSpinItem = PetSkeletonItem::create(petId, *petNode);
    refreshPetInfo();
    petIdle();

    const auto pet = PetManager::Instance().getPetInfo(petId);
    const bool inEgg = !PetManager::isHatched(*pet);
    // Pet ids start at 1 and the list at 0, so pet 3 has the egg at index 2.
    Object& egg = petEggs[petId - 1];
    petSpinItem->object().setActive(!inEgg);
    eggSteering->setActive(inEgg);
    egg.setActive(inEgg);
    showPartOfEgg(egg, "EggEffect", !pet->isEgg);  // only one that can hatch shines
    playEgg(egg, "egg_idle", true);
}

void PetCellItemController::refreshPetInfo() {
    isHungry = PetManager::isHungry(*PetManager::Instance().getPetInfo(_petId));
    petSpinItem->refreshHungry(isHungry);
}

Later<bool> PetCellItemController::play(PetAction action, std::string_view sound) {
    const Later<bool> ended;
    // Without this a second call for the same action would make playAnim return at once and drop
    // the callback, and a flow that waits for the result would never go on.
    petSpinItem->resetPlayingAnim();
    petSpinItem->playAnim(action, [ended] { ended.set(true); });
    AudioManager::Instance().playSound(sound);
    return ended;
}

Flow<> PetCellItemController::petAppear() {
    Object& egg = petEggs[_petId - 1];
    showPartOfEgg(egg, "EggEffect", false);
    playEgg(egg, "egg_open", false);
    AudioManager::Instance().playSound(AudioNames::PetEggBreak);
    co_await seconds(1.9);

    // The egg itself stays active until the pet's clip has ended, because the effect that is
    // switched on next is a part of it.
    eggSteering->setActive(false);
    showPartOfEgg(egg, "EggBoomEffect", true);
    petSpinItem->object().setActive(true);
    petSpinItem->refreshHungry(false);  // it is glad to be there, until the screen tells it better
    co_await play(PetAction::pet_appear, AudioNames::PetHatch);
    egg.setActive(false);
}

void PetCellItemController::petEatFood() {
    play(isHungry ? PetAction::pet_hunger_eat : PetAction::pet_eat_food, AudioNames::PetEatFood);
}

void PetCellItemController::petEatExp() { play(PetAction::pet_eat_exp, AudioNames::PetEatXp); }
void PetCellItemController::petUpgrade() { play(PetAction::pet_upgrade, AudioNames::PetLevelUp); }
Later<bool> PetCellItemController::petSelect() { return play(PetAction::pet_select, touchSound()); }

std::string_view PetCellItemController::touchSound() const {
    // In the order of the pet ids, which must lie between 1 and 3 here.
    constexpr std::string_view sounds[] = {AudioNames::PetParrotClick, AudioNames::PetSharkClick,
                                           AudioNames::PetTurtleClick};
    return sounds[_petId - 1];
}

void PetCellItemController::onPetTouch() {
    const auto pet = PetManager::Instance().getPetInfo(_petId);
    if (!_controller || _controller->AnimFlag || pet->isEgg) return;
    // playAnim gives 0 while the touch clip is still playing, so quick taps restart neither the
    // clip nor its sound.
    if (pet->status == PetManager::Egg) _controller->onHatchEgg(_petId);
    else if (petSpinItem->playAnim(PetAction::pet_touch) > 0)
        AudioManager::Instance().playSound(touchSound());
}
