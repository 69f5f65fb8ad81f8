#pragma once

#include "game/data/records/pet_id.h"
#include "server/realm.h"

// How strong that pet's skill is now, in percent: 0 unless it is the one in battle, and fed.
int32_t skillPercent(const Player& player, const Realm& realm, int32_t petId);

// The pet has helped, and learns from it: its experience, its levels and their stars are booked.
Shared<PetSkillRet> usePetSkill(Player& player, const Realm& realm, int32_t petId);

Shared<PetSkillRet> turtleDefense(Player& target, Realm& realm);  // none unless it blocks, by chance

Json hatchedPets(const Player& player);  // as others see them

// The eggs that reaching the player's island brings, not credited yet.
Items eggsOfIsland(const Player& player, const Realm& realm);
