/*
 * Claims the reward section that a popup shows and brings the local records in line with the
 * server's answer. ShownSection keeps a copy of what the player sees, claimSection uses it to tell
 * whether that section has been paid already, and takeRecords stores what the reply brings.
 * playVoyage stands apart: it enters a voyage and suspends its flow until the voyage is over.
 */
#include "game/activities/activity_claim.h"

#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/cards/card_manager.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/collect_item.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

void ActivityClaim::takeRecords(int activityId, const Shared<ActivityData>& own,
                                const ActivityManager::Records& others) {
    ActivityManager& events = ActivityManager::Instance();
    // Without a record in the reply a query is started but not waited for, so the event may keep
    // its old record for a while after this returns.
    if (own) events.updateOneActivity(own, true);
    else events.refreshActivityById(activityId);
    events.updateActivitys(others);
}

// A total of zero or less counts as not given and leaves the player's number as it is.
void ActivityClaim::setRight(const Shared<ActivityData>& record, std::int64_t coins, std::int32_t spins) {
    KProfileManager& player = KProfileManager::Instance();
    ActivityManager::Instance().updateOneActivity(record, true);
    if (spins > 0) player.RefreshSpins(spins);
    if (coins > 0) player.SetCoins(coins);
}

// The items are copied, so the popup keeps showing this section's reward after the record has
// moved on to the next one. The index is read for joined events only.
ActivityClaim::ShownSection::ShownSection(const ActivityBase& event) : activityId(event.getActivityId()) {
    if (event.isJoinActivity()) index = event.getActivityData()->collectRewardIndex;
    if (const auto section = event.getCurrentSectionItem()) items = Item::copyItems(section->items);
    if (const auto bonus = event.getRewardsBoomItem()) items.push_back(Item::copyItem(bonus));
    // A dynamic card is shown with one concrete card inside, the first gold card.
    for (const Shared<Item>& item : items)
        if (item->itemType == ItemType::DynamicCard)
            item->items = {
                std::make_shared<Item>(ItemType::Card, 1, CardManager::Instance().getFirstGoldCardId())};
}

Flow<Claim> ActivityClaim::claimSection(ShownSection section) {
    ActivityManager& events = ActivityManager::Instance();
    // A missing record doesn't count as past, so the claim then still goes to the server.
    const auto isPast = [&](const Shared<ActivityData>& record) {
        return record && record->collectRewardIndex != section.index;
    };
    // With no earlier claim left unanswered, the local record decides. If the popup was opened at
    // index 2 and the record now says 3, nothing is sent and the claim comes back empty.
    if (!*section.isUnanswered && isPast(events.getActivityData(section.activityId)))
        co_return {};  // an earlier popup has paid it

    // A second claim gets the lost answer, unless the next section is full too: that would be paid, and this one
    // never shown.
    if (*section.isUnanswered) {
        C2SQueryActivityInfo ask;
        ask.activityId = section.activityId;
        const auto standing = co_await request<S2CQueryActivityInfo>(ask, {.spinner = Spinner::WhenSlow});
        if (!standing) co_return Claim::of(standing);
        const Shared<ActivityData> record = standing->activityData;
        // Say section 2 was shown and its answer got lost. If the server now has index 3 with 50
        // of 50 collected, another claim would pay section 3, so section 2's copied items are
        // returned instead. With 10 of 50 the claim below goes out.
        if (isPast(record) && record->collectCount >= record->collectMax) {
            events.updateOneActivity(record, true);
            co_return Claim{.items = section.items};
        }
    }

    C2SClaimActivityReward ask;
    ask.activityId = section.activityId;
    // No answer leaves it open whether the server has paid, so the flag is set for the next try. A
    // refusal is an answer and clears it.
    const auto answer =
        co_await request<S2CClaimActivityReward>(ask, {.spinner = Spinner::WhenSlow, .timeout = 20});
    *section.isUnanswered = !answer;
    if (!answer) co_return Claim::of(answer);
    if (!answer.succeeded()) co_return refused(answer);
    takeRecords(section.activityId, answer->activityData, answer->activityList);
    Claim claim = Claim::of(answer);
    // Boom items come in a list of their own and are added to the claim's. Nulls are taken out
    // afterwards, which covers both.
    for (const Shared<Item>& item : answer->boomItems) claim.items.push_back(item);
    std::erase(claim.items, nullptr);
    co_return claim;
}

Flow<bool> ActivityClaim::playVoyage() {
    struct Listener : Entity {
        Later<bool> isOver;
        // Sets the result through a copy, which stays valid if the resumed flow ends and destroys
        // the listener during this call.
        void onVoyageOver() { Later<bool>(isOver).set(true); }
    } listener;
    // Listening starts before the voyage is entered, so its end can't be missed. If there is none
    // to enter, the && returns false without waiting.
    EventManager::Instance().AddListener(EventKeys::VoyageOver, {&listener, &Listener::onVoyageOver});
    co_return VoyageTreasureActivity::enterVoygeTreasure(true) && co_await listener.isOver;
}
