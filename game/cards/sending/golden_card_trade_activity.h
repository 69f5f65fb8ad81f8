#pragma once

#include "game/activities/activity_base.h"

// While it is open, the golden cards that it lists may be sent and asked for.
class GoldenCardTradeActivity : public ActivityBase {
public:
    static GoldenCardTradeActivity* current();  // none while none is open
    static bool canTradeGoldenCard(int cardId);

    const List<int32_t>& getTradeCards() const { return tradableGoldenCards; }
    bool canTradeCard(int cardId) const;

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    bool showRedDot() const override { return true; }

private:
    List<int32_t> tradableGoldenCards;
};
