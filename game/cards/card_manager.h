#pragma once

#include <functional>
#include <map>
#include <set>
#include <string_view>
#include <vector>

#include "game/core/singleton.h"
#include "game/data/records/item.h"

struct Reward;
struct TableCard;
struct TableCardsForChest;

// The player's albums: which cards come in, how they are shown, and what completed sets pay.
class CardManager : public Singleton<CardManager> {
public:
    using Callback = std::function<void()>;
    using Rewards = List<Shared<Reward>>;
    using Cards = std::vector<Shared<TableCard>>;

    bool Unlocked() const;  // the player has reached the island from which there are cards

    // Cards that were won are added at once. Then they are shown, and after them the rewards of their sets.
    void OnGetCardChest(const Shared<Item>& chestData, Rewards cardPackRewards, std::string_view fromWhere,
                        Vec3 fromPos, Callback onFinish);
    void OnGetSeasonCardPack(const Shared<Item>& pack, Rewards cardPackRewards, std::string_view fromWhere,
                             Vec3 fromPos, Callback onFinish);
    void OnGetOneCardAsGift(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish);
    void OnGetOneCardReward(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                            std::string_view reason);
    void OnAddOneCard(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                      std::string_view reason);  // unseen
    void ShowCardPackRewards(Rewards rewards, Callback onFinished);
    void ShowCardPackReward(const Shared<Reward>& reward, Callback onFinished);

    // Cards that are held more than once
    Cards getSpareCards() const;          // that may be sent
    Cards getForChestSpareCards() const;  // the cheapest first
    int getSpareCardStar() const;         // of all spare copies
    enum class BoxState { Locked, Ready, Waiting, WaitingWithoutSkip };
    static BoxState stateOf(const TableCardsForChest& box);

    int getFirstGoldCardId() const;  // the golden card that would please most as a prize

    // Wild cards in the player's bag
    Items getWildCardList() const;  // those that haven't expired
    void addWildCard(const Shared<Item>& wildCardItem);
    bool removeWildCard(int64_t guid);  // false when it wasn't there

    // What is new, until the player has seen it
    void addCardPackNew(int cardPackId) { ++cardPackNewDic[cardPackId]; }
    int getCardPackNew(int cardPackId) const;
    void removeCardPackNew(int cardPackId) { cardPackNewDic.erase(cardPackId); }
    void addCardNew(int cardId);
    bool isCardNew(int cardId) const { return cardNewDic.contains(cardId); }
    void clearCardNew(int cardPackId);

    // The number on the album's entrance
    int getCardChestRedDot() const;  // boxes that the spare cards would buy now
    int getNewCardCount() const { return cardNewCount; }
    void clearNewCardCount() { cardNewCount = 0; }
    bool showChestOnce = false;  // the chests have been seen, and don't count

    static std::string GetCardPackImageSubPath(int cardPackId);

private:
    std::map<int, int> cardPackNewDic;
    std::set<int> cardNewDic;
    int cardNewCount = 0;
};
