/*
 * Shows a reward of the game itself, with a text chosen by where the reward comes from.
 * WaitingRewardPopup does the claiming and calls back here: manner() for the reason and the cards,
 * refreshUI() for the text, onClaimed() once items are paid. They all read the reward that the
 * base has stored, so none of them works before Open().
 */
#include "game/flow/rewards/system_reward_controller.h"

#include "game/data/profile_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(SystemRewardController);

void SystemRewardController::createAndPopup(Shared<Reward> reward, Callback callback) {
    // A popup that didn't open can't report its closing, so the callback runs here and its caller
    // isn't left waiting.
    if (!UIManager::Instance().Open<SystemRewardController>(std::move(reward), callback) && callback)
        callback();
}

WaitingRewardPopup::Manner SystemRewardController::manner() const {
    using enum Reward::RewardReason;
    const std::string_view reason = reward->reason == LikeUsReward ? "likeus_reward"
                                    : reward->reason == Fanpage    ? "fan_page_reward"
                                                                   : "system_reward";
    return {.reason = reason, .withCards = true};
}

static EnumTextKey systemRewardText(const Reward& reward) {
    // Tested before the reason: a System reward with an activityId gets the event's text, not
    // common_deeplink_desc.
    if (reward.data.contains("activityId")) return EnumTextKey::event_collect_rewards;  // won in an event
    switch (reward.reason) {
        using enum Reward::RewardReason;
        case LikeUsReward: return EnumTextKey::system_reward_content;
        case Fanpage:
        case System: return EnumTextKey::common_deeplink_desc;
        case Update:
        case Migration: return EnumTextKey::update_reward_desc;
        default: return EnumTextKey::event_collect_rewards;
    }
}

void SystemRewardController::refreshUI() {
    WaitingRewardPopup::refreshUI();
    contentLabel->setText(LocaleManager::L(systemRewardText(*reward)));
}

void SystemRewardController::onClaimed() {
    // Reached only when the claim paid items, so a refused like reward leaves likeUs as it was.
    if (reward->reason == Reward::RewardReason::LikeUsReward)
        KProfileManager::Instance().Profile()->likeUs = 1;
}
