#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/rewards/popups/reward_grid_popup.h"

class CollectActivity;

// Claims all sections of a symbol collection that are full.
class CollectActivityRewardController : public RewardGridPopup {
public:
    static constexpr bool clickSound = false;
    using Callback = std::function<void(bool isError)>;  // once, when the popup is gone or couldn't open

    static void createAndPopup(int activityId, const Items& items, Callback callback);
    void Open(int activityId, const Items& items, Callback callback);

private:
    Ask claim() override {
        return [id = _activityId] { return claimSections(id); };
    }
    static Flow<Claim> claimSections(int activityId);
    void onRefused() override;
    void rewardAnimOver(const Items& paid) override { closeAfterVoyage(paid); }

    int _activityId = 0;
};

// A medallion of the track: a section's reward, and during a boom its bonus.
class CollectActivityRewardCellController : public Component {
public:
    void showReward(const Shared<Item>& reward, const Shared<Item>& bonus, bool isLock, std::int64_t endTime);

private:
    Field<Object> normalNode{this, "normalNode"}, rewardsBoomNode{this, "rewardsBoomNode"};
    Field<Object> rewardsBoom1{this, "rewardsBoom1"}, rewardsBoom2{this, "rewardsBoom2"};
    Fields<Object> lockedBack{this, "lockedBack"}, reachedBack{this, "reachedBack"};
};

// The track of a symbol collection: five sections around the current one, and the grand prize.
class CollectActivityRewardDetailController : public UIPopupBase {
public:
    using Bonuses = Map<std::int32_t, Shared<Item>>;  // by section
    static void createAndPopup(const CollectActivity& activity, const Bonuses& boomItems = {});
    void Open(const CollectActivity& activity, const Bonuses& boomItems);

private:
    void showTrack(const CollectActivity& activity, const Bonuses& boomItems);
    void showGrandPrize(const Shared<Item>& prize);
    void onClickInfo();

    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> cursorNode{this, "cursorNode"}, finalNode{this, "finalNode"}, infoNode{this, "infoNode"};
    Fields<Object> lockNode{this, "lockNode"}, finishNode{this, "finishNode"};
    Fields<CollectActivityRewardCellController> cellControllers{this, "cellControllers"};
    Field<Image> progressImage{this, "progressImage"}, titleImage{this, "titleImage"};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};

    ActivityRef<> _activity;
};
