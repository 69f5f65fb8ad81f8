#pragma once

#include <string_view>

#include "game/core/singleton.h"
#include "game/data/records/item.h"

// The player's pets, their food and their experience.
class PetManager : public Singleton<PetManager> {
public:
    void addPetFromItem(const Item& item);
    void addPetExp(int32_t expAdd, std::string_view reason);
    void addPetFoodComm(int32_t foodCommAdd, std::string_view reason);
};
