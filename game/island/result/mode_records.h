#pragma once

#include <string_view>

#include "game/activities/activity_manager.h"
#include "game/data/local_storage.h"
#include "game/data/records/pet.h"
#include "game/data/table_manager.h"

// What the replies of an attack and a raid have in common.

// Their news of events, and of the levels that the helping pet has reached.
template <class Reply>
void takeNews(const Reply& reply, int petId) {
    if (reply.petSkillRet && !reply.petSkillRet->petLevelConfigList.empty())
        TableManager::loadServerPetDataByPet(petId, writeValue(reply.petSkillRet->petLevelConfigList));
    if (!reply.activityConfigs.empty())
        ActivityManager::Instance().updateActivityConfigs(reply.activityConfigs);
    if (!reply.activityList.empty()) ActivityManager::Instance().updateActivitys(reply.activityList);
}

inline bool petHelped(const Shared<PetSkillRet>& skill) { return skill && skill->skillUsed == 1; }

// Counts on this phone, up to five: true for the fifth.
inline bool isFifthTime(std::string_view key) {
    const int before = LocalStorage::GetInt(key);
    if (before < 5) LocalStorage::SetInt(key, before + 1);
    return before == 4;
}
