/*
 * Answers questions about the player's cards from the profile and the config tables: which copies
 * are spare, what they are worth in stars, which boxes those stars would buy now, and which wild
 * cards in the bag are still valid. The spare-card queries start from one shared list without
 * expired cards, and the red dot sets their star total against the state of the boxes. Owned cards
 * and wild cards stay in the profile, while the marks of what is new are kept here.
 */
#include "game/cards/card_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/content/res_manager.h"
#include "game/core/release_order.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"

static const ReleasedAtRestart cardsAtRestart{ReleaseStep::Cards, CardManager::Release};

// Cards that no album knows any longer aren't spare.
static CardManager::Cards allSpareCards() {
    CardManager::Cards cards;
    for (int id : KProfileManager::Instance().getSpareCardIdList())
        if (auto card = TableManager::GetCardById(id); card && !card->expired)
            cards.push_back(std::move(card));
    return cards;
}

bool CardManager::Unlocked() const {
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().cardOpenIsland;
}

CardManager::Cards CardManager::getSpareCards() const {
    Cards cards = allSpareCards();
    // A golden card stays if the trade activity lets that very id be sent. The chest list and the
    // star total don't apply this filter, so a golden spare still counts there.
    std::erase_if(cards, [](const auto& card) {
        return card->isGolden() && !GoldenCardTradeActivity::canTradeGoldenCard(card->id);
    });
    return cards;
}

CardManager::Cards CardManager::getForChestSpareCards() const {
    Cards cards = allSpareCards();
    // Equal star levels are ordered by id, so the result doesn't depend on the order in the
    // profile.
    std::ranges::sort(cards, {}, [](const auto& card) { return std::pair(card->starLevel, card->id); });
    return cards;
}

int CardManager::getSpareCardStar() const {
    int stars = 0;
    // One copy stays with the player: a 3-star card held 4 times adds 3 * (4 - 1) = 9.
    for (const auto& card : allSpareCards())
        stars = saturatedSum(
            stars, saturatedProduct(card->starLevel, KProfileManager::Instance().GetCardCount(card->id) - 1));
    return stars;
}

CardManager::BoxState CardManager::stateOf(const TableCardsForChest& box) {
    const KProfileManager& profile = KProfileManager::Instance();
    // Both ends of the island range are inclusive.
    if (profile.IslandId() < box.islandStart || profile.IslandId() > box.islandEnd) return BoxState::Locked;
    const auto wait = profile.getCardForChestInfo(box.boxId);
    // Once cd is reached the box is ready, whatever its skips. Before that, the skip limit is
    // tested ahead of the flag.
    if (ServerClock::now() >= wait->cd) return BoxState::Ready;
    if (wait->skipCount >= box.maxSkipCDCount) return BoxState::WaitingWithoutSkip;
    return wait->skipFlag == 1 ? BoxState::Ready : BoxState::Waiting;
}

int CardManager::getCardChestRedDot() const {
    const int stars = getSpareCardStar();
    // Boxes are judged one by one against the full total: with 10 stars, two ready boxes that cost
    // 6 and 8 count as 2.
    return static_cast<int>(std::ranges::count_if(TableManager::getCardForChestCfg(), [&](const auto& box) {
        return stars >= box->costStars && stateOf(*box) == BoxState::Ready;
    }));
}

int CardManager::getFirstGoldCardId() const {
    const KProfileManager& player = KProfileManager::Instance();
    const auto& held = player.Profile()->cardData;
    return goldenPrize(TableManager::GetCardList(), TableManager::GetCardPacks(), held ? *held : CardData(),
                       player.IslandId());
}

Items CardManager::getWildCardList() const {
    Items wildCards{std::vector<Shared<Item>>()};
    if (const Items* bag = KProfileManager::Instance().getBagItemList())
        for (const auto& item : *bag)
            if (item && item->itemType == ItemType::WildCard && item->expiredTime > ServerClock::now())
                wildCards.push_back(item);
    return wildCards;
}

void CardManager::addWildCard(const Shared<Item>& wildCardItem) {
    Items* bag = KProfileManager::Instance().getBagItemList();
    if (bag && wildCardItem && wildCardItem->itemType == ItemType::WildCard) bag->push_back(wildCardItem);
}

bool CardManager::removeWildCard(int64_t guid) {
    Items* bag = KProfileManager::Instance().getBagItemList();
    return bag && std::erase_if(*bag, [&](const auto& item) {
                      return item && item->itemType == ItemType::WildCard && item->guid == guid;
                  }) > 0;
}

int CardManager::getCardPackNew(int cardPackId) const {
    const auto found = cardPackNewDic.find(cardPackId);
    return found == cardPackNewDic.end() ? 0 : found->second;
}

// A card that is added twice has one mark but raises the count twice.
void CardManager::addCardNew(int cardId) {
    cardNewDic.insert(cardId);
    ++cardNewCount;
}

void CardManager::clearCardNew(int cardPackId) {
    // The set's id is the card's id without its last two digits: card 1203 belongs to set 12. The
    // count for the entrance isn't touched.
    std::erase_if(cardNewDic, [&](int cardId) { return cardId / 100 == cardPackId; });
}

std::string CardManager::GetCardPackImageSubPath(int cardPackId) {
    return fmt::format("{}card_pack_{}.png", ResManager::CardPath, cardPackId);
}
