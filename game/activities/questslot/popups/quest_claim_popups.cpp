#include "game/activities/questslot/popups/quest_claim_popups.h"

#include "game/activities/activity_claim.h"
#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/quest.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ZezizoSectionRewardController);
REGISTER_COMPONENT(ZezizoStartUpController);

namespace {

constexpr RequestOptions questClaimOptions{.spinner = Spinner::WhenSlow, .timeout = 20};

void catchRewards(UIBase& popup) {
    popup.createCustomCoinSpinGemNode(false);
    popup.createPetItemNode();
    popup.setCustomEffectNode();
}

// They show in the box itself, so the reward sequence passes them over.
void addDynamicCards(const Items& items, int activityId) {
    for (const auto& item : items)
        if (item && item->itemType == ItemType::DynamicCard && !item->items.empty() && item->items[0])
            KProfileManager::Instance().AddCard(item->items[0]->itemId,
                                                static_cast<int32_t>(item->items[0]->itemCount),
                                                fmt::format("DynamicCard_Zezizo_{}", activityId));
}

}  // namespace

Ref<ZezizoSectionRewardController> ZezizoSectionRewardController::createAndPopup(
    const ZezizoQuestActivity& activity, Vec3 fromPos) {
    return UIManager::Instance().Open<ZezizoSectionRewardController>(activity, fromPos);
}

void ZezizoSectionRewardController::Open(const ZezizoQuestActivity& activity, Vec3 fromPos) {
    logicCanCloseFlag = popupAnimFlag = popupSoundFlag = false;
    UIPopupBase::Open();
    activityId = activity.getActivityId();
    activityName = activity.getActivityName();
    questIndex = activity.getQuestIndex();
    questsName = activity.getQuestsName();
    instanceId = activity.getInstanceId();
    catchRewards(*this);
    giftBox->begin(activity.getGiftBoxId(questIndex) - 1,
                   {.roundFlight = true, .tiers = true, .showsCards = true});
    run(*this, play(fromPos));
}

Flow<> ZezizoSectionRewardController::play(Vec3 fromPos) {
    co_await giftBox->flyIn(fromPos);
    const auto reply = co_await claim();
    if (!reply) co_return Close();

    addDynamicCards(reply->items, activityId);
    co_await giftBox->open(reply->items);
    co_await giftBox->tap();
    co_await giftBox->close();
    SetTransparent();  // the coins' counter lies below it
    co_await EffectManager::Instance().showRewardAnim(reply->items, activityName,
                                                      {.cardPackRewards = reply->cardPackRewards});
    CheckManager::Instance().battlePassShowValueChanged();
    Close();
}

Flow<Shared<S2CClaimQuestReward>> ZezizoSectionRewardController::claim() {
    C2SClaimQuestReward ask;
    ask.questIndex = questIndex;
    Answer<S2CClaimQuestReward> answer;
    while (!answer) {
        co_await giftBox->tap();
        answer = co_await request<S2CClaimQuestReward>(ask, questClaimOptions);
        if (!answer.succeeded()) co_await ActivityClaim::tell(answer.errorText());
    }
    ActivityClaim::takeRecords(activityId, answer->activityData, answer->activityList);
    if (!answer.succeeded()) {
        ActivityClaim::correctTotals(answer->coins, answer->spins);
        co_return nullptr;
    }
    LogManager::Instance().logQuestReward(questIndex, questsName, instanceId);
    co_return answer.reply;
}

void ZezizoSectionRewardController::destroyed() {
    removeCustomEffectNode();
    UIPopupBase::destroyed();
}

void ZezizoStartUpController::createAndPopup(const ZezizoQuestActivity& activity) {
    if (!activity.getStarUpItems().empty()) UIManager::Instance().Open<ZezizoStartUpController>(activity);
}

void ZezizoStartUpController::Open(const ZezizoQuestActivity& activity) {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    activityId = activity.getActivityId();
    activityName = activity.getActivityName();
    catchRewards(*this);
    for (const auto& item : activity.getStarUpItems())
        RewardItemBigController::createRewardItem(*rewardNode, item);
}

void ZezizoStartUpController::onCollect() {
    if (!claiming.isRunning() && !IsClosing()) claiming = run(*this, claim());
}

Flow<> ZezizoStartUpController::claim() {
    const auto answer = co_await request<S2CClaimQuestFreeItems>(C2SClaimQuestFreeItems(), questClaimOptions);
    if (answer.succeeded()) {
        ActivityClaim::takeRecords(activityId, answer->activityData, answer->activityList);
        FakeHide();
        co_await EffectManager::Instance().showRewardAnim(answer->items, activityName);
    } else {
        co_await ActivityClaim::tell(answer.errorText());
    }
    if (answer) Close();
}

void ZezizoStartUpController::destroyed() {
    removeCustomEffectNode();
    UIPopupBase::destroyed();
}
