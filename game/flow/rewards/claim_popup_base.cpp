/*
 * Shows a reward, claims it from the server and lets its items fly. Open fills the popup and makes
 * the Claim, onClickCollect sends it through Ask, and Settle deals with the reply, whether asked
 * for or pushed. Ask and Settle run on PendingRewards and share the Claim, so they go on when the
 * popup is gone; its isPaid keeps a reward from being credited twice.
 */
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
    // Listens before the check below, so the callback also hears of a popup that closes again at
    // once.
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    UIPopupBase::Open();
    if (!reward || !canShow()) return Close();

    if (btnLeave) btnLeave->onClick.listen(*this, [this] { Close(); });
    claim_ = std::make_shared<Claim>(this, reward->id, manner());
    if (claim_->manner.hearsPushes)
        onPush<S2CClaimRewards>(*this, [this](const auto& reply) {
            // From here on a tap sends no request, unless allowLeaving clears the flag.
            onceFlag = true;
            run(PendingRewards::Instance(), Settle(claim_, reply));
        });
    refreshUI();
}

// Needs contentNode, so a popup whose template lacks it must override this.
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
    // There is no claim until Open has found something to show. The flag is set in the same step
    // as it is read, so a second tap does nothing while the first is under way.
    if (!claim_ || std::exchange(onceFlag, true)) return;
    run(PendingRewards::Instance(), Ask(claim_));
}

void ClaimPopupBase::allowLeaving() {
    onceFlag = false;
    logicCanCloseFlag = true;
    if (btnLeave) btnLeave->object().setActive(true);
}

Flow<> ClaimPopupBase::Ask(Shared<Claim> claim) {
    C2SClaimRewards ask;
    ask.rewardIds = {claim->rewardId};
    const auto answer = co_await request<S2CClaimRewards>(ask);
    // A refusal is a reply too and goes to Settle; only a request without any reply goes on below.
    if (answer) co_return co_await Settle(claim, *answer.reply);
    // A push may have paid the reward during the wait, and then the failed request is no news for
    // the player.
    if (claim->isPaid) co_return;
    NoticeController::Show("", answer.errorText());
    if (claim->popup) claim->popup->allowLeaving();
}

// What the server has paid reaches the profile once, even when the popup is gone by then.
Flow<> ClaimPopupBase::Settle(Shared<Claim> claim, S2CClaimRewards reply) {
    // These names refer into the shared claim: setting isPaid shows in every routine that holds
    // it, and popup is read afresh after a wait.
    auto& [popup, rewardId, manner, isPaid] = *claim;
    if (isPaid) co_return;
    if (!reply.Succeed()) {
        logError("get {} reward error,code is :{}", manner.reason, reply.errorCode);
        NoticeController::Show("", reply.showErrorMsg());
        if (popup) manner.staysWhenRefused ? popup->allowLeaving() : popup->Close();
        co_return;
    }

    const auto& paidIds = reply.rewardIds;
    // The ids and the item lists run in parallel: for ids {7, 9} and reward 9 the index is 1, and
    // itemsList[1] is credited. An id that isn't listed gives the size, which fails the test
    // below.
    const auto index = static_cast<std::size_t>(std::ranges::find(paidIds, rewardId) - paidIds.begin());
    if (index < paidIds.size() && index < reply.itemsList.size()) {
        // Set before the first wait, so a second reply that comes during the flight ends at the
        // top.
        isPaid = true;
        if (popup) {
            popup->logicCanCloseFlag = false;
            popup->onClaimed(reply);
            // Close follows only after the flight, so a queue that awaits the closing doesn't go
            // on while the items still fly.
            popup->FakeHide();
        }
        RewardOptions options{.needShowDynamicCard = manner.withCards};
        if (manner.withCards) options.cardPackRewards = reply.cardPackRewards;
        const Finish flight =
            EffectManager::Instance().showRewardAnim(reply.itemsList[index], manner.reason, options);
        if (!reply.activityList.empty()) ActivityManager::Instance().updateActivitys(reply.activityList);
        co_await flight;
    }
    if (popup) popup->Close();
}

void fitRewardRow(Object& row) {
    constexpr float mostInFullSize = 3;
    const auto count = static_cast<float>(row.children().size());
    // Six cells at scale 1 get 1 * 3 / 6 = 0.5. It multiplies the present scale, so a second call
    // on the same row would shrink it again.
    if (count > mostInFullSize) row.setScale(row.scale() * mostInFullSize / count);
}
