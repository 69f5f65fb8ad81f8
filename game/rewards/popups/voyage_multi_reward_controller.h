#pragma once

#include <string>

#include "game/rewards/popups/reward_grid_popup.h"

struct Reward;

// Presents what the server has paid for a voyage, a race or a level, and lets it fly to the counters when the
// player collects. Cards and equipment among the items are left out.
class VoyageMultiRewardController : public RewardGridPopup {
public:
    using CardPackRewards = List<Shared<Reward>>;

    // Calls back once, when all has landed and the popup is gone.
    static void createAndPopup(const Items& items, const CardPackRewards& cardPackRewards,
                               std::function<void()> callback, std::string reason);
    void Open(const Items& items, const CardPackRewards& cardPackRewards, std::function<void()> callback,
              std::string reason);
};
