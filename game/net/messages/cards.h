/*
 * Messages for trading spare cards, using wild cards and looking up albums of past seasons. The
 * two trades return what was gained together with events that changed through it, so a caller has
 * both to take over.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/card_data.h"
#include "game/data/records/cards_for_chest_info.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Trades spare cards for a chest.
struct C2SRecycleCards : C2S {
    int32_t boxId = 0;
    // Entries with a count of 0 or less may stay in the map: keys() leaves them out when writing
    // and does not change the map itself.
    Map<int32_t, int32_t> cardMap;  // how many of each card

    Str Route() const override { return "logic.logicHandler.recycleCards"; }
    void keys(Keys& key) override;
};

struct S2CRecycleCards : Reply<S2CRecycleCards> {
    Items items;
    int32_t boxId = 0;
    Shared<CardsForChestInfo> cardsForChestInfo;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};

// Turns a wild card into the card that the player chose.
struct C2SExchangeWildCard : C2S {
    // Tells which wild card is spent, while normalCardId tells which card is wanted in its place.
    int64_t guid = 0;
    int32_t normalCardId = 0;

    Str Route() const override { return "logic.logicHandler.exchangeWildCard"; }
    void keys(Keys& key) override;
};

struct S2CExchangeWildCard : Reply<S2CExchangeWildCard> {
    Shared<Item> normalCard;
    Rewards cardPackRewards;
    ActivityList activityList;

    void keys(Keys& key) override;
};

// Has no values to send, so it declares no keys().
struct C2SGetExpiredSeasonalAlbums : C2S {
    Str Route() const override { return "logic.activityHandler.getExpiredSeasonalAlbums"; }
};

struct S2CGetExpiredSeasonalAlbums : Reply<S2CGetExpiredSeasonalAlbums> {
    Map<std::string, Shared<SeasonCardData>> seasonalCardDataMap;  // the player's cards, by season
    List<Json> seasonalAlbums;

    void keys(Keys& key) override;
};
