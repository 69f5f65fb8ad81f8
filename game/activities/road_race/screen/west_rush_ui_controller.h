/*
 * Binds the widgets and buttons of the race screen to their handlers, and offers the road and the
 * box popup the few calls that they need. The road reports its progress and shows its effects
 * through the public methods, while the wheel and the bar stay private behind them. The race, the
 * bet and the running flow are the state that the handlers share.
 */
#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/activity_audio.h"
#include "game/activities/road_race/screen/west_rush_progress_controller.h"
#include "game/activities/road_race/screen/west_rush_wheel_controller.h"
#include "game/hud/widgets/counting_label.h"
#include "game/ui/ui_base.h"

class WestRushSceneManager;
struct ItemChangeEventParam;
struct RewardOptions;

// The screen over the road: the wheel with its bet, the counters, the bar of boxes, and the sounds of the race.
// From a tap on spin until the runner has arrived it is busy, and takes no tap but the skip.
class WestRushUIController : public UISceneBase {
public:
    static Ref<WestRushUIController> createAndPop(WestRushSceneManager& scene, const WestRushActivity& event);
    void Open(WestRushSceneManager& scene, const WestRushActivity& event);
    // Also true during the opening of due boxes and the guide after arrival, because Open puts
    // that flow into working too.
    bool isBusy() const { return working.isRunning(); }
    void destroyed() override;

    // For the road
    void showSkipButton();
    void showDashTip();
    void clearMegaMoveEffect() { wheel->clearMegaMoveEffect(); }
    void refreshProgress(int step) { progress->refreshProgress(step); }
    int playSound(std::string_view name, bool loop = false) const;  // 0 when nothing plays

    // The index counts milestones from 0, so getClaimedCount() is the index of the next box to
    // open.
    Vec3 getGiftBoxPos(int index) const { return progress->getGiftBox(index).object().worldPosition(); }
    RewardOptions rewardTargets() const;

private:
    void refreshBet(int newBet, bool anim);
    void refreshTime();
    void refreshLeftStep();
    void onItemChanged(const ItemChangeEventParam& change);
    Flow<> openBoxesThatAreDue();
    Flow<> checkGuide();

    void onClickSpin();
    bool offerTokens() const;
    Flow<> spin();
    void onClickBet();
    void onClickSkip();
    void hideSkipButton();
    void onClickBack();
    void onClickInfo();

    Field<WestRushWheelController> wheel{this, "wheel"};
    Field<WestRushProgressController> progress{this, "progressBar"};
    Field<Text> betLabel{this, "betLabel"}, tokenLabel{this, "tokenLabel"}, timeLabel{this, "timeLabel"};
    Field<CountingLabel> coinLabel{this, "coinLabel"}, spinLabel{this, "spinLabel"};
    Field<Object> coinHolder{this, "coinHolder"}, spinHolder{this, "spinHolder"},
        tokenHolder{this, "tokenHolder"};
    Field<Object> timeNode{this, "timeNode"}, infoNode{this, "btnRules"};
    Field<Object> spinButton{this, "btnWheel"}, spinIcon{this, "spinIcon"};
    Field<Image> skipButton{this, "btnSkip"}, skipIcon{this, "skipIcon"};
    Field<Particles> skipEffect{this, "skipSparks"};
    Field<Group> dashTip{this, "dashTip"};
    Fields<ActivityAudio> audioList{this, "audioList"};
    Action clickSpin{this, "onClickSpin", [this] { onClickSpin(); }};
    Action clickBet{this, "onClickBet", [this] { onClickBet(); }};
    Action clickSkip{this, "onClickSkip", [this] { onClickSkip(); }};
    Action clickBack{this, "onClickBack", [this] { onClickBack(); }};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};

    Ref<WestRushSceneManager> sceneManager;
    // Becomes empty when the activity goes, which can happen while the screen is open, so the
    // handlers test it before they use it.
    ActivityRef<WestRushActivity> race;
    std::string activityName;
    // What the next spin stakes. It changes only in refreshBet(), which keeps the label and the
    // wheel's payouts in step with it.
    int bet = 1;
    // Holds the arrival or a spin. onClickSpin() assigns it only when isBusy() is false, so a tap
    // doesn't replace a flow that still runs.
    Routine working;
    // Pending between an accepted skip and the hiding of its button one second later.
    Timer skipping;
};
