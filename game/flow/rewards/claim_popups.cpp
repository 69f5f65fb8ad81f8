/*
 * Sets up three claim popups by their manner and puts them, with the system reward's popup, into
 * the queues for login and after the guide. A step takes its reward out of PendingRewards, opens
 * the popup and waits until it has closed; without such a reward it passes. Claiming is left to
 * the base classes, except for a compensation with a url.
 */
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
    // A pushed reply can settle this one without a tap; if the button's request is answered as
    // well, the later of the two finds the reward paid.
    return {.reason = ItemChangeReason::BEGINNER_REWARD, .labelHeight = -65, .hearsPushes = true};
}

WaitingRewardPopup::Manner CompensateController::manner() const {
    return {.reason = ItemChangeReason::COMPENSATE_REWARD};
}

bool CompensateController::canShow() const {
    // Title and text come from the data, so nothing shows without it. With a url the popup opens
    // even if the inherited check refuses.
    return !reward->data.empty() && (WaitingRewardPopup::canShow() || !url().empty());
}

void CompensateController::refreshUI() {
    constexpr float leastHeight = 500, mostHeight = 700, aroundText = 400;
    WaitingRewardPopup::refreshUI();
    titleLabel->setText(as<Str>(member(reward->data, "title")));
    contentLabel->setText(as<Str>(member(reward->data, "content")));
    // A text 200 high gives 200 + 400 = 600; one of 50 gives 450, raised to 500, and one of 400
    // gives 800, cut to 700.
    const float height = std::clamp(contentLabel->preferredSize().y + aroundText, leastHeight, mostHeight);
    rootNode->setSize({rootNode->size().x, height});
    contentLabel->fit = true;  // a text that is longer still shrinks
    // Open has barred the way out until a claim fails, and with a url no claim is ever sent, so
    // leaving is allowed from the start.
    if (!url().empty()) allowLeaving();
}

void CompensateController::onClickCollect() {
    // The way to the url leaves onceFlag alone, so the button works as often as it is tapped.
    if (url().empty()) WaitingRewardPopup::onClickCollect();
    else Phone::openUrl(url());
}

// Their steps in the popup queues

template <class Popup>
static Flow<Then> showLatest(Reward::RewardReason reason) {
    // Older rewards of the same reason are dropped from the list with this, so the step shows one
    // popup at most.
    if (const Shared<Reward> reward = PendingRewards::Instance().takeLatest(reason))
        co_await closed(UIManager::Instance().Open<Popup>(reward));
    co_return Then::GoOn;
}

Flow<Then> checkUpdateReward(CheckRun&) {
    return showLatest<SystemRewardController>(Reward::RewardReason::Update);
}
Flow<Then> checkCompensateReward(CheckRun&) {
    return showLatest<CompensateController>(Reward::RewardReason::Compensate);
}
Flow<Then> checkBeginnerReward(CheckRun&) {
    return showLatest<BeginnerRewardController>(Reward::RewardReason::BeginnerReward);
}
Flow<Then> checkWelcomeBackReward(CheckRun&) {
    return showLatest<WelcomeBackController>(Reward::RewardReason::WelcomeBackBonus);
}

Flow<Then> checkSystemReward(CheckRun&) {
    // Here every reward gets its popup, oldest first. The list is asked again after each closing,
    // so one that was filed meanwhile is shown too.
    while (const Shared<Reward> reward = PendingRewards::Instance().takeOldest(Reward::RewardReason::System))
        co_await closed(UIManager::Instance().Open<SystemRewardController>(reward));
    co_return Then::GoOn;
}

Flow<Then> checkBeginnerRewardAfterGuide(CheckRun& run) {
    // The step only reads the list, so the list has to be filed first. If fetching was given up,
    // it works with what is there and may simply pass.
    co_await PendingRewards::Instance().getRewardsAfterGuide();
    co_return co_await checkBeginnerReward(run);
}

// The entries register themselves by being constructed; nothing reads the array. The beginner's
// reward has a place in two queues, and the one that comes first takes it off the list.
static const PopupCheck rewardChecks[] = {
    {LoginCheck::UpdateReward, checkUpdateReward},
    {LoginCheck::CompensateReward, checkCompensateReward},
    {LoginCheck::BeginnerReward, checkBeginnerReward},
    {LoginCheck::WelcomeBackReward, checkWelcomeBackReward},
    {LoginCheck::SystemReward, checkSystemReward},
    {AfterGuideCheck::BeginnerReward, checkBeginnerRewardAfterGuide},
};
