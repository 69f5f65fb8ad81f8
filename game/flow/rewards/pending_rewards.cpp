/*
 * Fetches the rewards that wait on the server and hands them to the popup steps. The login's
 * request, the one made ahead for the guide and the one after the guide all end in file, which
 * replaces the whole list. Taking a reward removes it, so it comes up once for each time it is
 * filed.
 */
#include "game/flow/rewards/pending_rewards.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/core/release_order.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/items.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

static const ReleasedAtRestart pendingRewardsAtRestart{ReleaseStep::Checks, PendingRewards::Release};

Flow<Then> receiveRewards(CheckRun&) {
    // The reward steps behind this one only take from the list, so the queue waits here until it
    // is filed or the request has failed.
    co_await PendingRewards::Instance().checkReceiveReward();
    co_return Then::GoOn;
}
static const PopupCheck rewardsAtLogin{LoginCheck::ReceiveReward, receiveRewards};

// The answer must hold a reply, which the callers test first; a refusal is logged here.
static Rewards listedIn(const Answer<S2CGetRewards>& answer) {
    if (!answer.succeeded()) logError("[PendingRewards] {}", answer.errorText());
    return answer->rewards;
}

Flow<> PendingRewards::checkReceiveReward() {
    const RequestOptions soon{.spinner = Spinner::WhenSlow, .timeout = 5};
    const C2SGetRewards getRewards;
    const auto answer = co_await request<S2CGetRewards>(getRewards, soon);
    // Without an answer the list stays as it was, and the login goes on.
    if (answer) file(listedIn(answer), false);
}

void PendingRewards::cacheBindFBReward() {
    duringGuide_.stop();
    duringGuide_ =
        request<S2CGetRewards>(*this, C2SGetRewards(), [this](const Answer<S2CGetRewards>& answer) {
            if (answer) file(listedIn(answer), true);
        });
}

Flow<> PendingRewards::getRewardsAfterGuide() {
    constexpr int secondsBeforeRetry = 5;
    const RequestOptions waiting{.spinner = Spinner::AtOnce};
    const C2SGetRewards getRewards;
    // A late answer to the earlier request would file the list anew and bring back rewards that
    // have been taken since.
    duringGuide_.stop();
    // Any list filed before, even the login's, sets the flag, and then nothing is requested here.
    while (!isGetRewardsForGuide) {
        const auto answer = co_await request<S2CGetRewards>(getRewards, waiting);
        if (answer) {
            file(listedIn(answer), true);
            break;
        }
        // The next try waits until the notice has closed. If it couldn't open, the loop ends, as
        // it would otherwise ask again without a pause.
        const bool told =
            co_await closed(NoticeController::Show("", answer.errorText(), {}, secondsBeforeRetry));
        if (!told) break;
    }
}

void PendingRewards::file(const Rewards& listed, bool forGuide) {
    isGetRewardsForGuide = true;
    rewards_.clear();
    // Null entries are left out, which lets takeOldestOf dereference whatever it finds. For the
    // guide only the two reasons below are kept.
    for (const auto& reward : listed)
        if (reward &&
            (!forGuide || reward->reason == Reason::BindFacebook || reward->reason == Reason::BeginnerReward))
            rewards_.push_back(reward);
}

Shared<Reward> PendingRewards::takeLatest(Reason reason) {
    // Empties the list of this reason: of A, B and C in that order, C is returned and the other
    // two are gone.
    Shared<Reward> latest;
    while (auto next = takeOldest(reason)) latest = next;
    return latest;
}

Shared<Reward> PendingRewards::takeOldest(Reason reason) {
    return takeOldestOf([reason](const Reward& reward) { return reward.reason == reason; });
}

Shared<Reward> PendingRewards::takeOldestOf(const std::function<bool(const Reward&)>& fits) {
    // The oldest is simply the first in the server's order; nothing here sorts by time.
    const auto found = std::ranges::find_if(rewards_, [&](const auto& reward) { return fits(*reward); });
    if (found == rewards_.end()) return nullptr;
    // Copied before the erase, which makes found invalid.
    const Shared<Reward> oldest = *found;
    rewards_.erase(found);
    return oldest;
}
