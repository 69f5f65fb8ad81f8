#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/hud/widgets/counting_label.h"
#include "game/ui/wheel/wheel_motion.h"

class ZezizoSceneController;
struct IEventParam;

// All around the quest's reels: the bet, the mission with its bar and gift box, the payout and the bonus wheel.
class ZezizoSlotOperationController : public Component {
public:
    void init(const ZezizoQuestActivity& activity, ZezizoSceneController& controller);
    void checkEnter();  // a gift that waits, the tutorial, the free items

    Flow<> onGetRewardIndex(int rewardIndex);  // turns the wheel to that prize
    Flow<> showProgressAnim();                 // fills the bar, and opens the gift box when it is full

private:
    void onChangeBet(int direction);
    void onClickInfo();
    void onClickRewardList();
    void ShowSpinResult(const IEventParam* payout);

    void refreshSlotsUI(bool levelUp);
    void refreshBet();
    void refreshMission();
    void refreshGift();
    void refreshProgress(int64_t value);
    void showPercent(float percent);
    int percentOf(int64_t value) const;
    Flow<> checkUnClaimedGift();

    void initTurntable();

    Flow<> enter();
    Flow<> guideStart();

    Field<Image> spinProgress{this, "spinProgress"};
    Field<Text> spinProgressLabel{this, "spinProgressLabel"};
    OptionalField<Object> progressCursor{this, "progressCursor"};
    Field<Image> giftIcon{this, "giftIcon"};
    Field<Object> goldenCard{this, "golden_card"};
    Field<Text> betLabel{this, "betLabel"};
    Field<Button> btnAddBet{this, "btnAddBet"};
    Field<Button> btnMinusBet{this, "btnMinusBet"};
    Field<Text> missionLabel{this, "missionLabel"};
    Field<CountingLabel> resultLabel{this, "resultLabel"};
    Field<Object> missionNode{this, "missionNode"};
    OptionalField<Object> nameLabel{this, "nameLabel"};      // in the place of the payout
    OptionalField<Object> allDoneNode{this, "allDoneNode"};  // in that of the mission
    Field<WheelMotion> turntable{this, "turntable"};
    Fields<Text> payoutLabelList{this, "payoutLabelList"};
    Setting<Ref<SoundClip>> bgmAudio{this, "bgmAudio"};
    Action onAddBet{this, "onAddBet", [this] { onChangeBet(1); }};
    Action onMinusBet{this, "onMinusBet", [this] { onChangeBet(-1); }};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};
    Action clickRewardList{this, "onClickRewardList", [this] { onClickRewardList(); }};

    ActivityRef<ZezizoQuestActivity> quest;
    Ref<ZezizoSceneController> _controller;
    int shownStage = 0;
    int64_t progressValue = 0, progressMaxValue = 0;
    int64_t _maxBet = 0;
};
