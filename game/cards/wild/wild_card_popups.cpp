/*
 * Takes a wild card through its popups, from the moment it is won to the card it becomes. The
 * confirmation starts the exchange as a flow run on CardManager, so the answer is handled even if
 * the popup has gone. On success the wild card is removed, the chooser and its popups close, the
 * new card enters the profile and is shown. Once that display closes, the card's set opens,
 * followed by any rewards for finished sets.
 */
#include "game/cards/wild/wild_card_popups.h"

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/cards/album/card_popup_controller.h"
#include "game/cards/card_manager.h"
#include "game/cards/season/season_album.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/wild/wild_card_controller.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/widgets/countdown.h"
#include "game/net/messages/cards.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/until_answered.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(WildCardGetController);
REGISTER_COMPONENT(WildCardTipController);
REGISTER_COMPONENT(WildCardConfirmController);
REGISTER_COMPONENT(WildCardChooseOverController);

void showTimeOfWildCard(Text& label, const Item& wildCard) {
    // The end time is copied, so the countdown doesn't need the item to live on; the label is held
    // by reference and carries the timer.
    everySecond(label, [&label, end = wildCard.expiredTime] {
        label.setText(LocaleManager::LFormat(EnumTextKey::common_expire_in, clockText(timeUntil(end))));
    });
}

void WildCardGetController::createAndPopup(Callback onClosed) {
    whenClosed(UIManager::Instance().Open<WildCardGetController>(), std::move(onClosed));
}

void WildCardGetController::onClose() {
    EventManager::Instance().TriggerEvent(EventKeys::OnWildCardEvent);
    Close();
    LogManager::Instance().logWildCardGet();
}

void WildCardTipController::createAndPopup(Shared<Item> wildCardItem) {
    UIManager::Instance().Open<WildCardTipController>(*wildCardItem);
}

void WildCardTipController::Open(const Item& wildCard) {
    UIPopupBase::Open();
    showTimeOfWildCard(*timeLabel, wildCard);
}

void WildCardTipController::onClose() {
    // The chooser has stayed open beneath the reminder and goes with it.
    UIManager::Instance().CloseUI<WildCardController>();
    Close();
}

void WildCardConfirmController::createAndPopup(Shared<Item> wildCardItem, int cardId) {
    UIManager::Instance().Open<WildCardConfirmController>(*wildCardItem, cardId);
}

void WildCardConfirmController::Open(const Item& wildCard, int chosenCardId) {
    UIPopupBase::Open();
    guid = wildCard.guid;
    cardId = chosenCardId;
    cardItem->setShowFlag(true);
    cardItem->Init(cardId);
    contentLabel->setText(LocaleManager::LFormat(EnumTextKey::wildcard_desc_chose, cardItem->getCardName()));
}

void WildCardConfirmController::onConfirm() {
    // std::exchange gives back the old flag: the first tap gets false and starts the flow, later
    // ones get true and do nothing. Only a failed answer resets it, so that the player can try
    // again.
    if (!std::exchange(netFlag, true)) run(CardManager::Instance(), exchange(this, guid, cardId));
}

// What the server has exchanged reaches the profile whatever is open by then, and only once.
Flow<> WildCardConfirmController::exchange(Ref<WildCardConfirmController> popup, int64_t guid, int cardId) {
    C2SExchangeWildCard wish;
    wish.guid = guid;
    wish.normalCardId = cardId;
    const auto answer = co_await requestUntilAnswered<S2CExchangeWildCard>(wish, {});
    if (!answer.succeeded()) {
        // The popup may have closed during the wait, so it is tested before use; the notice shows
        // either way.
        if (popup) popup->netFlag = false;
        NoticeController::Show("", answer.errorText());
        co_return;
    }
    // Removal comes before the grant. If it returns false the flow ends here, and no card is
    // added.
    if (!CardManager::Instance().removeWildCard(guid)) co_return;

    UIManager& ui = UIManager::Instance();
    ui.CloseUI<WildCardConfirmController>();
    ui.CloseUI<WildCardTipController>();
    ui.CloseUI<WildCardController>();
    // The card in the answer decides what is added and shown. Without one the profile gains
    // nothing here, and the display falls back on the id that was asked for.
    if (const auto& card = answer->normalCard; card && card->itemType == ItemType::Card) {
        cardId = card->itemId;
        KProfileManager::Instance().AddCard(cardId, static_cast<int32_t>(card->itemCount),
                                            "WildCardExchange");
        LogManager::Instance().logWildCardExchange(cardId);
    }
    // The rewards are copied into the callback, since it runs only when the display closes, after
    // this flow may have ended.
    WildCardChooseOverController::createAndPopup(cardId, [rewards = answer->cardPackRewards] {
        CardManager::Instance().ShowCardPackRewards(rewards, {});
    });
    ActivityManager::Instance().updateActivitys(answer->activityList);
}

void WildCardChooseOverController::createAndPopup(int cardId, Callback callback) {
    whenClosed(UIManager::Instance().Open<WildCardChooseOverController>(cardId), [cardId, callback] {
        EventManager::Instance().TriggerEvent(EventKeys::OnWildCardEvent);
        // A card's id without its last two digits is its set's id: card 1207 belongs to set 12.
        const auto set = TableManager::GetCardPackById(cardId / 100);
        SeasonCardActivity* season = SeasonCardActivity::getCurSeasonCardActivity();
        if (season && TableCard::isOfSeason(cardId))
            SeasonCardPopController::createAndPopup(season->shared_from_this(), set, false);
        else CardPopupController::createAndPopup(set);
        // Comes last, so the set's popup has been asked for before the rewards are.
        if (callback) callback();
    });
}

void WildCardChooseOverController::Open(int cardId) {
    OpenFor(0.5);
    cardItemGain->Init(cardId);
    cardItemGain->newObj->setActive(cardItemGain->IsNew());
}
