/*
 * Opens the quest's two claim popups and sends their requests. Each claim is a static flow that
 * works on copied values and hands the server's activity records over before it returns the
 * outcome to the base popup. The stage's claim also logs the reward and adds the dynamic cards
 * among its items.
 */
#include "game/activities/questslot/popups/quest_claim_popups.h"

#include "game/activities/activity_claim.h"
#include "game/analytics/log_manager.h"
#include "game/flow/check_manager.h"
#include "game/net/messages/quest.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ZezizoSectionRewardController);
REGISTER_COMPONENT(ZezizoStartUpController);

namespace {

constexpr RequestOptions questClaimOptions{.spinner = Spinner::WhenSlow, .timeout = 20};

// What `setCustomEffectNode` sets up has to be taken back by `removeCustomEffectNode`, which both
// popups call in `destroyed`.
void catchRewards(UIBase& popup) {
    popup.createCustomCoinSpinGemNode(false);
    popup.createPetItemNode();
    popup.setCustomEffectNode();
}

}  // namespace

Ref<ZezizoSectionRewardController> ZezizoSectionRewardController::createAndPopup(
    const ZezizoQuestActivity& activity, Vec3 fromPos) {
    return UIManager::Instance().Open<ZezizoSectionRewardController>(activity, fromPos);
}

void ZezizoSectionRewardController::Open(const ZezizoQuestActivity& activity, Vec3 fromPos) {
    // Copied at opening, so the request names the stage this popup was opened for, even if the
    // quest's index has moved on by the time of the tap.
    stage = {activity.getActivityId(), activity.getQuestIndex(), activity.getQuestsName(),
             activity.getInstanceId()};
    popupSoundFlag = false;
    // The base popup gets the box's id less one, so an id of 1 is passed as 0.
    GiftBoxClaimPopup::Open(activity.getActivityName(), activity.getGiftBoxId(stage.questIndex) - 1,
                            {.roundFlight = true, .tiers = true, .showsFive = true, .showsCards = true},
                            fromPos);
    catchRewards(*this);
}

Flow<Claim> ZezizoSectionRewardController::claimStage(Stage stage) {
    C2SClaimQuestReward ask;
    ask.questIndex = stage.questIndex;
    const auto answer = co_await request<S2CClaimQuestReward>(ask, questClaimOptions);
    // No answer and an answer that refuses are told apart: the second goes through
    // `ActivityClaim::refused`. Records, log and cards are reached only after a success.
    if (!answer) co_return Claim::of(answer);
    if (!answer.succeeded()) co_return ActivityClaim::refused(answer);
    ActivityClaim::takeRecords(stage.activityId, answer->activityData, answer->activityList);
    LogManager::Instance().logQuestReward(stage.questIndex, stage.questsName, stage.instanceId);
    addDynamicCards(answer->items, fmt::format("DynamicCard_Zezizo_{}", stage.activityId));
    co_return Claim::of(answer);
}

void ZezizoSectionRewardController::rewardAnimOver(const Items&) {
    // Told only now, when the flight of the rewards is over.
    CheckManager::Instance().battlePassShowValueChanged();
    Close();
}

void ZezizoSectionRewardController::destroyed() {
    removeCustomEffectNode();
    UIPopupBase::destroyed();
}

void ZezizoStartUpController::createAndPopup(const ZezizoQuestActivity& activity) {
    if (!activity.getStarUpItems().empty()) UIManager::Instance().Open<ZezizoStartUpController>(activity);
}

void ZezizoStartUpController::Open(const ZezizoQuestActivity& activity) {
    ClaimPopup::Open(activity.getActivityName());
    activityId = activity.getActivityId();
    catchRewards(*this);
    for (const auto& item : activity.getStarUpItems())
        RewardItemBigController::createRewardItem(*rewardNode, item);
}

Flow<Claim> ZezizoStartUpController::claimCoins(int activityId) {
    const auto answer = co_await request<S2CClaimQuestFreeItems>(C2SClaimQuestFreeItems(), questClaimOptions);
    // Only a success brings records to take over; `Claim::of` turns either result into the
    // outcome.
    if (answer.succeeded())
        ActivityClaim::takeRecords(activityId, answer->activityData, answer->activityList);
    co_return Claim::of(answer);
}

void ZezizoStartUpController::destroyed() {
    removeCustomEffectNode();
    UIPopupBase::destroyed();
}
