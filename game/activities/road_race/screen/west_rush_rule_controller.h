#pragma once

#include "game/activities/counting/payout_board.h"
#include "game/rewards/tips/icon_tip.h"

class WestRushActivity;

// Tells how many tokens each outcome of the slot brings.
class WestRushRuleController : public IconTip {
public:
    static void createAndPopup(const WestRushActivity& race, Vec3 worldPos);
    void Open(const WestRushActivity& race, Vec3 worldPos);

private:
    Field<CollectInfoBoardHelper> board{this, "infoNode"};
};
