#pragma once

#include <cstdint>
#include <string>

#include "engine/motion/flow.h"
#include "game/activities/activity_manager.h"
#include "game/rewards/popups/claim_popup.h"

// What the claims of all events have in common. Their popups derive from `ClaimPopup`.
namespace ActivityClaim {

// The event's new record, for which the server is asked when the reply has none, and those of other events.
void takeRecords(int activityId, const Shared<ActivityData>& own, const ActivityManager::Records& others);

// A refused claim. Its record and totals are taken over, where it has them, when the player has read the notice.
void setRight(const Shared<ActivityData>& record, std::int64_t coins, std::int32_t spins);
template <class Answer>
Claim refused(const Answer& answer) {
    Claim claim = Claim::of(answer);
    claim.onNoticeRead = [reply = answer.reply] {
        setRight(reply->activityData, reply->coins, reply->spins);
    };
    return claim;
}

// An event's full section, as its popup shows it.
struct ShownSection {
    ShownSection() = default;
    explicit ShownSection(const ActivityBase& event);

    int activityId = 0;
    int index = 0;
    Items items;                                           // with the boom's
    Shared<bool> isUnanswered = std::make_shared<bool>();  // its claim: it may be paid
};
// Claims it, once, and takes over the records of the answer.
Flow<Claim> claimSection(ShownSection section);

// Enters the voyage that one of the items grants, and waits for the player's return.
Flow<> playVoyage();

}  // namespace ActivityClaim
