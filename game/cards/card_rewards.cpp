// Cards that the player wins.
#include "game/cards/card_manager.h"
#include "game/core/not_built.h"
#include "game/data/profile_manager.h"

namespace {

void addWonCard(const Shared<Item>& item, std::string_view reason) {
    if (item && item->itemType == ItemType::Card)
        KProfileManager::Instance().AddCard(item->itemId, static_cast<int32_t>(item->itemCount), reason);
}

}  // namespace

void CardManager::OnGetCardChest(const Shared<Item>& chestData, Rewards cardPackRewards, std::string_view,
                                 Vec3, Callback onFinish) {
    notBuilt(Feature::Cards);
    for (const auto& item : chestData->items) addWonCard(item, "Chest_" + std::to_string(chestData->itemId));
    ShowCardPackRewards(std::move(cardPackRewards), std::move(onFinish));
}

void CardManager::OnGetSeasonCardPack(const Shared<Item>& pack, Rewards cardPackRewards,
                                      std::string_view fromWhere, Vec3 fromPos, Callback onFinish) {
    OnGetCardChest(pack, std::move(cardPackRewards), fromWhere, fromPos, std::move(onFinish));
}

void CardManager::OnGetOneCardReward(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                                     std::string_view reason) {
    notBuilt(Feature::Cards);
    OnAddOneCard(cardItem, std::move(cardPackRewards), std::move(onFinish), reason);
}

void CardManager::OnAddOneCard(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                               std::string_view reason) {
    addWonCard(cardItem, reason);
    ShowCardPackRewards(std::move(cardPackRewards), std::move(onFinish));
}

void CardManager::ShowCardPackRewards(Rewards rewards, Callback onFinished) {
    if (!rewards.empty()) notBuilt(Feature::Cards);
    if (onFinished) onFinished();
}

void CardManager::addWildCard(const Shared<Item>& wildCardItem) {
    Items* bag = KProfileManager::Instance().getBagItemList();
    if (bag && wildCardItem && wildCardItem->itemType == ItemType::WildCard) bag->push_back(wildCardItem);
}
