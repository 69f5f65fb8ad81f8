/*
 * Reports the shop, orders, purchases and running out of spins. Orders and the out-of-spin event
 * go through sendToServer, while a purchase goes to AdjustManager and FirebaseManager directly.
 * Progress takes a snapshot of the current collecting event or tournament, which logOrderPay packs
 * into two texts and logOutOfSpin sends as separate fields.
 */
#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/analytics/adjust_manager.h"
#include "game/analytics/firebase_manager.h"
#include "game/analytics/log_manager.h"
#include "game/data/records/activity_data.h"

namespace {

// How far the player is in an event that collects points; zeros when none runs.
struct Progress {
    int id = 0, section = 0, count = 0, max = 0, rewardList = 0, rank = 0;

    // A null activity and one without data both return early or never enter, leaving the six
    // members 0, so an id of 0 covers both cases.
    explicit Progress(const ActivityBase* activity) {
        const auto data = activity ? activity->getActivityData() : nullptr;
        if (!data) return;
        id = activity->getActivityId();
        // Two similar indexes are kept apart: section is collectRewardIndex, rewardList is
        // rewardListIndex.
        section = data->collectRewardIndex;
        count = data->collectCount;
        max = data->collectMax;
        rewardList = data->rewardListIndex;
        rank = data->activityRank;
    }
};

Progress collection() { return Progress(ActivityManager::Instance().getCurrentCollectActivity()); }
Progress tournament() { return Progress(ActivityManager::Instance().getCurrentTournamentActivity()); }

}  // namespace

void LogManager::logShopShow(const Str& show_from) { sendToServer("prop_shop_show", FIELDS(show_from)); }

void LogManager::logOrderSubmit(const Str& order_from, const Str& item_id, const Str& item_name,
                                double order_amount, const Str& currency_type) {
    sendToServer("order_submit", FIELDS(order_from, item_id, item_name, order_amount, currency_type));
}

void LogManager::logOrderPay(const Str& pay_result, const Str& order_id, const Str& item_id,
                             double order_amount, const Str& fail_reason, int duplicate,
                             const Str& order_scene, const Str& order_param, const Str& ext_reason) {
    LogEvent event = FIELDS(pay_result, order_id, item_id, order_amount, fail_reason, ext_reason, duplicate);
    if (pay_result == "success") {
        const Progress c = collection(), t = tournament();
        event.add("order_scene", order_scene).add("order_param", order_param);
        // With id 12, section 3, count 40, max 100 and reward list 1 this gives "12_3_40_100_1";
        // with no event, "0_0_0_0_0".
        event.add("collect_info",
                  fmt::format("{}_{}_{}_{}_{}", c.id, c.section, c.count, c.max, c.rewardList));
        // Six parts here, with rank before rewardList, the reverse of their order in Progress.
        event.add("tournament_info",
                  fmt::format("{}_{}_{}_{}_{}_{}", t.id, t.section, t.count, t.max, t.rank, t.rewardList));
    }
    sendToServer("order_pay", event);
}

void LogManager::logPurchaseEvent(float price, const Str& productId, const Str& /*contentType*/,
                                  const Str& receiptId, int /*quantity*/, const Str& currency, int iapCount) {
    AdjustManager& adjust = AdjustManager::Instance();
    adjust.LogPurchase(price, currency, receiptId);
    if (iapCount == 1) adjust.logFirstPurchase(price, receiptId, "USD");
    FirebaseManager::Instance().trackPurchaseEvent(productId, price);
}

void LogManager::logOutOfSpin() {
    // Binds by position and must name all six members, even the rank that is not sent for the
    // collecting event. Reordering the ints in Progress would compile and swap values here.
    const auto [cId, cIndex, cCount, cMax, cRewardIndex, cRank] = collection();
    const auto [tId, tIndex, tCount, tMax, tRewardIndex, tRank] = tournament();
    sendToServer("out_of_spin", FIELDS(cId, cIndex, cCount, cMax, cRewardIndex, tId, tIndex, tCount, tMax,
                                       tRewardIndex, tRank));
}
