/*
 * Declares the popup that introduces a symbol collection, the holder of its widgets and a small
 * tip with the payout board. The holder sits on the popup's own object and only exposes widgets,
 * settings and click events; the controller listens to these and decides what they show. The tip
 * binds its two widgets itself.
 */
#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/counting/payout_board.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

class CollectActivity;

struct CollectActivityIntroduceHelper : ViewHolder {
    // Not every layout has to have this label, so test it before use.
    OptionalField<Text> timeLabel{this, "timeLabel"};
    Field<Image> activityProgressBg{this, "activityProgressBg"}, activityProgress{this, "activityProgress"};
    Field<Text> activityProgressLabel{this, "activityProgressLabel"};
    Field<Image> rewardIcon{this, "rewardIcon"};
    Field<Text> rewardLabel{this, "rewardLabel"};
    Field<CollectInfoBoardHelper> infoBoardHelper{this, "infoNode"};
    Field<Object> background{this, "background"};
    Field<Image> rewardsBoomIcon{this, "rewardsBoomIcon"};
    Field<Text> rewardsBoomLabel{this, "rewardsBoomLabel"},
        rewardsBoomTimeLabel{this, "rewardsBoomTimeLabel"};
    Field<Object> rewardsBoomAdd{this, "rewardsBoomAdd"}, rewardsBoomBack{this, "rewardsBoomBack"};
    // Lets a layout hide its time label; without a value the label shows.
    Setting<bool> needShowTime{this, "needShowTime", true};
    Event<> clickEvent{this, "onClick"};
    Event<> clickRewardImageEvent{this, "onClickRewardImage"};
    Event<> clickRewardsBoomEvent{this, "onClickRewardsBoom"};
};

// What the icon of a symbol collection opens: how far the section is, what it pays, and what brings symbols.
class CollectActivityIntroduceController : public UIPopupBase {
public:
    static void createAndPopup(const std::string& path, CollectActivity& activity);
    void Open(CollectActivity& activity);

private:
    // Also starts the bonus countdown, by storing the end time that refreshTime reads.
    void showReward(CollectActivity& activity);
    void showBonus(bool shown);
    void refreshTime();
    void onClickRewardImage();

    // Empty until Open has found or added the holder.
    Ref<CollectActivityIntroduceHelper> view;
    // Tested before use in the click handlers, because the event may be gone while the popup is
    // still up.
    ActivityRef<CollectActivity> _activity;
    std::int64_t rewardsBoomEndTime = 0;  // 0 while no bonus shows
};

// The payout board alone, above the track's button.
class CollectActivityRuleController : public UITipsBase {
public:
    static void createAndPopup(const ActivityBase& activity, Vec3 position);
    void Open(const ActivityBase& activity, Vec3 position);

private:
    Field<Object> rootNode{this, "rootNode"};
    Field<CollectInfoBoardHelper> infoBoard{this, "infoNode"};
};
