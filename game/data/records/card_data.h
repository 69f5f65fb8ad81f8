#pragma once

#include <string_view>

#include "game/data/records/record.h"

// The player's cards of the normal album.
struct CardData : Record<CardData> {
    struct Card {
        int32_t id = 0;
        int32_t count = 0;
    };

    List<int32_t> cardPacks;  // the sets that the server lists
    List<Card> cards;         // in the order in which they came

    void keys(Keys& key) { key("cardPacks", cardPacks)("cards", cards); }

    bool HasCard(int32_t id) const { return GetCardCount(id) > 0; }
    int32_t GetCardCount(int32_t id) const;
    void AddCard(int32_t id, int32_t cnt, std::string_view from = {});
    void CostCard(int32_t id, int32_t cnt);    // a card with none left is gone, and new when it comes again
    void UpdateCard(int32_t id, int32_t cnt);  // what the server counts
    List<int32_t> getSpareCardIdList() const;  // held more than once

private:
    Card* find(int32_t id);
};

// The cards of a season's album.
struct SeasonCardData : CardData {
    static Shared<SeasonCardData> Parse(Source source) { return readRecord<SeasonCardData>(source); }
    static Shared<SeasonCardData> defaultData();  // without any card
};

// In JSON the cards are an object of counts by id.
void readValue(List<CardData::Card>& cards, Source source);
Json writeValue(const List<CardData::Card>& cards);
