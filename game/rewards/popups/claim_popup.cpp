#include "game/rewards/popups/claim_popup.h"

#include <utility>

#include "game/activities/activity_claim.h"
#include "game/core/release_order.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/notice_controller.h"

static Finish flyToCounters(const Claim& paid, std::string_view reason) {
    return EffectManager::Instance().showRewardAnim(
        paid.items, reason,
        {.cardPackRewards = paid.cardPackRewards, .needShowDynamicCard = paid.showsDynamicCards});
}

void ClaimPopup::Open(std::string reason) {
    logicCanCloseFlag = false;
    _reason = std::move(reason);
    UIPopupBase::Open();
}

void ClaimPopup::holdPaid(Claim paid) { held_ = std::move(paid); }

void ClaimPopup::collect() {
    if (!onceFlag && !IsClosing()) accept(claim());
}

void ClaimPopup::accept(Flow<Claim> answer) {
    onceFlag = true;
    run(EffectManager::Instance(), settle(std::move(answer), this, _reason, isPaid_));
}

Flow<Claim> ClaimPopup::claim() {
    return [](Claim held) -> Flow<Claim> { co_return held; }(std::exchange(held_, {}));
}

Flow<> ClaimPopup::settle(Flow<Claim> asking, Ref<ClaimPopup> popup, std::string reason,
                          Shared<bool> isPaid) {
    const Claim answer = co_await asking;
    if (*isPaid) co_return;

    if (answer.outcome != Claim::Outcome::Paid) {
        co_await closed(NoticeController::Show("", answer.errorText));
        if (answer.onNoticeRead) answer.onNoticeRead();
        if (!popup || *isPaid) co_return;
        popup->onceFlag = false;
        popup->isError = answer.outcome == Claim::Outcome::Refused;
        co_return popup->isError ? popup->onRefused() : popup->onUnanswered();
    }

    *isPaid = true;
    if (popup) popup->logicCanCloseFlag = false;
    if (popup && !popup->IsClosing()) co_await popup->present(answer.items);
    const Finish landed = popup ? popup->fly(answer) : flyToCounters(answer, reason);
    co_await landed;
    if (popup) popup->rewardAnimOver(answer.items);
}

Flow<> ClaimPopup::present(Items) { co_return FakeHide(); }

Finish ClaimPopup::fly(const Claim& paid) { return flyToCounters(paid, _reason); }

void ClaimPopup::closeAfterVoyage(const Items& paid) {
    if (ActivityManager::Instance().hasVoyageTreasure(paid)) run(*this, makeVoyage());
    else Close();
}

Flow<> ClaimPopup::makeVoyage() {
    FakeHide(true);
    co_await ActivityClaim::playVoyage();
    Close();
}

void ClaimPopup::DestroySelf() {
    if (!held_.items.empty() && !ReleasedAtRestart::isReleasing())
        flyToCounters(std::exchange(held_, {}), _reason);
    UIPopupBase::DestroySelf();
}
