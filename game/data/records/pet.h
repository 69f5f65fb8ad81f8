#pragma once

#include "game/data/records/record.h"

// One of the player's pets.
struct PetInfo : Record<PetInfo, Missing::Blank> {
    int32_t id = 0;
    int32_t level = 0;
    int32_t curExp = 0;
    int64_t activeExpireTime = 0;  // until when it is fed
    int32_t status = 0;
    bool isEgg = false;  // stands for a pet that the player doesn't have yet

    void keys(Keys& key) {
        key("id", id)("level", level)("curExp", curExp)("activeExpireTime", activeExpireTime);
        key("status", status, When::ReadOnly);
    }
};

// What the skill of a pet did in an attack or a raid.
struct PetSkillRet : Record<PetSkillRet> {
    int32_t skillExp = 0;
    int32_t skillUsed = 0;  // 1 when it helped
    int32_t levelSrc = 0;
    int32_t levelDest = 0;
    int32_t srcExp = 0;
    int32_t starsAdd = 0;
    List<Json> petLevelConfigList;  // of the levels that the pet reached

    void keys(Keys& key) {
        key("skillExp", skillExp)("skillUsed", skillUsed)("levelSrc", levelSrc)("levelDest", levelDest);
        key("srcExp", srcExp)("starsAdd", starsAdd);
        key("petLevelConfigList", petLevelConfigList, key.reading() ? When::Present : When::Always);
    }
};
