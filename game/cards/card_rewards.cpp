// Cards that the player wins.
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/opening/card_get_popup_controller.h"
#include "game/cards/opening/completion_popups.h"
#include "game/cards/opening/single_card_popups.h"
#include "game/cards/season/season_card_activity.h"
#include "game/data/profile_manager.h"
#include "game/data/records/reward.h"

namespace {

// Adds the item to the profile if it is a card, and tells whether it was. A null item or another
// kind leaves the profile unchanged.
bool addWonCard(const Shared<Item>& item, std::string_view reason) {
    if (!item || item->itemType != ItemType::Card) return false;
    KProfileManager::Instance().AddCard(item->itemId, static_cast<int32_t>(item->itemCount), reason);
    return true;
}

CardManager::Callback thenSetRewards(Rewards rewards, CardManager::Callback onFinish) {
    // Captures by value, because the popup calls this long after the function that was given the
    // rewards has returned.
    return [=] { CardManager::Instance().ShowCardPackRewards(rewards, onFinish); };
}

// Shows the rewards one after another. The parameters are taken by value so that they live in the
// flow itself across its waits. An empty list goes straight to onFinished.
Flow<> rewardSequence(Rewards rewards, CardManager::Callback onFinished) {
    for (const auto& reward : rewards) {
        // A fresh one for each reward: the flow stops at it until that reward's popup calls back,
        // which keeps two popups from lying over each other.
        const Later<bool> shown;
        CardManager::Instance().ShowCardPackReward(reward, [shown] { shown.set(true); });
        co_await shown;
    }
    if (onFinished) onFinished();
}

}  // namespace

void CardManager::OnGetCardChest(const Shared<Item>& chestData, Rewards cardPackRewards,
                                 std::string_view fromWhere, Vec3 fromPos, Callback onFinish) {
    // Without a chest there is nothing to add or open, but the set rewards are still shown and
    // onFinish is still passed on.
    if (!chestData) return ShowCardPackRewards(std::move(cardPackRewards), std::move(onFinish));
    List<int> cardIds;
    // Keeps one entry per item, with 0 for what isn't a card: card 101, some coins and card 205
    // are logged as 101, 0, 205.
    for (const auto& item : chestData->items)
        cardIds.push_back(addWonCard(item, "Chest_" + std::to_string(chestData->itemId)) ? item->itemId : 0);
    LogManager::Instance().LogCardChest(chestData->itemId, cardIds, 0);
    CardGetPopupController::createAndPopup(*chestData, fromWhere, fromPos,
                                           thenSetRewards(std::move(cardPackRewards), std::move(onFinish)));
}

void CardManager::OnGetSeasonCardPack(const Shared<Item>& pack, Rewards cardPackRewards,
                                      std::string_view fromWhere, Vec3 fromPos, Callback onFinish) {
    // A pack takes the same path as a chest, down to the "Chest_" reason. The opening popup tells
    // them apart by item type.
    OnGetCardChest(pack, std::move(cardPackRewards), fromWhere, fromPos, std::move(onFinish));
}

void CardManager::OnGetOneCardAsGift(const Shared<Item>& cardItem, Rewards cardPackRewards,
                                     Callback onFinish) {
    addWonCard(cardItem, "Gift");
    CardGetGiftController::createAndPopup(cardItem,
                                          thenSetRewards(std::move(cardPackRewards), std::move(onFinish)));
}

void CardManager::OnGetOneCardReward(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                                     std::string_view reason) {
    addWonCard(cardItem, reason);
    CardRewardController::createAndPopup(cardItem,
                                         thenSetRewards(std::move(cardPackRewards), std::move(onFinish)));
}

void CardManager::OnAddOneCard(const Shared<Item>& cardItem, Rewards cardPackRewards, Callback onFinish,
                               std::string_view reason) {
    addWonCard(cardItem, reason);
    // No popup for the card itself, so the rewards of completed sets start right away.
    ShowCardPackRewards(std::move(cardPackRewards), std::move(onFinish));
}

void CardManager::ShowCardPackRewards(Rewards rewards, Callback onFinished) {
    run(*this, rewardSequence(std::move(rewards), std::move(onFinished)));
}

// Every path must hand on or call onFinished, since rewardSequence waits for it before the next
// reward. A null reward or one with another reason therefore calls it at once.
void CardManager::ShowCardPackReward(const Shared<Reward>& reward, Callback onFinished) {
    if (reward && reward->reason == Reward::RewardReason::CardPackCompleted)
        return CardPackCompletePopupController::createAndPopup(reward, std::move(onFinished));
    if (reward && reward->reason == Reward::RewardReason::SeasonalAlbumCompleted) {
        const ActivityBase* running = SeasonCardActivity::getCurSeasonCardActivity();
        // The name stored with the reward goes first, as the season that runs now may be a
        // different one or none. The running season's name comes next, then "none".
        const std::string own = as<Str>(member(reward->data, "activityName"));
        return SeasonAlbumCompleteController::createAndPopup(
            reward, std::move(onFinished),
            !own.empty() ? own : running ? running->getActivityName() : "none");
    }
    if (onFinished) onFinished();
}
