/*
 * Keeps the list of golden cards that an open trade allows and answers whether a card is on it.
 * The list is read from the activity's config in onInit, and a tap on the entrance opens the
 * introduction.
 */
#include "game/cards/sending/golden_card_trade_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/cards/sending/golden_trade_introduce_controller.h"
#include "game/data/records/activity_type.h"

static const ActivityClass<GoldenCardTradeActivity> goldenTradeClass{ActivityType::GOLDEN_TRADE};

GoldenCardTradeActivity* GoldenCardTradeActivity::current() {
    return ActivityManager::getOpen<GoldenCardTradeActivity>(ActivityType::GOLDEN_TRADE);
}

bool GoldenCardTradeActivity::canTradeGoldenCard(int cardId) {
    // While no trade is open current() is null, and no golden card counts as tradable here.
    const auto* trade = current();
    return trade && trade->canTradeCard(cardId);
}

bool GoldenCardTradeActivity::canTradeCard(int cardId) const {
    return std::ranges::count(tradableGoldenCards, cardId) > 0;
}

void GoldenCardTradeActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    tradableGoldenCards = as<List<int32_t>>(member(config, "tradableGoldenCards"));
}

void GoldenCardTradeActivity::onEntranceClicked() { introduce<GoldenTradeIntroduceController>(*this); }
