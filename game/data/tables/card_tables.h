#pragma once

#include <set>

#include "game/data/records/card_data.h"
#include "game/data/records/item.h"
#include "game/data/tables/table.h"

// A card to collect.
struct TableCard : RowTable<TableCard, findTableInLanguage> {
    static constexpr std::string_view CONFIG_NAME = "cards";

    int32_t id = 0;
    Str name;
    int32_t unlockIslandId = 0;
    int32_t starLevel = 0;
    int32_t grade = 0;
    bool seasonal = false;  // of a season's album
    bool expired = false;   // of a season that is over

    void keys(Keys& key) {
        key("id", id)("name", name)("unlockIslandId", unlockIslandId)("starLevel", starLevel)("grade", grade);
    }

    bool isGolden() const { return grade >= 5; }
    bool isGem() const { return grade >= 6; }  // never sent or asked for
    static bool isOfSeason(int32_t cardId) { return 7001 <= cardId && cardId <= 440100; }
};

// A wild card.
struct TableCardSpecial : TableCard {
    static constexpr std::string_view CONFIG_NAME = "special_cards";

    static Rows<TableCardSpecial> LoadTables();
    static Rows<TableCardSpecial> Parse(const Json& json);
};

// Reads the cards of a season's own table, which holds their names in every language.
struct TableSeasonCard : TableCard {
    void keys(Keys& key);
    static Rows<TableCard> Parse(const Json& json);
};

// A set of cards with the reward for completing it.
struct TableCardPack : RowTable<TableCardPack, findTableInLanguage> {
    static constexpr std::string_view CONFIG_NAME = "cardpacks";

    int32_t id = 0;
    Str name;
    int32_t unlockIslandId = 0;
    List<int32_t> cards;
    Str color;  // part of the names of its pictures
    List<Shared<Item>> rewardItems;

    void keys(Keys& key) {
        key("id", id)("name", name)("unlockIslandId", unlockIslandId)("color", color)("cards", cards);
        key("rewards", rewardItems, When::Filled);
    }
};

// True when every other card of its set is held.
bool lastCardToFinishPack(int32_t cardId, const Rows<TableCardPack>& sets, const CardData& held);

// The golden card that a prize shows and pays: the first missing one that finishes its set, or else the first
// missing one, or else the last. 109 while none is unlocked.
int32_t goldenPrize(const Rows<TableCard>& cards, const Rows<TableCardPack>& sets, const CardData& held,
                    int32_t islandId);

struct TableSeasonCardPack : TableCardPack {
    void keys(Keys& key);
    static Rows<TableCardPack> Parse(const Json& json);
};

// What a pack of season cards holds: at least `minCount` cards of `minStars` stars or more.
struct TableSeasonCardPackItem : TableRow<TableSeasonCardPackItem> {
    int32_t id = 0;
    int32_t cardCount = 0;
    int32_t minCount = 0;
    int32_t minStars = 0;
    int32_t cardType = 0;
    int32_t newType = 0;
    Str resName;  // of its icon

    void keys(Keys& key) {
        key("id", id)("cardCount", cardCount)("minCount", minCount)("minStars", minStars);
        key("cardType", cardType)("newType", newType)("resName", resName);
    }
};

struct TableSeasonCardPackIcon {
    static constexpr std::string_view CONFIG_NAME = "seasonal_card_packs";

    std::map<int32_t, Shared<TableSeasonCardPackItem>> tableSeasonCardPackItems;

    static Shared<TableSeasonCardPackIcon> LoadTable();
    static Shared<TableSeasonCardPackIcon> Parse(const Json& json);
};

// A chest that spare cards can be traded for.
struct TableCardsForChest : RowTable<TableCardsForChest> {
    static constexpr std::string_view CONFIG_NAME = "cards_for_chests";

    int32_t boxId = 0;
    int32_t costStars = 0;
    int64_t cd = 0;  // the wait after a trade
    int32_t maxSkipCDCount = 0;
    int32_t islandStart = 0;
    int32_t islandEnd = 0;

    void keys(Keys& key);
    static Rows<TableCardsForChest> Parse(const Json& json);
};

struct TableRareCardList {
    static constexpr std::string_view CONFIG_NAME = "rareCardIdList";

    std::set<int32_t> cardMap;
    bool isRareCard(int32_t cardId) const { return cardMap.contains(cardId); }

    static Shared<TableRareCardList> LoadTables();
    static Shared<TableRareCardList> Parse(const Json& json);
};
