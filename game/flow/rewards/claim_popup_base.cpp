#include "game/flow/rewards/claim_popup_base.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/items.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/notice_controller.h"

void ClaimPopupBase::Open(Shared<Reward> waiting, Callback closeCallback) {
    logicCanCloseFlag = false;
    reward = std::move(waiting);
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    UIPopupBase::Open();
    if (reward) refreshUI();
    else Close();
}

void ClaimPopupBase::refreshUI() {
    const std::optional<float> labelHeight = manner().labelHeight;
    for (const auto& item : reward->items) {
        if (!item) continue;
        Object& label = RewardItemController::createRewardItem(*contentNode, item).rewardLabel->object();
        if (labelHeight) label.setPosition({label.position().x, *labelHeight, 0});
    }
    fitRewardRow(*contentNode);
}

void ClaimPopupBase::onClickCollect() {
    if (!reward || std::exchange(onceFlag, true)) return;
    run(PendingRewards::Instance(), Claim(this, reward->id, manner()));
}

// What the server has paid reaches the profile even when the popup is gone by then.
Flow<> ClaimPopupBase::Claim(Ref<ClaimPopupBase> popup, int64_t rewardId, Manner manner) {
    C2SClaimRewards claim;
    claim.rewardIds = {rewardId};
    const auto answer = co_await request<S2CClaimRewards>(claim);
    if (!answer.succeeded()) {
        if (answer) logError("get {} reward error,code is :{}", manner.reason, answer->errorCode);
        NoticeController::Show("", answer.errorText());
        if (popup && answer && !manner.staysWhenRefused) popup->Close();
        else if (popup) popup->onceFlag = false;
        co_return;
    }

    const auto& paidIds = answer->rewardIds;
    const auto index = static_cast<std::size_t>(std::ranges::find(paidIds, rewardId) - paidIds.begin());
    if (index < paidIds.size() && index < answer->itemsList.size()) {
        if (popup) {
            popup->onClaimed(*answer.reply);
            popup->FakeHide();
        }
        RewardOptions options{.needShowDynamicCard = manner.withCards};
        if (manner.withCards) options.cardPackRewards = answer->cardPackRewards;
        const Finish flight =
            EffectManager::Instance().showRewardAnim(answer->itemsList[index], manner.reason, options);
        if (!answer->activityList.empty()) ActivityManager::Instance().updateActivitys(answer->activityList);
        co_await flight;
    }
    if (popup) popup->Close();
}

void fitRewardRow(Object& row) {
    constexpr float mostInFullSize = 3;
    const auto count = static_cast<float>(row.children().size());
    if (count > mostInFullSize) row.setScale(row.scale() * mostInFullSize / count);
}
