/*
 * Shows the popups for a finished card set and a finished season album, and fills them from a
 * reward that waits to be claimed. Each createAndPopup opens its popup and leaves the callback to
 * whenClosed. Open passes the reward to the shared base first, and the set popup then reads it
 * back through the reward member. The set's id and the season's name are kept because onClaimed
 * logs them later.
 */
#include "game/cards/opening/completion_popups.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/boosts/card_set_boost_activity.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_screens.h"
#include "game/cards/season/season_card_activity.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/saturate.h"
#include "game/data/table_manager.h"
#include "game/net/net_error_code.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(CardPackCompletePopupController);
REGISTER_COMPONENT(SeasonAlbumCompleteController);

void CardCompletionPopup::refreshUI() {
    for (const auto& prize : reward->items)
        if (prize && prize->itemType == ItemType::Spins) rewardText->setText(CardScreens::prizeText(*prize));
    AudioManager::Instance().playEffectSound(AudioNames::CardPackReward);
}

void CardPackCompletePopupController::createAndPopup(Shared<Reward> reward,
                                                     std::function<void()> onFinished) {
    whenClosed(UIManager::Instance().Open<CardPackCompletePopupController>(std::move(reward)),
               std::move(onFinished));
}

void CardPackCompletePopupController::Open(Shared<Reward> waiting) {
    CardCompletionPopup::Open(std::move(waiting));
    for (const auto& prize : reward->items) {
        if (!prize || CardScreens::prizeText(*prize).empty()) continue;
        const bool isSpins = prize->itemType == ItemType::Spins;
        if (!isSpins) showOtherPrize(*prize);
        if (prize->itemType != ItemType::Pet) showBoostLine(isSpins ? 0 : 1, *prize);
    }

    cardPackId = as<int>(member(reward->data, "cardPackId"));
    const Str season = as<Str>(member(reward->data, "activityName"));
    // An empty name means a set of the normal album; otherwise the named season is asked, whether
    // it still runs or not.
    cardPackItem->Init(season.empty() ? TableManager::GetCardPackById(cardPackId)
                                      : SeasonCardActivity::called(season)->_getCardPackById(cardPackId));
    cardPackItem->SetCanClick(false);
    cardPackItem->HideProgress();
}

void CardPackCompletePopupController::showOtherPrize(const Item& prize) {
    otherImage->object().setActive(true);
    // A pet's picture depends on its id, so id 3 gives pet_egg_icon3. A kind other than Pet and
    // PetExp gets the food picture.
    otherImage->setSprite(prize.itemType == ItemType::Pet      ? fmt::format("pet_egg_icon{}", prize.itemId)
                          : prize.itemType == ItemType::PetExp ? "get_card_pack_pet_exp"
                                                               : "get_card_pack_pet_food");
    otherRewardLabel->setText(CardScreens::prizeText(prize));
    spinNode->setPosition({135, spinNode->position().y, 0});
}

void CardPackCompletePopupController::showBoostLine(int line, const Item& prize) {
    CardScreens::showSetBoost(cardSetNodes[line], cardSetPercents[line]);
    const int64_t before = unboosted(prize.itemCount, CardSetBoostActivity::getCardSetBoostPercent());
    cardSetOrigins[line].setText(CardScreens::prizeText(Item(prize.itemType, before)));
}

// Undoes a boost that the count already includes: 150 at 50 percent gives 150 * 100 / 150 = 100.
// The division drops the fraction, so 125 at 20 percent gives 104. A negative percent counts as 0,
// which keeps the divisor at 100 or more, and the saturated product keeps a huge count from
// overflowing.
int64_t CardPackCompletePopupController::unboosted(int64_t count, int percent) {
    return saturatedProduct(count, 100) / (int64_t{100} + std::max(percent, 0));
}

void CardPackCompletePopupController::onClaimed() { LogManager::Instance().LogCardPackReward(cardPackId); }

void SeasonAlbumCompleteController::createAndPopup(Shared<Reward> reward, std::function<void()> onFinished,
                                                   std::string activityName) {
    whenClosed(
        UIManager::Instance().Open<SeasonAlbumCompleteController>(std::move(reward), std::move(activityName)),
        std::move(onFinished));
}

void SeasonAlbumCompleteController::Open(Shared<Reward> waiting, std::string seasonName) {
    CardCompletionPopup::Open(std::move(waiting));
    activityName = std::move(seasonName);
    // The name none keeps the general picture, and so does a prefab that fails to load, since
    // anyAlbum is hidden only once the season's own album is in place.
    if (activityName == "none") return;
    if (const auto album = ResManager::Instance().LoadActivityPrefab(activityName, "Album")) {
        album->instantiate(&*albumNode);
        anyAlbum->setActive(false);
    }
}

void SeasonAlbumCompleteController::onClaimed() { LogManager::Instance().logAlbumComplete(activityName); }
