/*
 * Carries a reward from the player's tap to the counters. collect() starts pursue(), which asks
 * again after each time-out and hands the answer to settle(), while accept() goes to settle()
 * directly. Both run on the profile manager and not on the popup, so they go on when it is
 * destroyed, and they test their Ref before they touch it. The shared isPaid flag lets just one of
 * several answers pay out.
 */
#include "game/rewards/popups/claim_popup.h"

#include <optional>
#include <utility>

#include "game/activities/activity_claim.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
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

void ClaimPopup::holdPaid(Claim paid) {
    held_ = std::move(paid);
    booked_ = std::make_unique<OnTheWay>(held_.items);
}

void ClaimPopup::collect() {
    if (onceFlag || IsClosing()) return;
    onceFlag = true;
    // After a time-out the pursuit is still running and waits on again_, so a tap wakes it instead
    // of starting a second one.
    if (pursuit_.isRunning()) Later<bool>(again_).set(true);
    else pursuit_ = run(KProfileManager::Instance(), pursue(claim(), this, _reason, isPaid_));
}

void ClaimPopup::accept(Flow<Claim> answer) {
    // From here on a tap must not start a claim beside this answer.
    onceFlag = true;
    run(KProfileManager::Instance(), settle(std::move(answer), this, _reason, isPaid_));
}

static Flow<Claim> ready(Claim claim) { co_return claim; }

ClaimPopup::Ask ClaimPopup::claim() {
    // Empties held_, so that DestroySelf() doesn't find the same items and fly them a second time.
    return [held = std::exchange(held_, {})] { return ready(held); };
}

// Asks until there is an answer. While the popup is open, its player says when; who has left hears no more of it.
Flow<> ClaimPopup::pursue(Ask ask, Ref<ClaimPopup> popup, std::string reason, Shared<bool> isPaid) {
    EarlyTotals totals;
    Claim answer = co_await ask();
    const bool isLate = answer.outcome == Claim::Outcome::Unanswered;
    while (answer.outcome == Claim::Outcome::Unanswered && !*isPaid) {
        if (popup && !popup->IsClosing()) co_await closed(NoticeController::Show("", answer.errorText));
        else co_await seconds(5);
        if (popup && !popup->IsClosing() && !*isPaid) {
            // Each round gets a fresh signal, and the local copy can still be awaited when the
            // popup goes in the meantime.
            const Later<bool> again = popup->again_ = {};
            popup->onceFlag = false;
            popup->onUnanswered();
            co_await again;
        }
        if (!*isPaid) answer = co_await ask();
    }
    if (isLate && !*isPaid) totals.takeOut(answer.items);
    co_await settle(ready(answer), popup, reason, isPaid);
}

Flow<> ClaimPopup::settle(Flow<Claim> asking, Ref<ClaimPopup> popup, std::string reason,
                          Shared<bool> isPaid) {
    const Claim answer = co_await asking;
    if (*isPaid) co_return;

    if (answer.outcome != Claim::Outcome::Paid) {
        co_await closed(NoticeController::Show("", answer.errorText));
        // Comes before the test of the popup, because it has to run even if that has gone.
        if (answer.onNoticeRead) answer.onNoticeRead();
        if (!popup || *isPaid) co_return;
        popup->onceFlag = false;
        popup->isError = true;
        co_return popup->onRefused();
    }

    *isPaid = true;
    // The new booking is made before the popup drops its own, so there is no moment at which the
    // items are not booked.
    auto booked = std::make_unique<OnTheWay>(answer.items);  // until the flight takes over
    if (popup) popup->booked_.reset();
    if (popup) popup->logicCanCloseFlag = false;
    // Declared outside the branch, so that the turn is held until the items have landed.
    std::optional<Turn> turn;
    if (popup && !popup->IsClosing()) co_await popup->present(answer.items);
    else
        turn = co_await nextTurn(
            KProfileManager::Instance());  // whoever has left it expects nothing to open now
    const Finish landed = popup ? popup->fly(answer) : flyToCounters(answer, reason);
    // Only now, when the flight has been started.
    booked.reset();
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
    if (!ReleasedAtRestart::isReleasing()) {
        // Still filled only if the player never collected.
        if (!held_.items.empty()) flyToCounters(std::exchange(held_, {}), _reason);
        // Wakes a pursuit that waits for a tap; without the popup it asks again, pausing five
        // seconds after each time-out.
        Later<bool>(again_).set(false);
        // This claim gets a payment flag of its own, independent of what isPaid_ says.
        if (expected_)
            run(KProfileManager::Instance(),
                pursue(std::exchange(expected_, {}), nullptr, _reason, std::make_shared<bool>()));
    }
    booked_.reset();
    UIPopupBase::DestroySelf();
}
