#pragma once

#include <span>

#include "engine/widgets/widgets.h"
#include "game/activities/road_race/west_rush_activity.h"
#include "game/rewards/tips/icon_tip.h"

// What a box of the road holds and, for the next one, how far it is. One is open at a time.
class WestRushRewardTipController : public IconTip {
public:
    static void createAndPopup(const WestRushActivity& race, int index, Vec3 worldPos, double closeTime);
    void Open(const WestRushActivity& race, int index, Vec3 worldPos, double closeTime);

private:
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> finalNode{this, "finalNode"};
    Field<Object> normalNode{this, "normalNode"};
    Field<Text> tipLabel{this, "tipLabel"};
};

// A milestone's box on the bar.
class WestRushGiftBox : public Component {
public:
    void init(int milestone, ActivityRef<WestRushActivity> event);
    void refreshBoxStatus();
    void showRewardTip(double closeTime) const;

private:
    Field<Object> finishImage{this, "finishImage"};
    Action onClick{this, "onClick", [this] { showRewardTip(5); }};

    ActivityRef<WestRushActivity> race;
    int index = 0;
};

// The bar at the side of the road: its strip of boxes scrolls with the runner, and the final box stands on top.
class WestRushProgressController : public Component {
public:
    struct Standing {
        int section = 0;  // how many milestones lie behind
        float fill = 0;
    };
    static Standing standingAt(int step, std::span<const int> milestones);

    void init(const WestRushActivity& event, int step);
    void refreshProgress(int step);
    const WestRushGiftBox& getGiftBox(int index) const;  // the last one for an index beyond
    const WestRushGiftBox& getFinalBox() const { return *finalBox; }

private:
    Field<Object> progressNode{this, "progressNode"};
    Field<Image> progress{this, "progress"};
    Field<WestRushGiftBox> finalBox{this, "finalBox"};
    Field<Text> giftLabel{this, "giftLabel"};
    Setting<Ref<Template>> spinBoxPrefab{this, "spinBoxPrefab"}, otherBoxPrefab{this, "otherBoxPrefab"};

    ActivityRef<WestRushActivity> race;
    std::vector<int> steps;
    std::vector<Ref<WestRushGiftBox>> giftBoxes;
};
