/*
 * Parses the card, pack and chest tables and works out which golden card a prize should give. The
 * season's cards and packs are read as their own types, to use their own keys, and then handed on
 * as the base types, so callers treat them like regular ones. The prize choice walks the cards in
 * table order and asks lastCardToFinishPack about each candidate.
 */
#include "game/data/tables/card_tables.h"

#include <algorithm>

#include "game/ui/locale/locale_manager.h"

namespace {
// The language is taken at the time of parsing, so names already read stay as they are when it
// changes.
std::string nameInLanguage() { return "name_" + LocaleManager::Instance().CurrentLanguageName(); }
}  // namespace

Rows<TableCardSpecial> TableCardSpecial::LoadTables() { return Parse(findTable(CONFIG_NAME)); }

Rows<TableCardSpecial> TableCardSpecial::Parse(const Json& json) {
    return as<Rows<TableCardSpecial>>(member(json, "wildCards"));
}

// The set's id is the card's id / 100, so card 1203 belongs to set 12. Whether the card itself is
// held makes no difference; a set that isn't in the list gives false.
bool lastCardToFinishPack(int32_t cardId, const Rows<TableCardPack>& sets, const CardData& held) {
    const auto set = std::ranges::find(sets, cardId / 100, &TableCardPack::id);
    return set != sets.end() &&
           std::ranges::all_of((*set)->cards, [&](int32_t id) { return id == cardId || held.HasCard(id); });
}

int32_t goldenPrize(const Rows<TableCard>& cards, const Rows<TableCardPack>& sets, const CardData& held,
                    int32_t islandId) {
    int32_t firstMissing = 0, last = 109;
    for (const auto& card : cards) {
        if (!card->isGolden() || card->unlockIslandId > islandId) continue;
        // Updated before the check for held cards, so that with nothing missing the result is the
        // last unlocked golden card in table order.
        last = card->id;
        if (held.HasCard(card->id)) continue;
        // Returns at once, even if an earlier missing card was noted: finishing a set comes before
        // table order.
        if (lastCardToFinishPack(card->id, sets, held)) return card->id;
        if (firstMissing == 0) firstMissing = card->id;
    }
    return firstMissing != 0 ? firstMissing : last;
}

void TableSeasonCard::keys(Keys& key) {
    key("id", id)(nameInLanguage(), name)("unlockIslandId", unlockIslandId)("starLevel", starLevel)("grade",
                                                                                                    grade);
    seasonal = true;
}

Rows<TableCard> TableSeasonCard::Parse(const Json& json) {
    const auto cards = as<Rows<TableSeasonCard>>(json);
    // A missing table must stay missing and not become an empty one, since callers tell the two
    // apart.
    return cards.missing() ? Rows<TableCard>() : std::vector<Shared<TableCard>>(cards.begin(), cards.end());
}

void TableSeasonCardPack::keys(Keys& key) {
    key("id", id)(nameInLanguage(), name)("color", color)("cards", cards)("rewards", rewardItems,
                                                                          When::Filled);
}

Rows<TableCardPack> TableSeasonCardPack::Parse(const Json& json) {
    const auto packs = as<Rows<TableSeasonCardPack>>(json);
    return packs.missing() ? Rows<TableCardPack>()
                           : std::vector<Shared<TableCardPack>>(packs.begin(), packs.end());
}

Shared<TableSeasonCardPackIcon> TableSeasonCardPackIcon::LoadTable() { return Parse(findTable(CONFIG_NAME)); }

Shared<TableSeasonCardPackIcon> TableSeasonCardPackIcon::Parse(const Json& json) {
    if (json.is_null()) return nullptr;
    auto table = std::make_shared<TableSeasonCardPackIcon>();
    // If an id occurs twice, the later item replaces the earlier one.
    for (const auto& item : as<Rows<TableSeasonCardPackItem>>(json))
        table->tableSeasonCardPackItems[item->id] = item;
    return table;
}

void TableCardsForChest::keys(Keys& key) {
    // Starts from the present bounds so that writing puts out both of them.
    List<int32_t> islandRange{islandStart, islandEnd};
    key("boxId", boxId)("costStars", costStars)("cd", cd)("maxSkipCDCount", maxSkipCDCount);
    key("islandRange", islandRange);
    if (islandRange.size() < 2) return;
    islandStart = islandRange[0];
    // A negative end means no upper limit: {5, -1} covers islands 5 to 99999.
    islandEnd = islandRange[1] < 0 ? 99999 : islandRange[1];
}

Rows<TableCardsForChest> TableCardsForChest::Parse(const Json& json) {
    return as<Rows<TableCardsForChest>>(member(json, "chests"));
}

Shared<TableRareCardList> TableRareCardList::LoadTables() { return Parse(findTable(CONFIG_NAME)); }

Shared<TableRareCardList> TableRareCardList::Parse(const Json& json) {
    if (json.is_null()) return nullptr;
    auto table = std::make_shared<TableRareCardList>();
    for (int32_t id : as<List<int32_t>>(json)) table->cardMap.insert(id);
    return table;
}
