#pragma once

#include "engine/widgets/animator.h"
#include "game/activities/activity_audio.h"
#include "game/activities/target_shooting/target_shooting_item_controller.h"
#include "game/ui/ui_popup_base.h"

struct S2CRunTokenWheel;

struct TargetShootingMainHelper : ViewHolder {
    Fields<TargetShootingItemHelper> itemList{this, "itemList"};  // row by row
    Field<Animator> gunAnimator{this, "gunAnimator"};
    Field<Image> flyBall{this, "flyBall"};
    Setting<Curve> cannonBallFlyCurve{this, "cannonBallFlyCurve"};
    Setting<Curve> cannonBallFlyNearCurve{this, "cannonBallFlyNearCurve"};
    Field<Text> countLabel{this, "countLabel"}, rewardNumLabel{this, "rewardNumLabel"};
    Field<Object> bagNode{this, "bagNode"}, bagImage{this, "bagImage"};
    Field<Object> shootBtn{this, "shootBtn"}, hand{this, "hand"};
    Fields<ActivityAudio> audioList{this, "audioList"};
    Event<> closeEvent{this, "onClose"}, infoEvent{this, "onClickInfo"}, shootEvent{this, "onShoot"};
};

// The booth: load, choose a covered target, and its reward flies into the bag, which leaving claims.
class TargetShootingMainController : public UIPopupBase {
public:
    void Open(TargetShootingActivity& event);
    void ShowOver() override;
    void update(float seconds) override;

private:
    enum class Status { Idle, Busy, Ready };  // the rewards show; nothing is accepted; they are covered
    using Target = TargetShootingItemController;

    void refreshUI();
    void dealBoard();
    Target::Prize prizeOf(int rewardIndex) const;
    Target::Prize drawFrom(std::vector<int>& rewardsLeft) const;
    std::vector<int> shuffledRewardsLeft() const;
    Target* firstStanding() const;

    void onClickShooting();
    Flow<> load();
    Flow<> targetShuffleAnim(bool isNewBoard);

    void onShootItem(int clientIndex);
    Flow<> shoot(int clientIndex);
    Target::Prize takeShot(int clientIndex, const S2CRunTokenWheel& reply);
    Flow<> shootAnim(Ref<Target> target, Target::Prize prize, bool isNewBoard);
    Flow<> flyBallAnim(Vec3 to);
    Flow<> rewardFlyAnim(Ref<Object> reward);

    void onClickBack();
    bool hasToken() const;  // else the tip says where to get one
    void guideLoading();
    void wakeGuide(const Target* target);
    void playSound(std::string_view name) const;

    Ref<TargetShootingMainHelper> view;
    ActivityRef<TargetShootingActivity> activity;
    std::vector<Ref<Target>> itemControllerList;
    Status shootingStatus = Status::Idle;
    int spin_count = 0, rewardGainNum = 0;
    bool guideFlag = false;  // the guide has loaded, and goes on at the middle target
    float guideTimer = 0;    // seconds without a choice
};
