#pragma once

#include "engine/motion/flow.h"
#include "game/rewards/popups/reward_grid_popup.h"

// Shows the eggs that a raid has dug up, and notes them for the event's icon.
class RaidEggGetController : public RewardGridPopup {
public:
    static Flow<> createAndPopup(Shared<Item> egg, int bet);  // ends when the popup has closed
    void Open(const Item& egg, int bet);

private:
    Flow<> present(Items) override { co_return FakeHide(true); }

    Field<Object> nest{this, "nest"};
};
