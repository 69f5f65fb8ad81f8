#pragma once

#include <functional>
#include <string_view>

#include "game/core/singleton.h"
#include "game/data/records/item.h"

struct Reward;

// The player's albums: which cards come in, how they are shown, and what completed sets pay.
class CardManager : public Singleton<CardManager> {
public:
    using Callback = std::function<void()>;
    using Rewards = List<Shared<Reward>>;

    // Cards that were won are added at once. Then they are shown, and after them the rewards of their sets.
    void OnGetCardChest(const Shared<Item>& chestData, Rewards cardPackRewards, std::string_view fromWhere,
                        Vec3 fromPos, Callback onFinish);
    void OnGetSeasonCardPack(const Shared<Item>& pack, Rewards cardPackRewards, std::string_view fromWhere,
                             Vec3 fromPos, Callback onFinish);
    void OnGetOneCardReward(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                            std::string_view reason);
    void OnAddOneCard(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                      std::string_view reason);  // unseen
    void ShowCardPackRewards(Rewards rewards, Callback onFinished);
    void addWildCard(const Shared<Item>& wildCardItem);  // into the player's bag

    bool Unlocked() const;          // the player has reached the island from which there are cards
    Items getWildCardList() const;  // those that haven't expired

    // The number on the album's entrance
    int getCardChestRedDot() const;
    int getNewCardCount() const;
    void clearNewCardCount();
    bool showChestOnce = false;  // the chests have been seen, and don't count
};
