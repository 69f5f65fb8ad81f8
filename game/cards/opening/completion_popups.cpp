#include "game/cards/opening/completion_popups.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/boosts/card_set_boost_activity.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_screens.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/saturate.h"
#include "game/data/table_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/items.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(CardPackCompletePopupController);
REGISTER_COMPONENT(SeasonAlbumCompleteController);

void CardCompletionPopup::Open(Shared<Reward> reward, std::string reason) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    cardPackReward = std::move(reward);
    reason_ = std::move(reason);
    for (const auto& prize : cardPackReward->items)
        if (prize && prize->itemType == ItemType::Spins) rewardText->setText(CardScreens::prizeText(*prize));
    AudioManager::Instance().playEffectSound(AudioNames::CardPackReward);
}

// Nothing can close the popup while it asks.
Flow<> CardCompletionPopup::OnCollect() {
    if (IsClosing()) co_return;
    C2SClaimRewards claim;
    claim.rewardIds = {cardPackReward->id};
    Answer<S2CClaimRewards> answer;
    {
        const Hold untouchable = UIManager::Instance().LockTouches();
        answer = co_await request<S2CClaimRewards>(claim, {.spinner = Spinner::AtOnce});
    }
    if (!answer) {
        NoticeController::Show("", answer.errorText());
        co_return;
    }

    const std::size_t place =
        std::ranges::find(answer->rewardIds, cardPackReward->id) - answer->rewardIds.begin();
    if (!answer.succeeded()) {
        co_await closed(NoticeController::Show("", answer.errorText()));
    } else if (place < answer->rewardIds.size() && place < answer->itemsList.size()) {
        logClaim();
        FakeHide();
        co_await EffectManager::Instance().showRewardAnim(answer->itemsList[place], reason_);
    }
    Close();
}

void CardPackCompletePopupController::createAndPopup(Shared<Reward> reward,
                                                     std::function<void()> onFinished) {
    CardScreens::whenGone(UIManager::Instance().Open<CardPackCompletePopupController>(std::move(reward)),
                          std::move(onFinished));
}

void CardPackCompletePopupController::Open(Shared<Reward> reward) {
    CardCompletionPopup::Open(reward, "card_pack_completed");
    for (const auto& prize : reward->items) {
        if (!prize || CardScreens::prizeText(*prize).empty()) continue;
        const bool isSpins = prize->itemType == ItemType::Spins;
        if (!isSpins) showOtherPrize(*prize);
        if (prize->itemType != ItemType::Pet) showBoostLine(isSpins ? 0 : 1, *prize);
    }

    cardPackId = as<int>(member(reward->data, "cardPackId"));
    cardPackItem->Init(TableManager::GetCardPackById(cardPackId));
    cardPackItem->SetCanClick(false);
    cardPackItem->HideProgress();
}

void CardPackCompletePopupController::showOtherPrize(const Item& prize) {
    otherImage->object().setActive(true);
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

int64_t CardPackCompletePopupController::unboosted(int64_t count, int percent) {
    return saturatedProduct(count, 100) / (int64_t{100} + std::max(percent, 0));
}

void CardPackCompletePopupController::logClaim() const {
    LogManager::Instance().LogCardPackReward(cardPackId);
}

void SeasonAlbumCompleteController::createAndPopup(Shared<Reward> reward, std::function<void()> onFinished,
                                                   std::string activityName) {
    CardScreens::whenGone(
        UIManager::Instance().Open<SeasonAlbumCompleteController>(std::move(reward), std::move(activityName)),
        std::move(onFinished));
}

void SeasonAlbumCompleteController::Open(Shared<Reward> reward, std::string seasonName) {
    CardCompletionPopup::Open(std::move(reward), "season_album_completed");
    activityName = std::move(seasonName);
    if (activityName == "none") return;
    if (const auto album = ResManager::Instance().LoadActivityPrefab(activityName, "Album")) {
        album->instantiate(&*albumNode);
        anyAlbum->setActive(false);
    }
}

void SeasonAlbumCompleteController::logClaim() const {
    LogManager::Instance().logAlbumComplete(activityName);
}
