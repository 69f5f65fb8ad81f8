/*
 * Takes a waiting reward from its display to its payment. Open() stores it and draws the items;
 * the claim then sends the reward's id, and claimedIn() turns the reply into a Claim, the same way
 * for an asked and a pushed one. Paid items end in present(), a refusal in onRefused(), which
 * closes the popup or lets the player leave.
 */
#include "game/flow/rewards/waiting_reward_popup.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/net/messages/items.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"

// A reply that doesn't list the reward pays nothing.
static Flow<Claim> claimedIn(Answer<S2CClaimRewards> answer, int64_t rewardId, bool withCards) {
    Claim claim = Claim::of(answer);
    if (!answer.succeeded()) {
        // Without an answer there is no errorCode to read, so only a refusal that came is logged.
        if (answer) logError("get reward error,code is :{}", answer->errorCode);
        co_return claim;
    }
    const auto& paidIds = answer->rewardIds;
    // The two lists run in parallel: with paidIds {7, 9} and rewardId 9 the index is 1, and
    // itemsList[1] is paid. An id that isn't found gives the size of the list, which the next test
    // turns away, as it does an itemsList that is too short.
    const auto index = static_cast<std::size_t>(std::ranges::find(paidIds, rewardId) - paidIds.begin());
    if (index < paidIds.size() && index < answer->itemsList.size()) claim.items = answer->itemsList[index];
    claim.showsDynamicCards = withCards;
    if (!withCards) claim.cardPackRewards.clear();
    if (!answer->activityList.empty()) ActivityManager::Instance().updateActivitys(answer->activityList);
    co_return claim;
}

void WaitingRewardPopup::Open(Shared<Reward> waiting, Callback closeCallback) {
    reward = std::move(waiting);
    // Listens before the first possible Close(), so the callback also hears of a popup that closes
    // at once.
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    // An override of manner() may read the reward, so it is asked only when there is one.
    ClaimPopup::Open(std::string(reward ? manner().reason : ""));
    if (!reward || !canShow()) return Close();

    if (btnLeave) btnLeave->onClick.listen(*this, [this] { Close(); });
    if (manner().hearsPushes)
        onPush<S2CClaimRewards>(*this, [this](const S2CClaimRewards& push) {
            accept(claimedIn({std::make_shared<S2CClaimRewards>(push)}, reward->id, manner().withCards));
        });
    refreshUI();
}

void WaitingRewardPopup::refreshUI() {
    const std::optional<float> labelHeight = manner().labelHeight;
    for (RewardItemController* cell : RewardGrid::showRow(*contentNode, reward->items)) {
        Object& label = cell->rewardLabel->object();
        if (labelHeight) label.setPosition({label.position().x, *labelHeight, 0});
    }
}

// Static and given copies, so that it doesn't touch the popup while it waits for the answer. The
// reason in Manner is only a view: its text must outlive the request, as a literal does.
Flow<Claim> WaitingRewardPopup::claimReward(int64_t rewardId, Manner manner) {
    C2SClaimRewards ask;
    ask.rewardIds = {rewardId};
    const RequestOptions options{.spinner = manner.showsSpinner ? Spinner::AtOnce : Spinner::None};
    const auto answer = co_await request<S2CClaimRewards>(ask, options);
    co_return co_await claimedIn(answer, rewardId, manner.withCards);
}

Flow<> WaitingRewardPopup::present(Items paid) {
    // A claim that pays nothing still hides the popup but skips the hook, which may record the
    // reward as received.
    if (!paid.empty()) onClaimed();
    co_return FakeHide();
}

void WaitingRewardPopup::onRefused() {
    if (manner().staysWhenRefused) allowLeaving();
    else Close();
}

void WaitingRewardPopup::allowLeaving() {
    logicCanCloseFlag = true;
    if (btnLeave) btnLeave->object().setActive(true);
}
