/*
 * Turns what the server says about a random box into short texts for the player. RewardBox::keys
 * reads the number of entries first, makes that many slots and then reads each slot under its own
 * numbered key. BoxItem::keys reads the amounts into locals and keeps only the finished text, so
 * the wording follows the language and the card boost in force at the moment of reading.
 */
#include "game/data/records/reward_box.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/boosts/cards_boom_activity.h"
#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/ui/locale/locale_manager.h"

namespace {

constexpr int32_t mostBoxItems = 100;  // far more than a box shows: a wild count must not eat the memory

struct Amounts : Record<Amounts, Missing::Blank> {
    List<int64_t> itemRange;  // from the lowest to the highest

    void keys(Keys& key) { key("itemRange", itemRange); }
    int64_t lowest() const { return itemRange.empty() ? 0 : itemRange.front(); }
    int64_t highest() const { return itemRange.empty() ? 0 : itemRange.back(); }
};

std::string rangeText(const Amounts& amounts, EnumTextKey word) {
    return fmt::format("{}-{}\n{}", Util::formatNumber(amounts.lowest()),
                       Util::formatNumber(amounts.highest()), LocaleManager::L(word));
}

std::string countText(int64_t count, EnumTextKey word) {
    return fmt::format("{}x\n{}", count, LocaleManager::L(word));
}

// Multiplies before halving so that only the final result is rounded down: 5 cards become 15 / 2 =
// 7.
int64_t withCardsBoom(int64_t cards) {
    return CardsBoomActivity::isCardBoomAvaliable() ? saturatedProduct(cards, 3) / 2 : cards;
}

Str describe(ItemType type, const Amounts& amounts, int32_t equipCount) {
    switch (type) {
        case ItemType::Coin: return rangeText(amounts, EnumTextKey::common_coins);
        case ItemType::Spins: return rangeText(amounts, EnumTextKey::common_spins);
        case ItemType::Gem: return rangeText(amounts, EnumTextKey::reward_gems);
        case ItemType::PetExp: return rangeText(amounts, EnumTextKey::reward_pet_xp);
        case ItemType::PetFoodComm: return rangeText(amounts, EnumTextKey::reward_pet_food);
        // Cards show a single number, the low end of the range, where coins or spins show both
        // ends.
        case ItemType::Card: return countText(withCardsBoom(amounts.lowest()), EnumTextKey::common_cards);
        case ItemType::Equip: return countText(equipCount, EnumTextKey::reward_equipment);
        case ItemType::RandomCard: return LocaleManager::L(EnumTextKey::reward_goldencard);
        default: return nullptr;
    }
}

}  // namespace

void BoxItem::keys(Keys& key) {
    key("itemType", itemType);
    // Writing ends here, as the ranges and counts aren't kept after reading.
    if (!key.reading()) return;

    List<Shared<Amounts>> ranges;
    int32_t wildCardId = 0, wildCards = 0, equipCount = 0;
    key("itemRanges", ranges)("wildCardId", wildCardId)("wildCardInCount", wildCards)("equipCount",
                                                                                      equipCount);
    // Only the first range is described; without one the amounts read as 0.
    itemValue = describe(itemType, ranges.empty() ? Amounts() : *ranges[0], equipCount);
    if (itemType == ItemType::Card && wildCardId != 0 && wildCards >= 1) jokeCardValue = wildCards;
}

void RewardBox::keys(Keys& key) {
    auto count = static_cast<int32_t>(boxItems.size());
    key("itemId", boxId)("itemName", itemName)("itemRandomCount", count);
    // The slots must exist before the loop below, which runs over them. A negative count gives an
    // empty list.
    if (key.reading()) boxItems = std::vector<Shared<BoxItem>>(std::clamp(count, 0, mostBoxItems));
    for (std::size_t i = 0; i < boxItems.size(); ++i) key(fmt::format("itemRandom{}", i + 1), boxItems[i]);
}
