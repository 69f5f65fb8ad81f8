#include "game/pets/pet_manager.h"

#include "game/data/profile_manager.h"

void PetManager::addPetFromItem(const Item& item) {
    const auto& profile = KProfileManager::Instance().Profile();
    if (!profile || item.itemType != ItemType::Pet) return;
    auto pet = std::make_shared<PetInfo>();
    pet->id = item.itemId;
    pet->level = 1;
    profile->pets[item.itemId] = std::move(pet);
}

void PetManager::addPetExp(int32_t expAdd, std::string_view reason) {
    KProfileManager::Instance().gain(ItemType::PetExp, expAdd, reason);
}

void PetManager::addPetFoodComm(int32_t foodCommAdd, std::string_view reason) {
    KProfileManager::Instance().gain(ItemType::PetFoodComm, foodCommAdd, reason);
}
