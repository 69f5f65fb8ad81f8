#pragma once

#include "game/data/records/card_data.h"
#include "game/data/records/cards_for_chest_info.h"
#include "game/data/records/equip_info.h"
#include "game/data/records/island.h"
#include "game/data/records/item.h"
#include "game/data/records/pet.h"
#include "game/data/records/player.h"

// The player, as the server sends them at login. Only the profile manager changes what they own.
struct KProfile : Record<KProfile> {
    Str _id;
    Str udid;  // of the device that the account was made with
    Str fbId;
    Str appleId;
    PlatformType platform{};
    Str name;
    int32_t avatarId = 0;

    int64_t coins = 0;
    int32_t stars = 0;
    int32_t spins = 0;
    int32_t shields = 0;
    int32_t gems = 0;
    int32_t tokens = 0;   // of the token wheel
    int32_t tokens2 = 0;  // of the target shooting
    int64_t spinsRecoverTime = 0;
    int32_t spinCount = 0;  // spins made
    int32_t iapCount = 0;
    int32_t iapTotal = 0;
    int64_t lastLoginTime = 0;
    int64_t lastLogoutTime = 0;
    int64_t creationTime = 0;

    Shared<Island> island;
    int32_t reachedMaxIsland = 0;

    Str country;
    Str region;
    int32_t eu = 0;
    int32_t likeUs = 0;
    Str fcmToken;

    Shared<CardData> cardData;
    Shared<SeasonCardData> seasonCardData;  // comes beside the profile
    Map<int32_t, Shared<CardsForChestInfo>> cardsForChestInfoDic;

    int32_t attackWeapon = 0;
    int32_t raidWeapon = 0;
    int32_t mergeSeq = 0;
    List<Shared<EquipInfo>> bagData;
    Items bagItem;
    Items activityItems;  // that open events

    int64_t dailyWheelCD = 0;
    int32_t dailyWheelBuyCount = 0;
    int64_t dailyWheelLastBuyTime = 0;

    int32_t petExp = 0;
    int64_t freeFeedCD = 0;
    int32_t petFoodComm = 0;
    int32_t petFoodFree = 0;
    int32_t petInBattle = 0;
    Map<int32_t, Shared<PetInfo>> pets;

    Map<int32_t, Str> abtestData;
    int32_t saveDogLevel = 0;
    int32_t saveDogEnergy = 0;

    void keys(Keys& key);

    void setSeasonCardData(Shared<SeasonCardData> data) { seasonCardData = std::move(data); }
    void UpdateIsland(Shared<Island> next) {
        if (next) island = std::move(next);
    }
    void updateDailyWheel(int64_t runCDTime, int32_t buyCountDay, int64_t lastBuyTime);
    static Shared<KPlayer> profileToPlayer(const KProfile& profile) {
        return KPlayer::getPlayerFromProfile(profile);
    }
};
