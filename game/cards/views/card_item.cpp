/*
 * Shows a card in a set or a picker, with its lock, its new mark and the sign of a golden trade.
 * Init builds on CardItemBig and then corrects what depends on the two flags. With showOnly or
 * showFlag set, a tap is only passed on through onTap; otherwise it opens the large view, provided
 * the card is unlocked.
 */
#include "game/cards/views/card_item.h"

#include "game/cards/album/card_item_popup_controller.h"
#include "game/cards/sending/golden_card_trade_activity.h"
#include "game/data/tables/card_tables.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(GoldenTradeMark);
REGISTER_COMPONENT(CardItem);

void GoldenTradeMark::show(const GoldenCardTradeActivity* trade) {
    object().setActive(trade);
    if (!trade) return;
    goldenTradeBack->setSprite(trade->getSpriteByName(ActivityBase::iconBackName));
    goldenTradeIcon->setSprite(trade->getSpriteByName(ActivityBase::activityIconName));
}

void CardItem::Init(int cardId) {
    CardItemBig::Init(cardId);
    if (!data) return;
    if (showOnly) extraQuantityObj->setActive(false);
    // A card held before its island is reached shows no lock.
    lockObj->setActive(!unlocked && !Owned());
    lockText->setText(LocaleManager::LFormat(EnumTextKey::card_unlock_island, data->unlockIslandId));
    if (showFlag) newObj->setActive(unlocked && !Owned());
}

void CardItem::setShowOnly(bool flag) {
    showOnly = flag;
    extraQuantityObj->setActive(!flag && ownCount > 1);
}

void CardItem::setGoldenTradeActivity(const GoldenCardTradeActivity* trade) {
    tradeMark->show(trade && trade->canTradeCard(getCardId()) ? trade : nullptr);
}

void CardItem::OnClick() {
    if (showOnly || showFlag) onTap();
    else if (unlocked) CardItemPopupController::createAndPopup(data, pastSeason != nullptr, pastSeason);
}
