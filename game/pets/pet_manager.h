#pragma once

#include "engine/motion/flow.h"
#include "game/core/singleton.h"
#include "game/data/records/item.h"
#include "game/data/records/pet.h"
#include "game/data/records/pet_id.h"

// The player's pets, their food and their experience. All of it lies in the profile.
class PetManager : public Singleton<PetManager> {
public:
    static constexpr int petMax = PetId::Turtle;
    enum Status { NotOwned = -1, Egg, Hatched };
    static bool isHatched(const PetInfo& pet) { return !pet.isEgg && pet.status != Egg; }
    static bool isHungry(const PetInfo& pet);

    Shared<PetInfo> getPetInfo(int petId) const;  // the stored one; a made-up one for a pet that isn't owned
    void updatePetInfo(Shared<PetInfo> info);
    int getPetInBattle() const;  // 0: none
    int32_t getPetExp() const;
    int32_t getPetFoodComm() const;
    int64_t getFreeFeedCD() const;

    // Requests. A failure has been told to the player when they end.
    Later<std::optional<int>> feedPet(int petId, ItemType foodType);  // the stars that it has won
    Later<bool> setPetInBattle(int petId);
    Later<bool> hatchEgg(int petId);
    void logFeed(int petId, ItemType foodType, bool eaten,
                 bool levelUp) const;  // with the supplies as they are

    // Rewards
    void addPetFromItem(const Item& item);
    void addPetExp(int32_t expAdd, std::string_view reason);
    void addPetFoodComm(int32_t foodCommAdd, std::string_view reason);

private:
    Flow<std::optional<int>> requestFeed(int petId, ItemType foodType);
    Flow<bool> requestBattle(int petId);
    Flow<bool> requestHatch(int petId);
};
