/*
 * Keeps the picks that pay for a box out of the player's spare copies. autoSelect adds copies in
 * list order until the price is met and then tries to hand back the excess. clearAutoSelect drops
 * those picks again, while updateManual turns them into manual ones. totalStar has to stay the sum
 * of star times selectCount over the cards.
 */
#include "game/cards/trade/card_data_helper.h"

#include <algorithm>

#include "game/cards/card_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"

std::vector<ItemCardData> CardDataHelper::spareCopies() {
    std::vector<ItemCardData> spare;
    // One copy stays with the player, so four held give three spare ones.
    for (const auto& card : CardManager::Instance().getForChestSpareCards())
        spare.push_back({card->id, card->starLevel, KProfileManager::Instance().GetCardCount(card->id) - 1,
                         TableManager::isRareCard(card->id)});
    return spare;
}

CardDataHelper::CardDataHelper(std::vector<ItemCardData> spare, int needStar)
    : cards_(std::move(spare)), totalNeedStar(needStar) {}

void CardDataHelper::autoSelect() {
    // By the excess, the ways to give it back, the best first.
    static const std::map<int64_t, std::vector<std::vector<int>>> starCombinations{
        {1, {{1}}},
        {2, {{2}, {1, 1}}},
        {3, {{3}, {2, 1}, {1, 1, 1}}},
        {4, {{4}, {3, 1}, {2, 2}, {1, 1, 1, 1}}}};

    pickUpToPrice();
    // With two copies of 2 stars, two of 3 stars and a price of 8, the picks reach 10. The excess
    // of 2 is found, and handing back one 2 leaves exactly 8. An excess without an entry stays.
    if (const auto ways = starCombinations.find(totalStar - totalNeedStar); ways != starCombinations.end())
        for (const auto& starLevels : ways->second)
            if (giveBack(starLevels)) return;
}

// The price is looked at after a pick, so there is one even when it was reached by hand.
void CardDataHelper::pickUpToPrice() {
    for (ItemCardData& card : cards_)
        while (!card.rare && card.star > 0 && card.selectCount() < card.totalCount) {
            ++card.autoCount;
            totalStar += card.star;
            if (!canAddCard()) return;
        }
}

// One automatic pick of each of these levels, or none at all.
bool CardDataHelper::giveBack(const std::vector<int>& starLevels) {
    // Works on a copy, so a way that fails halfway leaves the picks as they were.
    std::vector<ItemCardData> after = cards_;
    for (int star : starLevels) {
        const auto card = std::ranges::find_if(
            after, [&](const auto& one) { return one.star == star && one.autoCount > 0; });
        if (card == after.end()) return false;
        --card->autoCount;
    }
    cards_ = std::move(after);
    // The levels of a way add up to the excess, so the price is what remains.
    totalStar = totalNeedStar;
    return true;
}

void CardDataHelper::clearAutoSelect() {
    for (ItemCardData& card : cards_) totalStar -= int64_t{card.star} * std::exchange(card.autoCount, 0);
}

void CardDataHelper::updateManual(int cardId, int count) {
    for (ItemCardData& card : cards_) {
        card.manulCount += std::exchange(card.autoCount, 0);
        if (card.cardId != cardId) continue;
        // With 2 of 3 picked by hand, a count of 5 adds 1 and a count of -4 takes 2.
        const int change = std::clamp(count, -card.manulCount, card.totalCount - card.manulCount);
        card.manulCount += change;
        totalStar += int64_t{card.star} * change;
    }
}

Map<int32_t, int32_t> CardDataHelper::picked() const {
    Map<int32_t, int32_t> copies;
    for (const ItemCardData& card : cards_)
        if (card.selectCount() > 0) copies[card.cardId] = card.selectCount();
    return copies;
}
