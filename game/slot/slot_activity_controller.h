#pragma once

#include <cstdint>
#include <functional>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/activities/counting/collect_reward_effect.h"
#include "game/activities/counting/count_bar.h"

class ActivityBase;
class CollectActivity;

// The bar of the collect event above the machine: the symbols gathered, and the reward of their section.
class KSlotActivityController : public Component {
public:
    void initCollectActivity(bool isLogin);  // shows the current collect event, or hides
    // Flies the event's new symbols in, counts the bar up and pays the full sections. Calls back once.
    void showIconAnim(const ActivityBase& activity, std::function<void()> callback);

    Field<Image> rewardIcon{this, "rewardIcon"};
    Field<Image> rewardsBoomIcon{this, "rewardsBoomIcon"};

    void created() override;

private:
    CountBar bar() const { return {*activityProgress, *activityProgressLabel}; }
    void refreshProgress(int value, int max);
    void refreshReward(CollectActivity& activity, bool isLogin);
    void showRewardsBoom(bool shown);
    void refreshTime();

    Flow<> collectAnim(int activityId, int count, Ref<Template> flyIcon);
    Flow<> progressAnim(int activityId);
    Flow<> sectionFullAnim(int activityId);
    void activityEndToCallback();

    void showRewardsBoomTip();
    void showRewardTip();
    void showInfo();
    Flow<> showInfoWithBoom(int activityId);

    Field<Image> activityProgressBack{this, "activityProgressBack"};
    Field<Image> activityProgress{this, "activityProgress"};
    Field<Text> activityProgressLabel{this, "activityProgressLabel"};
    Field<Image> iconBack{this, "iconBack"};
    Field<Image> activityIcon{this, "activityIcon"};
    Field<Text> collectLabel{this, "collectLabel"};
    Field<Text> rewardLabel{this, "rewardLabel"};
    Field<CollectRewardEffect> rewardEffect{this, "rewardEffect"};
    Field<CollectRewardEffect> rewardBoomEffect{this, "rewardBoomEffect"};
    Field<Image> rewardsBoomBack{this, "rewardsBoomBack"};
    Field<Text> rewardsBoomLabel{this, "rewardsBoomLabel"};
    Field<Object> rewardsBoomAdd{this, "rewardsBoomAdd"};
    Field<Text> timeLabel{this, "timeLabel"};
    Action onClickRewardsBoom{this, "onClickRewardsBoom", [this] { showRewardsBoomTip(); }};
    Action onClickRewardImage{this, "onClickRewardImage", [this] { showRewardTip(); }};
    Action onClickInfo{this, "onClickInfo", [this] { showInfo(); }};

    int currentActivityId = 0;  // whose pictures it shows
    int progressValue = 0;
    int64_t rewardsBoomEndTime = 0;  // 0 without a boosted reward
    Routine _animation, _infoRequest;
    std::function<void()> _activityEndCallback;
};
