/*
 * Shows a single card in a popup that can't be dismissed until a delay has passed: a gift, a won
 * card, or a preview of a golden card. OpenFor locks the popup and starts the delay, and reveal
 * turns a card from back to front; the preview uses only the first. Dynamic card prizes also get
 * their picture and tip here, and that tip opens the preview.
 */
#include "game/cards/opening/single_card_popups.h"

#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/cards/card_manager.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/content/audio_manager.h"
#include "game/rewards/cells/reward_extra.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(CardGetGiftController);
REGISTER_COMPONENT(CardRewardController);
REGISTER_COMPONENT(DynamicCardShowController);

static Object* dynamicCardPicture(const Item&, Object& icon, int fixedCardId) {
    Object& holder = Object::create("dynamicCard", &icon);
    // An id of 0 or below means that no card is fixed. DynamicCardShowController::Open chooses by
    // the same rule, and the two must agree or the tip would show another card than the picture.
    const int cardId = fixedCardId > 0 ? fixedCardId : CardManager::Instance().getFirstGoldCardId();
    CardItemShow::createCardItem(cardId, holder).object().setScale(0.26f);
    return &holder;
}

static const RewardExtra::For dynamicCardExtra{
    ItemType::DynamicCard,
    {.picture = dynamicCardPicture, .tip = [](const Item&, Vec3, float, int fixedCardId) {
         DynamicCardShowController::createAndPopup({}, fixedCardId);
     }}};

void SingleCardPopup::OpenFor(double seconds, bool thenBackKeyCloses) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    // Two locks end here. animOver lets the popup's own taps through, while logicCanCloseFlag
    // follows thenBackKeyCloses; CardRewardController passes false, so its flag stays false after
    // the delay too.
    after(*this, seconds, [this, thenBackKeyCloses] {
        animOver = true;
        logicCanCloseFlag = thenBackKeyCloses;
        onSeen();
    });
}

void SingleCardPopup::reveal(CardItemGain& card, int cardId) {
    card.Init(cardId);
    card.ShowBack();
    AudioManager::Instance().playEffectSound(AudioNames::Awesome);
    // The turn starts after 0.4 seconds, within the 1 second for which both callers lock the
    // popup, so a tap can't close it before then.
    after(card, 0.4, [&card] {
        card.TurnToFront();
        if (card.IsNew()) CardItemGain::announceNewStars();
    });
}

void CardGetGiftController::createAndPopup(const Shared<Item>& cardItem, Callback callback) {
    whenClosed(UIManager::Instance().Open<CardGetGiftController>(cardItem ? cardItem->itemId : 0),
               std::move(callback));
}

void CardGetGiftController::Open(int cardId) {
    OpenFor(1);
    reveal(*cartItemGain, cardId);
    // The name, and IsNew below, are read from the card view, so reveal must have set the card
    // first.
    contentLabel->setText(
        LocaleManager::LFormat(EnumTextKey::card_collect_content, cartItemGain->getCardName()));
    LogManager::Instance().logCardGiftCollect(cardId, cartItemGain->IsNew());
}

void CardGetGiftController::onClick() {
    // Once the popup is closing, a further tap must not open a second card pack popup.
    if (!animOver || IsClosing()) return;
    CardPackPopupController::createAndPopup();
    Close();
}

void CardRewardController::createAndPopup(const Shared<Item>& cardItem, Callback callback) {
    whenClosed(UIManager::Instance().Open<CardRewardController>(cardItem ? cardItem->itemId : 0),
               std::move(callback));
}

void CardRewardController::Open(int cardId) {
    OpenFor(1, false);
    reveal(*cartItemGain, cardId);
}

void CardRewardController::onClose() {
    cartItemGain->hideFlyStarNode();
    Close();
}

void DynamicCardShowController::createAndPopup(Callback callback, int fixedDynamicCardId) {
    whenClosed(UIManager::Instance().Open<DynamicCardShowController>(fixedDynamicCardId),
               std::move(callback));
}

void DynamicCardShowController::Open(int fixedDynamicCardId) {
    OpenFor(1);
    cartItemShow->Init(fixedDynamicCardId > 0 ? fixedDynamicCardId
                                              : CardManager::Instance().getFirstGoldCardId());
}
