/*
 * Keeps card counts in a plain list with one entry per id, found by a linear search, and converts
 * that list to and from a JSON object of counts. Adding, spending and overwriting go through the
 * same lookup, whose pointer holds only until the list grows or shrinks.
 */
#include "game/data/records/card_data.h"

#include <algorithm>

#include "game/core/saturate.h"

CardData::Card* CardData::find(int32_t id) {
    auto card = std::ranges::find(cards, id, &Card::id);
    return card == cards.end() ? nullptr : &*card;
}

int32_t CardData::GetCardCount(int32_t id) const {
    // The cast only lets a const method share the lookup, which changes nothing.
    const Card* card = const_cast<CardData*>(this)->find(id);
    return card ? card->count : 0;
}

void CardData::AddCard(int32_t id, int32_t cnt, std::string_view) {
    if (Card* held = find(id)) held->count = saturatedSum(held->count, cnt);
    else cards.push_back({id, cnt});
}

void CardData::CostCard(int32_t id, int32_t cnt) {
    Card* held = find(id);
    if (!held) return;
    held->count = saturatedDifference(held->count, cnt);
    // The pointer's distance from the first element gives the place to erase; spending 1 of 1 ends
    // here, 1 of 2 doesn't.
    if (held->count < 1) cards.erase(cards.begin() + (held - cards.data()));
}

void CardData::UpdateCard(int32_t id, int32_t cnt) {
    // A count of 0 is stored too and keeps its entry, unlike in CostCard; HasCard still says no.
    if (Card* held = find(id)) held->count = cnt;
    else cards.push_back({id, cnt});
}

List<int32_t> CardData::getSpareCardIdList() const {
    // Starts as an empty list, so having no spares doesn't read as a missing one.
    List<int32_t> spare{std::vector<int32_t>()};
    for (const Card& card : cards) {
        if (card.count > 1) spare.push_back(card.id);
    }
    return spare;
}

Shared<SeasonCardData> SeasonCardData::defaultData() {
    auto data = std::make_shared<SeasonCardData>();
    data->cardPacks = std::vector<int32_t>();
    data->cards = std::vector<Card>();
    return data;
}

void readValue(List<CardData::Card>& cards, Source source) {
    cards = nullptr;
    if (!source.isObject()) return;
    cards = std::vector<CardData::Card>();
    for (std::size_t i = 0; i < source.size(); ++i) {
        int32_t id;
        // A key that is no number is skipped.
        if (readNumber(source.name(i), id)) cards.push_back({id, as<int32_t>(source[i])});
    }
}

Json writeValue(const List<CardData::Card>& cards) {
    // A missing list is written as null and an empty one as {}, so reading them back keeps the two
    // apart.
    Json json = cards.missing() ? Json() : Json::object();
    for (const auto& [id, count] : cards) addMember(json, std::to_string(id), writeValue(count));
    return json;
}
