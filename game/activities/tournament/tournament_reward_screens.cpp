/*
 * Shows and claims what a tournament pays: the gift of a reached section, and the prize for the
 * final rank. Each popup supplies its claim as a static flow that holds copies of the activity
 * reference and the section, so the request doesn't depend on the popup's own members. The section
 * popup reports to its caller through a callback. The two final popups share one claim and differ
 * in how they present the prize.
 */
#include "game/activities/tournament/tournament_reward_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_screens.h"
#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"

REGISTER_COMPONENT(TournamentRewardController);
REGISTER_COMPONENT(TournamentCommonFinalNormalController);

// A section's gift

void TournamentRewardController::createAndPopup(const std::string& path, const TournamentActivity& event,
                                                Callback callback, Vec3 worldPos) {
    // If the popup can't open, nothing will ever close, so the callback is told of the error here.
    // Otherwise Open passes it on to the closing event.
    if (!openActivityScreen<TournamentRewardController>(path, event, callback, worldPos)) callback(true);
}

void TournamentRewardController::Open(const TournamentActivity& event, Callback callback, Vec3 worldPos) {
    popupSoundFlag = false;
    // The box looks repeat every three sections: index 4 gives 4 % 3 = 1, the second box.
    GiftBoxClaimPopup::Open(event.getActivityName(), event.standing().collectRewardIndex % 3,
                            {.pace = 0.7, .showsFive = true, .showsCards = true}, worldPos);
    _activity = event;
    // Fixed at opening, so that the claim asks for the section the player saw even if the standing
    // changes before the tap.
    section = ActivityClaim::ShownSection(event);
    // isError is read when the popup closes, not when it opens, so the callback gets the final
    // outcome.
    if (callback) onClosed.listen(nobody, [this, callback] { callback(isError); });
}

Flow<Claim> TournamentRewardController::claimGift(ActivityRef<TournamentActivity> event,
                                                  ActivityClaim::ShownSection section) {
    // The activity may be gone by the time of the tap; then no request is sent and an empty claim
    // is returned.
    if (!event) co_return {};
    // Copied before the wait, because the claim can move the standing to the next section and the
    // log needs the numbers of the one that was paid.
    const ActivityData before = event->standing();
    const std::string name = event->getActivityName();
    const Claim claim = co_await ActivityClaim::claimSection(section);
    // Only a paid claim is logged and adds its cards. Any other outcome goes back to the popup
    // unchanged.
    if (claim.outcome == Claim::Outcome::Paid) {
        LogManager::Instance().logActivityCollect(before.collectCount, before.collectRewardIndex, name,
                                                  event.id(), before.collectMax);
        addDynamicCards(claim.items, fmt::format("DynamicCard_Tournament_{}", event.id()));
    }
    co_return claim;
}

void TournamentRewardController::onRefused() {
    // No gift plays after a refusal, so the event is raised here for those who listen for the end
    // of the item animation.
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    Close();
}

// The prize at the end

void TournamentFinalClaimPopup::Open(const TournamentActivity& event) {
    backAlpha = 200;
    ClaimPopup::Open(event.getActivityName());
    activity = event;
}

// A login after the first claim may list the tournament no more.
Flow<Claim> TournamentFinalClaimPopup::claimPrize(ActivityRef<TournamentActivity> event) {
    C2SClaimActivityRankReward ask;
    ask.activityId = event.id();
    const auto answer =
        co_await request<S2CClaimActivityRankReward>(ask, {.spinner = Spinner::WhenSlow, .timeout = 30});
    // Returning here leaves the local record and the activity list untouched when the request
    // fails.
    if (!answer.succeeded()) co_return Claim::of(answer);

    AudioManager::Instance().playEffectSound(AudioNames::ActRewardClose);
    // The reference is tested again because the activity can vanish during the wait.
    // isJoinActivity has to hold before the record is dereferenced.
    if (event && event->isJoinActivity()) {
        ActivityData& last = *event->getActivityData();
        last.awardClaimStatus = 2;
        LogManager::Instance().logActivityRank(
            event->getActivityName(), event.id(), last.activityRank, last.collectCount,
            last.collectRewardIndex,
            fmt::format("{}_{}", std::string(last.rankGroupName), last.rankIndexOfGroup));
    }
    // Comes last because the new list may replace or drop the record that the log lines above
    // still read. It is applied even if the activity itself is gone.
    ActivityManager::Instance().updateActivitys(answer->activityList);
    co_return Claim::of(answer);
}

Ref<TournamentFinalRewardController> TournamentFinalRewardController::createAndPopup(
    const TournamentActivity& event) {
    return openActivityScreen<TournamentFinalRewardController>(
        event.getViewPath("TournamentFinalRewardPopup"), event);
}

void TournamentFinalRewardController::Open(const TournamentActivity& event) {
    TournamentFinalClaimPopup::Open(event);
    auto& view = object().getOrAdd<TournamentFinalRewardHelper>();
    view.clickEvent.listen(*this, [this] { collect(); });
    view.avatar->Init(KProfileManager::Instance().getSelfInfo());

    // The rank counts from 0. Rank 1 is on the podium, shows as 2 and takes
    // final_reward2_name_back; rank 3 shows as 4 and takes the common title and back.
    const int rank = event.standing().activityRank;
    const bool onPodium = rank < 3;
    view.rankLabel->setText(std::to_string(rank + 1));
    view.topSprite->setSprite(event.getSpriteByName(onPodium ? "title_top3" : "title_top10"));
    view.topSprite->setNativeSize();
    view.rankSprite->setSprite(event.getSpriteByName(
        onPodium ? fmt::format("final_reward{}_name_back", rank + 1) : "final_reward_name_back"));
    // A rank without a reward of its own falls back to the normal one, so the list is never
    // indexed outside the ranks that have an entry.
    for (const Shared<Item>& item : event.hasRankReward(rank) ? event.getTournamentRewardItems()[rank]
                                                              : event.getTournamentNormalReward())
        RewardItemBigController::createRewardItem(*view.rewardNode, item,
                                                  ResManager::Instance().RewardItemFinalPrefab());
}

Ref<TournamentCommonFinalNormalController> TournamentCommonFinalNormalController::createAndPopup(
    const TournamentActivity& event) {
    // Opened by its class alone, while the podium popup takes its view path from the tournament.
    return UIManager::Instance().Open<TournamentCommonFinalNormalController>(event);
}

void TournamentCommonFinalNormalController::Open(const TournamentActivity& event) {
    TournamentFinalClaimPopup::Open(event);
    for (const Shared<Item>& item : event.getTournamentNormalReward())
        RewardItemBigController::createRewardItem(*rewardNode, item);
}
