#pragma once

#include "game/data/records/item.h"
#include "game/rewards/tips/icon_tip.h"

// A plain row of items beside an icon. One is open at a time.
class RewardDetailTipController : public IconTip {
public:
    static void createAndPopup(const Items& items, Vec3 worldPos, float heightOffset);
    void Open(const Items& items, Vec3 worldPos, float heightOffset);

protected:
    Vec2 showItems(const Items& items);  // gives the size of their frame

    Field<Object> rewardTransform{this, "rewardTransform"};
};

// Explains the rewards behind an icon: what a box may hold, what a wild card is, or else the items themselves.
// One is open at a time.
class RewardTipController : public RewardDetailTipController {
public:
    static void createAndPopup(const Items& items, Vec3 worldPos, float heightOffset,
                               int fixedDynamicCardId = 0);
    void Open(const Items& items, Vec3 worldPos, float heightOffset);

private:
    Vec2 refreshUI(const Items& items);
    Vec2 showBox(int boxId);

    OptionalField<Object> jokeCardItem{this, "jokeCardItem"};
    OptionalField<Object> wildCardNote{this, "wildCardNote"};
};
