#pragma once

#include <string>

#include "engine/motion/flow.h"
#include "game/rewards/popups/reward_grid_popup.h"

struct Reward;

// The base of the popups that list what an event owes and claim it when the player collects. What the server pays
// flies to the counters, also when the popup is gone by then. After a time-out the player may collect again.
class EventClaimPopup : public RewardGridPopup {
protected:
    struct Claim {
        enum class Outcome { Paid, Refused, Unanswered } outcome = Outcome::Unanswered;
        std::string errorText;
        Items items;
        List<Shared<Reward>> cardPackRewards;
    };

    void Open(const Items& items, std::function<void()> callback, std::string reason);

    // Asks the server and applies the events' records. The flow outlives the popup, so it is a static one.
    virtual Flow<Claim> claim() = 0;
    virtual void onRefused() { Close(); }                   // the player has read why
    virtual void rewardAnimOver(const Items&) { Close(); }  // with what was paid

private:
    void collect() final;
    static Flow<> settle(Flow<Claim> asking, Ref<EventClaimPopup> popup, std::string reason);
    void tellFailure(const Claim& failed);

    std::string _reason;
};
