/*
 * Fills the rows of the gift box and acts on their buttons. The popup hands over data through
 * show() or showCoupon(); a row keeps its own copy and reads that at a tap. Sending and claiming
 * are left to GiftsManager, and the rows are redrawn through events, not by the row itself. In the
 * spins and coins rows, netFlag turns away further taps while a request is out.
 */
#include "game/social/gifts/gift_cells.h"

#include "game/cards/sending/card_send_controller.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/invite/invite_controller.h"
#include "game/social/people.h"
#include "game/store/packs/coupon_activity.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/tips.h"
#include "game/ui/ui_color.h"

REGISTER_COMPONENT(GiftsCellController);
REGISTER_COMPONENT(GiftsCardCellController);

// Whatever isn't Spins gets the set for coins, so cards have to be kept away by the caller. The
// references stay valid, as both sets are static.
const DailyGift& DailyGift::of(ItemType type) {
    using enum EnumTextKey;
    static constexpr DailyGift spins{gift_spins_desc, gift_send_spin, gift_give_spin, UIColor::SpinColor,
                                     "reward_icon_energy"},
        coins{gift_coins_desc, gift_send_coin, gift_give_coin, UIColor::rgb(255, 215, 0), "reward_icon_coin"};
    return type == ItemType::Spins ? spins : coins;
}

bool refusesWhenFull(ItemType type) {
    const KProfileManager& player = KProfileManager::Instance();
    // Full starts at the maximum itself: a player with exactly MAX_SPIN_COUNT spins is refused.
    // Other types pass whatever the player owns.
    if (type != ItemType::Spins || player.Spins() < player.MAX_SPIN_COUNT) return false;
    TipsController::createAndPopup(LocaleManager::L(EnumTextKey::gift_spin_full));
    return true;
}

// Spins and coins

void GiftsCellController::show(ItemType type, const GiftsManager::giftItem& row) {
    _tabType = type;
    _giftItem = row;
    // The object may have held the coupon before, which is larger, so size and nodes are all set
    // anew.
    object().setSize(friendSize);
    couponNode->setActive(false);
    inviteNode->setActive(row.isTip);
    normalNode->setActive(!row.isTip);
    // The invitation row has neither player nor gift, so it must leave before they are read.
    if (row.isTip) return showInviteReward(*spinLabel);

    const DailyGift& kind = DailyGift::of(type);
    showPlayer(*player, row.player);
    contentLabel->color = kind.color;
    contentLabel->setText(
        row.gift ? LocaleManager::LFormat(kind.received, Util::formatNumber(row.gift->item->itemCount))
                 : LocaleManager::L(kind.toGive));
    giftIcon->setSprite(kind.icon);
    // A waiting gift goes before sending: the send button shows up only once the gift is claimed,
    // and is greyed if today's gift has gone out.
    collectButton->setActive(row.gift != nullptr);
    sendButton->object().setActive(!row.gift);
    sendButton->interactable = !row.isSent;
    sendButton->object().getOrAdd<Image>().setSprite(row.isSent ? "common_button_grey_little"
                                                                : "common_button_blue_little");
}

void GiftsCellController::showCoupon() {
    // Emptied so that send() and collect() find no player or gift left from the row shown before.
    _giftItem = {};
    object().setSize(couponSize);
    normalNode->setActive(false);
    inviteNode->setActive(false);
    couponNode->setActive(true);
    // A refill would otherwise stack a second coupon on the first. If the coupon has run out since
    // the rows were counted, the node stays empty.
    couponNode->destroyChildren();
    if (const CouponActivity* coupon = CouponActivity::getWaitingCoupon())
        coupon->createGiftCell(*couponNode);
}

Flow<> GiftsCellController::send() {
    if (netFlag || !_giftItem.player) co_return;
    co_await waitFor(GiftsManager::Instance().sendOneGift(_tabType, *_giftItem.player));
}

Flow<> GiftsCellController::collect() {
    // The check for room comes last because it pops up a tip, which a busy row or one without a
    // gift shouldn't cause.
    if (netFlag || !_giftItem.gift || refusesWhenFull(_tabType)) co_return;
    co_await waitFor(GiftsManager::Instance().claimOneGift(_giftItem.gift->id));
}

// The result is ignored: after a failure too, the flag is cleared and the list redrawn from what
// the manager holds.
Flow<> GiftsCellController::waitFor(Later<bool> answer) {
    netFlag = true;
    co_await answer;
    netFlag = false;
    EventManager::Instance().TriggerEvent(EventKeys::GiftChanged);
}

void GiftsCellController::invite() {
    InviteController::createAndPopup("gifts");
    // The row doesn't know its popup, so it asks for the closing by event.
    EventManager::Instance().TriggerEvent(EventKeys::CloseGift);
}

// Cards

void GiftsCardCellController::show(const GiftsManager::giftItem& row) {
    _giftItem = row;
    sendNode->setActive(row.isTip);
    collectNode->setActive(!row.isTip);
    if (row.isTip) return;
    showPlayer(*player, row.player);
    lockImage->setActive(lockedUntilIsland() > 0);
}

// For a card that unlocks on island 12, a player on island 10 gets 12 and one on island 12 gets 0.
// A card missing from the table counts as unlocked. The row must hold a gift, which both callers
// make sure of first.
int GiftsCardCellController::lockedUntilIsland() const {
    const auto card = TableManager::GetCardById(_giftItem.gift->item->itemId);
    return card && card->unlockIslandId > KProfileManager::Instance().IslandId() ? card->unlockIslandId : 0;
}

void GiftsCardCellController::send() {
    if (GiftsManager::Instance().CardSentCount >= GiftsManager::cardsADay)
        return TipsController::createAndPopup(LocaleManager::L(EnumTextKey::card_send_limit2));
    CardSendController::createAndPopup(0);
}

// The claim's spinner holds off a second tap, and its answer refreshes the list.
void GiftsCardCellController::collect() {
    if (!_giftItem.gift) return;
    if (const int island = lockedUntilIsland())
        return TipsController::createAndPopup(
            LocaleManager::LFormat(EnumTextKey::gift_collect_locked, island));
    GiftsManager::Instance().claimOneGift(_giftItem.gift->id);
}
