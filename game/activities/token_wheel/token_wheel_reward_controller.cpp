/*
 * Claims an event's pending prizes and sees the voyages among them through. Open passes the items
 * on to the reward grid and keeps the activity's id, which the claim sends to the server. If the
 * paid prizes hold a voyage, the popup hides and plays until no further one is joined. It closes
 * only then, so whoever awaits its closing awaits the voyages too.
 */
#include "game/activities/token_wheel/token_wheel_reward_controller.h"

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/quest.h"
#include "game/net/request.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(TokenWheelRewardController);

void TokenWheelRewardController::createAndPopup(int activityId, const Items& items,
                                                std::function<void()> callback, std::string reason) {
    // A popup that didn't open can't call back, so this does it instead; the callback is therefore
    // copied into Open and not moved.
    if (!UIManager::Instance().Open<TokenWheelRewardController>(activityId, items, callback, reason) &&
        callback)
        callback();
}

void TokenWheelRewardController::Open(int activityId, const Items& items, std::function<void()> callback,
                                      std::string reason) {
    RewardGridPopup::Open(items, std::move(callback), std::move(reason));
    _activityId = activityId;
}

Flow<Claim> TokenWheelRewardController::claimPending(int activityId) {
    C2SClaimTokenWheel ask;
    ask.activityId = activityId;
    const RequestOptions options{.spinner = Spinner::WhenSlow};
    const auto answer = co_await request<S2CClaimTokenWheel>(ask, options);

    if (answer.succeeded()) ActivityManager::Instance().updateActivitys(answer->activityList);
    else if (answer)
        LogManager::Instance().logError(fmt::format("{}_{}", ErrorLogType::ACTIVITY_ERROR, activityId),
                                        fmt::format("claim : {}", answer->errorCode));
    co_return Claim::of(answer);
}

void TokenWheelRewardController::rewardAnimOver(const Items& paid) {
    if (ActivityManager::Instance().hasVoyageTreasure(paid)) run(*this, makeVoyages());
    else Close();
}

// Not while the game still has the voyage before: the server may have ended that, and it would be sailed for ever.
static bool joinsNextVoyage() {
    ActivityManager& events = ActivityManager::Instance();
    const Items* tickets = KProfileManager::Instance().getItemToActivitys();
    if (!tickets || !events.hasVoyageTreasure(*tickets)) return false;
    const std::size_t held = tickets->size();
    events.itemJoinActivity(false);
    // The list must have shrunk to prove that a ticket was used: 2 before and 2 after means
    // nothing was joined, and the loop ends.
    return tickets->size() < held;
}

Flow<> TokenWheelRewardController::makeVoyages() {
    FakeHide(true);
    bool goesOn = true;
    while (goesOn) goesOn = co_await ActivityClaim::playVoyage() && joinsNextVoyage();
    Close();
}
