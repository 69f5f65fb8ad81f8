#pragma once

#include "game/data/records/pet.h"
#include "game/data/records/player.h"

// What another player did to the player's island, or that a friend joined.
struct IslandMessage : Record<IslandMessage> {
    enum class MessageType : int32_t { Attack, Raid, FriendJoined };

    Shared<KPlayer> player;
    MessageType type{};
    int32_t attackResult = 0;  // 1: a building was hit
    int32_t buildingType = 0;
    int32_t buildingLevel = 0;  // after the attack
    int64_t raidCoins = 0;      // taken
    int64_t time = 0;
    int32_t addedStars = 0;
    Shared<PetSkillRet> petSkillRet;  // of the pet that defends the island

    void keys(Keys& key) {
        key("player", player)("type", type)("attackResult", attackResult)("buildingType", buildingType);
        key("buildingLevel", buildingLevel)("raidCoins", raidCoins)("time", time)("addedStars", addedStars);
        key("petSkillRet", petSkillRet, When::Present);
    }
};
