/*
 * Claims an event's reward when the player collects and sends what was paid to the counters. The
 * flow runs on the effect manager with its own copy of the reason, so it finishes without the
 * popup. A refusal leads to onRefused(), a time-out makes collecting possible again.
 */
#include "game/rewards/popups/event_claim_popup.h"

#include "game/hud/effects/effect_manager.h"
#include "game/ui/notice_controller.h"

void EventClaimPopup::Open(const Items& items, std::function<void()> callback, std::string reason) {
    RewardGridPopup::Open(items, std::move(callback));
    _reason = std::move(reason);
}

void EventClaimPopup::collect() { run(EffectManager::Instance(), settle(claim(), this, _reason)); }

Flow<> EventClaimPopup::settle(Flow<Claim> asking, Ref<EventClaimPopup> popup, std::string reason) {
    const Claim answer = co_await asking;
    if (answer.outcome != Claim::Outcome::Paid) {
        if (popup) popup->tellFailure(answer);
        co_return;
    }

    if (popup && !popup->IsClosing()) popup->FakeHide();
    RewardOptions options;
    options.cardPackRewards = answer.cardPackRewards;
    const Finish landed = EffectManager::Instance().showRewardAnim(answer.items, reason, options);
    co_await landed;
    if (popup) popup->rewardAnimOver(answer.items);
}

// However the notice is closed: the back key counts as its OK.
void EventClaimPopup::tellFailure(const Claim& failed) {
    // Copies the outcome, because the claim itself is gone by the time the notice closes.
    const auto goOn = [this, refused = failed.outcome == Claim::Outcome::Refused] {
        if (refused) onRefused();
        else allowCollect();
    };
    // If no notice opens, nothing would ever call goOn later, so it runs at once.
    if (const auto notice = NoticeController::Show("", failed.errorText))
        notice->onClosed.listen(*this, goOn);
    else goOn();
}
