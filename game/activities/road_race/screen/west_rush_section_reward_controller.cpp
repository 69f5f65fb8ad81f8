/*
 * Shows the gift box of the next unclaimed milestone, asks the server for its contents and sends
 * the rewards flying to the counters of the race screen. Open notes the activity id and the
 * milestone's index, claimBox turns them into the request, and fly shows what was paid. The index
 * stays the one read at opening, even when the claim itself raises the race's count.
 */
#include "game/activities/road_race/screen/west_rush_section_reward_controller.h"

#include "game/activities/activity_claim.h"
#include "game/activities/activity_screens.h"
#include "game/activities/road_race/screen/west_rush_ui_controller.h"
#include "game/analytics/log_manager.h"
#include "game/data/records/collect_item.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/race.h"
#include "game/net/request.h"

REGISTER_COMPONENT(WestRushSectionRewardController);

Ref<WestRushSectionRewardController> WestRushSectionRewardController::createAndPopup(
    const WestRushActivity& race, WestRushUIController& screen) {
    return openActivityScreen<WestRushSectionRewardController>(race.getSectionRewardPath(), race, screen);
}

void WestRushSectionRewardController::Open(const WestRushActivity& race, WestRushUIController& screen) {
    _activityId = race.getActivityId();
    uiController = screen;

    const auto milestones = race.getCollectItems();
    const int index = boxIndex = race.getClaimedCount();
    const bool isLast = index + 1 == std::ssize(milestones);
    // The last milestone gets box 2 whatever it pays, an earlier one box 1 if it pays spins, and
    // else box 0: of four milestones, index 3 gives 2. The index must be below the number of
    // milestones, which isBoxDue() tests.
    const int box = isLast ? 2 : WestRushActivity::paysSpins(*milestones[index]) ? 1 : 0;
    GiftBoxClaimPopup::Open(race.getActivityName(), box, {}, screen.getGiftBoxPos(index));
}

Flow<Claim> WestRushSectionRewardController::claimBox(int activityId, int seq, std::string name) {
    C2SClaimTrailActivityReward ask;
    ask.activityId = activityId;
    ask.seq = seq;
    const auto answer = co_await request<S2CClaimTrailActivityReward>(ask, {.spinner = Spinner::WhenSlow});

    LogManager& log = LogManager::Instance();
    // A reply that carries an error is logged with its code. Without a reply there is no code to
    // log, and the result goes to Claim::of as it is.
    if (answer.succeeded()) {
        ActivityClaim::takeRecords(activityId, answer->activityData, nullptr);
        if (const auto& record = answer->activityData)
            log.logWestRushReward(activityId, record->trailCount, "giftbox", answer->items,
                                  record->collectRewardIndex, record->rewardListIndex);
    } else if (answer) {
        log.logError("ActivityError_" + name, "claim " + std::to_string(answer->errorCode));
    }
    co_return Claim::of(answer);
}

Finish WestRushSectionRewardController::fly(const Claim& paid) {
    // The screen may have gone while the claim was under way, and then default options stand in
    // for its counters.
    RewardOptions options = uiController ? uiController->rewardTargets() : RewardOptions();
    options.cardPackRewards = paid.cardPackRewards;
    return EffectManager::Instance().showRewardAnim(paid.items, _reason, options);
}
