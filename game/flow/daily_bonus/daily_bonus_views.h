#pragma once

#include <map>
#include <optional>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/item.h"
#include "game/ui/ui_tips_base.h"

// One day of the daily bonus's calendar.
class DailyBonusItemController : public Component {
public:
    void setData(const Items& items, int index, int day, bool todayClaimed);
    void showClaimed() { shadowSprite->setActive(true); }

    Field<Object> markNode{this, "markNode"};  // where the star starts

private:
    Field<Object> today{this, "today"};
    Field<Object> otherDay{this, "otherDay"};
    Field<Text> dayLabel{this, "dayLabel"};
    Field<Object> shadowSprite{this, "shadowSprite"};
    Field<Object> rewardLayer{this, "rewardLayer"};
};

// The bar of claimed days, with a box on each of its first four milestones.
class DailyBonusTrack : public Component {
public:
    using Milestones = std::map<std::int32_t, Items>;  // by their days
    static constexpr std::size_t mostBoxes = 4;

    void show(Milestones milestones, int days, int claimedDay);  // hidden without milestones
    void explainBox(std::size_t index) const;

    void setDays(int days, int claimedDay);
    Tween fillUp();
    std::optional<int> dueMilestone() const;

    std::size_t indexOf(int day) const;  // of the last box for a day that has none
    Vec3 placeOfBox(std::size_t index) const { return boxList[index].worldPosition(); }
    Flow<> tickOff(std::size_t index, Object& effectNode);  // and takes its box away

    // Between two milestones the bar runs from just after the one to just before the other.
    static float getPercent(const Milestones& milestones, int days);

private:
    void showBox(std::size_t index, int day, const Items& items);

    Field<Image> accumulativeProgress{this, "accumulativeProgress"};
    Fields<Object> dayList{this, "dayList"};
    Fields<Text> dayLabelList{this, "dayLabelList"};
    Fields<Image> getImgList{this, "getImgList"};
    Fields<Object> boxList{this, "boxList"};
    Fields<Image> boxImgList{this, "boxImgList"};
    Setting<Ref<Atlas>> bonusAtlas{this, "bonusAtlas"};

    Milestones accumulativeBonusDic;
    int accumulativeDayCount = 0;
    int accumulativeClaimed = 0;
};

// Says what that bar is for. One is open at a time.
class DailyBonusTipController : public UITipsBase {
public:
    static void createAndPopup(Vec3 position);
    void Open(Vec3 position);
};
