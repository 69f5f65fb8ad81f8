/*
 * Moves the messages for feeding, hatching and choosing pets to and from JSON. No reply here sets
 * a mode, so after a failure only errorCode is filled.
 */
#include "game/net/messages/pets.h"

void C2SFeedPet::keys(Keys& key) { key("petId", petId)("foodType", foodType)("seq", seq); }

void S2CFeedPet::keys(Keys& key) {
    key("petInfo", petInfo)("stars", stars)("petExp", petExp)("petFoodComm", petFoodComm);
    // Arrives only at times, so an empty list is normal and does not make the reply unusable.
    key("freeFeedCD", freeFeedCD)("petLevelConfigList", petLevelConfigList, When::Present);
    key("activityData", activityList, When::Present);
}

void C2SHatchPet::keys(Keys& key) { key("petId", petId); }

void S2CHatchPet::keys(Keys& key) {
    key("petInBattle", petInBattle)("petFoodComm", petFoodComm)("petExp", petExp);
    key("petLevelConfigList", petLevelConfigList, When::Present);
}

void C2SSetPetInBattle::keys(Keys& key) { key("petId", petId); }

void S2CSetPetInBattle::keys(Keys& key) { key("petId", petId); }
