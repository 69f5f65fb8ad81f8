/*
 * Turns the JSON of pets into records: the texts of each pet, the rules for unlocking and feeding,
 * and the figures of a single level. The first two are found in the content by their CONFIG_NAME,
 * while the level record has no such name and is parsed from JSON that its caller brings. What
 * ties the three together is petId.
 */
#pragma once

#include "game/data/tables/table.h"

// The texts of a pet.
struct TablePetDes : RowTable<TablePetDes> {
    static constexpr std::string_view CONFIG_NAME = "pet_des";

    int32_t petId = 0;
    // A number here but a string in PetUnlock, so the two can't be compared directly.
    int32_t unlockType = 0;
    int32_t unlockValue = 0;
    Str petName;
    Str contentReward, contentPercent, contentNext, contentActivation;
    Str contentUpgrade, contentSkill, contentNextLevel, contentLevelUp;

    void keys(Keys& key) {
        key("petId", petId)("unlockType", unlockType)("unlockValue", unlockValue)("petName", petName);
        key("contentReward", contentReward)("contentPercent", contentPercent)("contentNext", contentNext);
        key("contentActivation", contentActivation)("contentUpgrade", contentUpgrade);
        key("contentSkill", contentSkill)("contentNextLevel", contentNextLevel)("contentLevelUp",
                                                                                contentLevelUp);
    }
};

// How pets unlock and how long their food lasts.
struct TablePetFun : Record<TablePetFun> {
    static constexpr std::string_view CONFIG_NAME = "pet_func";

    struct PetUnlock : TableRow<PetUnlock> {
        int32_t petId = 0;
        Str unlockType;  // "cardPack": by completing the card set `unlockParam`
        int32_t unlockParam = 0;

        void keys(Keys& key) { key("petId", petId)("unlockType", unlockType)("unlockParam", unlockParam); }
    };

    // By petId. Filled in keys() from the list "unlockList", since the JSON has no such map
    // itself.
    std::map<int32_t, Shared<PetUnlock>> petUnlockDic;
    int32_t activatedTimeFreeFood = 0;
    int32_t activatedTimeCommFood = 0;
    int32_t cdTimeFreeFood = 0;

    void keys(Keys& key) {
        Rows<PetUnlock> unlockList;
        key("activatedTimeFreeFood", activatedTimeFreeFood)("activatedTimeCommFood", activatedTimeCommFood);
        key("cdTimeFreeFood", cdTimeFreeFood)("unlockList", unlockList);
        // Of two entries for one pet the later wins: the petIds 3, 5, 3 leave two keys, and 3
        // leads to the third entry.
        for (const auto& unlock : unlockList) petUnlockDic[unlock->petId] = unlock;
    }
    static Shared<TablePetFun> LoadTables() { return Parse(findTable(CONFIG_NAME)); }
};

// What a pet is and does at one level, as the server sends it.
struct ServerTablePetData : TableRow<ServerTablePetData> {
    int32_t petId = 0;
    Str type;  // part of the name of the skill's icon
    int32_t level = 0;
    int32_t exp = 0;  // that completes the level
    int32_t stars = 0;
    int32_t expFreeFood = 0;
    int32_t expCommFood = 0;
    int32_t skillType = 0;
    int32_t skillValue = 0;  // in percent
    int32_t skillExp = 0;

    void keys(Keys& key) {
        key("type", type)("level", level)("exp", exp)("stars", stars);
        key("expFreeFood", expFreeFood)("expCommFood", expCommFood);
        key("skillType", skillType)("skillValue", skillValue)("skillExp", skillExp);
    }
    // The id isn't among the keys and has to come from the caller; a row parsed without this
    // method keeps petId 0. It hides the base's Parse, which is why that one is called by its
    // class.
    static Shared<ServerTablePetData> Parse(int32_t petId, const Json& json) {
        auto row = Record::Parse(json);
        row->petId = petId;
        return row;
    }
};
