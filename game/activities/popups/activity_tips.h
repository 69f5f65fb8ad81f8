#pragma once

#include <cstdint>

#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/rewards/tips/icon_tip.h"

struct RewardBox;

// Explains an item that grants an event: its banner, what the event brings, and for how long.
class ItemToActivityTipController : public IconTip {
public:
    static void createAndPopup(int activityId, Vec3 worldPos, float heightOffset);  // unless one is open
    void Open(int activityId, Vec3 worldPos, float heightOffset);

private:
    void refreshUI(int activityId, const Json& config);

    Field<Image> introduceImage{this, "introduceImage"};
    Field<Text> introduceLabel{this, "introduceLabel"};
    Field<Image> islandManiaDiscountImage{this, "islandManiaDiscountImage"};
    Field<Text> islandManiaDiscountLabel{this, "islandManiaDiscountLabel"};
    Field<Image> islandManiaEntireImage{this, "islandManiaEntireImage"};
    Field<Text> islandManiaEntireLabel{this, "islandManiaEntireLabel"};
    Field<Image> coinBoomDiscountImage{this, "coinBoomDiscountImage"};
    Field<Text> coinBoomDiscountLabel{this, "coinBoomDiscountLabel"};
};

// What a collecting event pays on top for a while, and how long that still is.
class RewardsBoomTipController : public IconTip {
public:
    // Unless one is open. Above 0, `closeTime` is the seconds after which it closes by itself.
    static void createAndPopup(const Items& items, std::int64_t endTime, Vec3 worldPos, float closeTime);
    void Open(const Items& items, std::int64_t endTime, Vec3 worldPos, float closeTime);

private:
    void showBox(const RewardBox& box);

    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> boxNode{this, "boxNode"};
    Field<Object> boxRewardNode{this, "boxRewardNode"};
    OptionalField<Object> jokeCardItem{this, "jokeCardItem"};
    Field<Text> timeLabel{this, "timeLabel"};
};
