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
    logicCanCloseFlag = popupAnimFlag = false;
    UIPopupBase::Open();
    uiController = screen;

    const auto milestones = race.getCollectItems();
    const int index = boxIndex = race.getClaimedCount();
    giftBox->begin(index + 1 == std::ssize(milestones)               ? 2
                   : WestRushActivity::paysSpins(*milestones[index]) ? 1
                                                                     : 0);
    run(*this, play(screen.getGiftBoxPos(index), race.getActivityId(), race.getActivityName()));
}

Flow<> WestRushSectionRewardController::play(Vec3 from, int activityId, std::string name) {
    co_await giftBox->flyIn(from);
    const auto reply = co_await claim(activityId, name);
    if (!reply) co_return Close();

    co_await giftBox->open(reply->items);
    co_await giftBox->tap();
    co_await giftBox->close();
    SetTransparent();  // the counters lie below it
    RewardOptions options = uiController ? uiController->rewardTargets() : RewardOptions();
    options.cardPackRewards = reply->cardPackRewards;
    co_await EffectManager::Instance().showRewardAnim(reply->items, name, options);
    Close();
}

Flow<Shared<S2CClaimTrailActivityReward>> WestRushSectionRewardController::claim(int activityId,
                                                                                 std::string name) {
    C2SClaimTrailActivityReward ask;
    ask.activityId = activityId;
    ask.seq = boxIndex;
    Answer<S2CClaimTrailActivityReward> answer;
    while (!answer) {
        co_await giftBox->tap();
        answer = co_await request<S2CClaimTrailActivityReward>(ask, {.spinner = Spinner::WhenSlow});
        if (!answer.succeeded()) co_await ActivityClaim::tell(answer.errorText());
    }

    LogManager& log = LogManager::Instance();
    if (!answer.succeeded()) {
        log.logError("ActivityError_" + name, "claim " + std::to_string(answer->errorCode));
        co_return nullptr;
    }
    ActivityClaim::takeRecords(activityId, answer->activityData, nullptr);
    if (const auto& record = answer->activityData)
        log.logWestRushReward(activityId, record->trailCount, "giftbox", answer->items,
                              record->collectRewardIndex, record->rewardListIndex);
    co_return answer.reply;
}
