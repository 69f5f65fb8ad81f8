#include "game/activities/activity_claim.h"

#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/popups/claim_popup.h"
#include "game/ui/notice_controller.h"

void ActivityClaim::takeRecords(int activityId, const Shared<ActivityData>& own,
                                const ActivityManager::Records& others) {
    ActivityManager& events = ActivityManager::Instance();
    if (own) events.updateOneActivity(own, true);
    else events.refreshActivityById(activityId);
    events.updateActivitys(others);
}

void ActivityClaim::correctTotals(std::int64_t coins, std::int32_t spins) {
    KProfileManager& player = KProfileManager::Instance();
    if (spins > 0) player.RefreshSpins(spins);
    if (coins > 0) player.SetCoins(coins);
}

Flow<Claim> ActivityClaim::claimSection(int activityId) {
    C2SClaimActivityReward ask;
    ask.activityId = activityId;
    const auto answer =
        co_await request<S2CClaimActivityReward>(ask, {.spinner = Spinner::WhenSlow, .timeout = 20});
    Claim claim = Claim::of(answer);
    if (answer.succeeded()) {
        takeRecords(activityId, answer->activityData, answer->activityList);
        for (const Shared<Item>& item : answer->boomItems) claim.items.push_back(item);
        std::erase(claim.items, nullptr);
    } else if (answer) {
        ActivityManager::Instance().updateOneActivity(answer->activityData, true);
        correctTotals(answer->coins, answer->spins);
    }
    co_return claim;
}

Flow<bool> ActivityClaim::playVoyage() {
    struct Listener : Entity {
        Later<bool> isOver;
        void onVoyageOver() { Later<bool>(isOver).set(true); }
    } listener;
    EventManager::Instance().AddListener(EventKeys::VoyageOver, {&listener, &Listener::onVoyageOver});
    co_return VoyageTreasureActivity::enterVoygeTreasure(true) && co_await listener.isOver;
}
