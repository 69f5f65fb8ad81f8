#pragma once

#include "game/rewards/boxes/gift_box_opening.h"
#include "game/rewards/popups/claim_popup.h"

// The base of the popups whose gift box flies in: one tap claims and opens it, another collects what it held.
// Their templates use common/GiftBoxStage.
class GiftBoxClaimPopup : public ClaimPopup {
protected:
    void Open(std::string reason, int boxIndex, const GiftBoxStyle& style, Vec3 fromWorldPos);

    // The box shows the cards that its dynamic cards have become, so the flight passes them over.
    static void addDynamicCards(const Items& items, std::string_view reason);

private:
    Flow<> arrive(Vec3 fromWorldPos);
    Flow<> claimOnTap();
    Flow<> present(Items paid) override;
    void onUnanswered() override { run(*this, claimOnTap()); }

    Field<GiftBoxOpening> giftBox{this, "giftBox"};
};
