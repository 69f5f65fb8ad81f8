/*
 * Ties the daily wheel's screen to the scene that hosts it. The scene controller opens the screen,
 * asks it whether the player may leave, and closes it on release. Within the screen, taps reach
 * the public handlers through the Action members, and the manager's results return through
 * receiverOf. The flags at the end of the class keep the timer, late results and the back key from
 * disturbing a turn.
 */
#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/app/scenes/event_scene.h"
#include "game/data/on_the_way.h"
#include "game/flow/daily_wheel/daily_wheel_face.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"
#include "game/flow/daily_wheel/wheel_coins.h"
#include "game/ui/ui_base.h"

struct OpenMenuEventParam;

// The fairground of the daily wheel: the common or the golden wheel, the three ways to turn it, and its win.
class DailyWheelController : public UISceneBase {
public:
    static Ref<DailyWheelController> createAndPop();
    void Open();
    bool canLeaveScene() const { return canLeave; }

    void onClickSpin();
    void onClickAd();
    void onRecharge();
    void onCollect();
    void onClickTokenEntrance();
    void onClickBack();

    void update(float seconds) override;
    // Credits an uncollected win before the screen goes, except during a restart's release.
    void DestroySelf() override;

private:
    using WheelType = DailyWheelManager::WheelType;
    using Turn = DailyWheelManager::Turn;

    void initTurntable();
    void showWheel(bool golden);
    void refreshExpire();
    void refreshAd();
    void refreshLocalizedPrice();
    void OnMenuOpen(const OpenMenuEventParam& menu);

    // The receiver outlives the tap and may be called after the screen has closed; it then answers
    // false, and the manager credits the coins.
    DailyWheelManager::Receiver receiverOf(WheelType type);
    Flow<> playTurn(WheelType type, Turn turn);
    void hideControls();
    Flow<> showRewardEffect();
    Flow<> collect();
    // Can be called repeatedly: it pays what is waiting and leaves zero.
    void creditWin();
    Flow<> changeTurntableAnim();
    DailyWheelFace& face(bool golden) const { return golden ? *goldenNode : *commonNode; }

    Field<DailyWheelFace> commonNode{this, "commonNode"};
    Field<DailyWheelFace> goldenNode{this, "goldenNode"};
    Field<Object> standNode{this, "standNode"}, levelNode{this, "levelNode"};
    Field<Text> levelLabel{this, "levelLabel"};
    Field<Text> goldenBetLabel{this, "goldenBetLabel"};
    Field<Button> freeButton{this, "freeButton"};
    Field<Text> freeLabel{this, "freeLabel"};
    Field<Object> freeNode{this, "freeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> adButton{this, "adButton"};
    Field<Text> adLabel{this, "adLabel"};
    Field<Button> rechargeButton{this, "rechargeButton"};
    Field<Text> rechargeLabel{this, "rechargeLabel"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Text> rewardLabel{this, "rewardLabel"};
    Field<Object> collectButton{this, "collectButton"};
    Field<WheelCoins> effectNode{this, "effectNode"};
    Field<Object> tokenNode{this, "tokenNode"};
    Field<Image> tokenEntranceImage{this, "tokenEntranceImage"};

    Action spinTap{this, "onClickSpin", [this] { onClickSpin(); }};
    Action adTap{this, "onClickAd", [this] { onClickAd(); }};
    Action rechargeTap{this, "onRecharge", [this] { onRecharge(); }};
    Action collectTap{this, "onCollect", [this] { onCollect(); }};
    Action backTap{this, "onClickBack", [this] { onClickBack(); }};
    Action tokenTap{this, "onClickTokenEntrance", [this] { onClickTokenEntrance(); }};

    // False from a turn's result until the tap that collects it. onCollect also uses it to accept
    // only one tap.
    bool canLeave = true;
    bool wheelAnimFlag = false;  // a turn or its ad is under way
    bool showsTurn = false;      // from its result until the wheel is set up again
    // The wheel in view, which may differ from the manager's isShowGolden until the turn has been
    // collected.
    bool isGoldenTurntable = false;
    // As it was at the last initTurntable. refreshExpire compares it with the manager to notice
    // that the free turn has come due.
    bool waitsForFreeTurn = false;
    std::int64_t _rewardCoins = 0;  // won, and not credited yet
    // Made with the win in playTurn and dropped in creditWin, just before the coins are added.
    std::unique_ptr<OnTheWay> _booked;
};

// Opens that screen for the daily wheel's scene, and closes it with the scene.
class DailyWheelSceneController : public EventSceneController {
public:
    // False when the screen couldn't be opened. The activity isn't used.
    bool OnShow(ActivityBase*) override;
    // Without a screen nothing holds the scene back.
    bool canLeaveScene() const override { return !_wheelController || _wheelController->canLeaveScene(); }
    void Release() override;

private:
    Ref<DailyWheelController> _wheelController;
};
