#include "game/flow/rewards/claim_popups.h"

#include <algorithm>

#include "game/analytics/item_change_reason.h"
#include "game/flow/popup_order.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(WelcomeBackController);
REGISTER_COMPONENT(BeginnerRewardController);
REGISTER_COMPONENT(CompensateController);

WaitingRewardPopup::Manner WelcomeBackController::manner() const {
    return {.reason = ItemChangeReason::WELCOME_BACK, .labelHeight = -65, .staysWhenRefused = true};
}

WaitingRewardPopup::Manner BeginnerRewardController::manner() const {
    return {.reason = ItemChangeReason::BEGINNER_REWARD, .labelHeight = -65, .hearsPushes = true};
}

WaitingRewardPopup::Manner CompensateController::manner() const {
    return {.reason = ItemChangeReason::COMPENSATE_REWARD};
}

bool CompensateController::canShow() const {
    return !reward->data.empty() && (WaitingRewardPopup::canShow() || !url().empty());
}

void CompensateController::refreshUI() {
    constexpr float leastHeight = 500, mostHeight = 700, aroundText = 400;
    WaitingRewardPopup::refreshUI();
    titleLabel->setText(as<Str>(member(reward->data, "title")));
    contentLabel->setText(as<Str>(member(reward->data, "content")));
    const float height = std::clamp(contentLabel->preferredSize().y + aroundText, leastHeight, mostHeight);
    rootNode->setSize({rootNode->size().x, height});
    contentLabel->fit = true;  // a text that is longer still shrinks
    if (!url().empty()) allowLeaving();
}

void CompensateController::onClickCollect() {
    if (url().empty()) WaitingRewardPopup::onClickCollect();
    else Phone::openUrl(url());
}

// Their steps in the popup queues

template <class Popup, Reward::RewardReason reason>
static Flow<Then> showLatestReward(CheckRun&) {
    if (const Shared<Reward> reward = PendingRewards::Instance().takeLatest(reason))
        co_await closed(UIManager::Instance().Open<Popup>(reward));
    co_return Then::GoOn;
}

static Flow<Then> checkSystemReward(CheckRun&) {
    while (const Shared<Reward> reward = PendingRewards::Instance().takeOldest(Reward::RewardReason::System))
        co_await closed(UIManager::Instance().Open<SystemRewardController>(reward));
    co_return Then::GoOn;
}

static constexpr CheckStep checkBeginnerReward =
    showLatestReward<BeginnerRewardController, Reward::RewardReason::BeginnerReward>;

static Flow<Then> checkBeginnerRewardAfterGuide(CheckRun& run) {
    co_await PendingRewards::Instance().getRewardsAfterGuide();
    co_return co_await checkBeginnerReward(run);
}

static const PopupCheck rewardChecks[] = {
    {LoginCheck::UpdateReward, showLatestReward<SystemRewardController, Reward::RewardReason::Update>},
    {LoginCheck::CompensateReward, showLatestReward<CompensateController, Reward::RewardReason::Compensate>},
    {LoginCheck::BeginnerReward, checkBeginnerReward},
    {LoginCheck::WelcomeBackReward,
     showLatestReward<WelcomeBackController, Reward::RewardReason::WelcomeBackBonus>},
    {LoginCheck::SystemReward, checkSystemReward},
    {AfterGuideCheck::BeginnerReward, checkBeginnerRewardAfterGuide},
};
