/*
 * Flies a gift box in, claims on a tap and shows what the box held before the items fly. arrive()
 * leads into claimOnTap(), and the base awaits present() once the claim is paid. Each wait covers
 * a single tap, so a time-out has to start claimOnTap() anew.
 */
#include "game/rewards/popups/gift_box_claim_popup.h"

#include "game/data/profile_manager.h"

void GiftBoxClaimPopup::Open(std::string reason, int boxIndex, const GiftBoxStyle& style, Vec3 fromWorldPos) {
    popupAnimFlag = false;
    ClaimPopup::Open(std::move(reason));
    giftBox->begin(boxIndex, style);
    run(*this, arrive(fromWorldPos));
}

Flow<> GiftBoxClaimPopup::arrive(Vec3 fromWorldPos) {
    co_await giftBox->flyIn(fromWorldPos);
    co_await claimOnTap();
}

Flow<> GiftBoxClaimPopup::claimOnTap() {
    co_await giftBox->tap();
    collect();
}

Flow<> GiftBoxClaimPopup::present(Items paid) {
    co_await giftBox->open(paid);
    co_await giftBox->tap();
    co_await giftBox->close();
    SetTransparent();  // the counters lie below it
}

void GiftBoxClaimPopup::addDynamicCards(const Items& items, std::string_view reason) {
    // Credits only the first card inside each dynamic card and passes over those that hold none.
    for (const auto& item : items)
        if (item && item->itemType == ItemType::DynamicCard && !item->items.empty() && item->items[0])
            KProfileManager::Instance().AddCard(item->items[0]->itemId,
                                                static_cast<int32_t>(item->items[0]->itemCount), reason);
}
