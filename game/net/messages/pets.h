/*
 * Declares the requests and replies for feeding a pet, hatching one and choosing one for battle.
 * Each request carries a pet id, and the replies to feeding and hatching bring back the new totals
 * along with level configs. The choice for battle is a stored request, so it can be kept as its
 * body and made again from that.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/pet.h"
#include "game/net/messages/message.h"

struct C2SFeedPet : C2S {
    int32_t petId = 0;
    ItemType foodType{};
    int32_t seq = 0;

    Str Route() const override { return "logic.logicHandler.feedPet"; }
    void keys(Keys& key) override;
};

struct S2CFeedPet : Reply<S2CFeedPet> {
    Shared<PetInfo> petInfo;
    int32_t stars = 0;  // the player's, like the next two
    int32_t petExp = 0;
    int32_t petFoodComm = 0;
    int64_t freeFeedCD = 0;         // when the free food is back
    List<Json> petLevelConfigList;  // of the levels that the pet reached
    ActivityList activityList;

    void keys(Keys& key) override;
    // A success must name a real pet: a null petInfo or an id of 0 is refused. A failure passes,
    // since petInfo is not filled then and the error still has to be handled.
    bool usable() const override { return !Succeed() || (petInfo && petInfo->id > 0); }
};

struct C2SHatchPet : C2S {
    int32_t petId = 0;

    Str Route() const override { return "logic.logicHandler.hatchPet"; }
    void keys(Keys& key) override;
};

struct S2CHatchPet : Reply<S2CHatchPet> {
    int32_t petInBattle = 0;
    int32_t petFoodComm = 0;
    int32_t petExp = 0;
    // Kept as raw JSON, one entry to a config, as in S2CFeedPet.
    List<Json> petLevelConfigList;

    void keys(Keys& key) override;
};

// Chooses the pet that joins attacks and raids.
struct C2SSetPetInBattle : StoredRequest<C2SSetPetInBattle> {
    // The whole stored body, so a change of its key would also touch requests kept earlier.
    int32_t petId = 0;

    Str Route() const override { return "logic.logicHandler.setPetInBattle"; }
    void keys(Keys& key) override;
};

struct S2CSetPetInBattle : Reply<S2CSetPetInBattle> {
    int32_t petId = 0;

    void keys(Keys& key) override;
};
