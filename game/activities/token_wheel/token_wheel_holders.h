/*
 * Ties the parts of the wheel's views to the names they are looked up by, so that the screens can
 * work on typed members. The open and the locked wheel share one holder, and each switches on or
 * off what it needs.
 */
#pragma once

#include "engine/widgets/animator.h"
#include "game/ui/view_holder.h"
#include "game/ui/wheel/wheel_motion.h"

// One slot of the token wheel.
struct TokenWheelItemHelper : ViewHolder {
    // Parent of the prize's cell; the animations scale this node and leave the cell's own scale
    // alone.
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Image> completedImage{this, "completedImage"};
    // Glows while its slot wins, then is faded out and switched off; completedImage stays.
    Field<Image> effectImage{this, "effectImage"};
};

// The view of the token wheel, open or locked.
struct TokenWheelSceneHelper : ViewHolder {
    Field<Group> canvasGroup{this, "canvasGroup"};
    Field<Object> centerNode{this, "centerNode"};  // the wheel on its ropes
    Field<WheelMotion> turntable{this, "turntable"};
    Fields<TokenWheelItemHelper> itemList{this, "itemList"};  // counter-clockwise from the pointer
    Field<Object> lockNode{this, "lockNode"};
    Field<Animator> animator{this, "animator"};  // of the lock
    Field<Object> spinButton{this, "spinButton"};

    Field<Object> timeNode{this, "timeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> lvLabel{this, "lvLabel"};
    Field<Text> tokenLabel{this, "tokenLabel"};
    Field<Object> tokenIcon{this, "tokenIcon"};
    // This and tokenEnd mark the ends of the token's flight.
    Field<Object> tokenStart{this, "tokenStart"};
    Field<Object> tokenEnd{this, "tokenEnd"};
    Field<Object> tokenEffect{this, "tokenEffect"};
    Field<Object> resultEffect{this, "resultEffect"};

    Field<Object> bagNode{this, "bagNode"};
    Field<Image> bagImage{this, "bagImage"};
    Field<Text> rewardNumLabel{this, "rewardNumLabel"};

    Field<Object> animNode{this, "animNode"};
    // After a reset either this or maxImage serves as the banner, depending on whether the level
    // rose.
    Field<Image> upgradeImage{this, "upgradeImage"};
    Field<Image> maxImage{this, "maxImage"};
    Field<Image> upgradeLight{this, "upgradeLight"};

    Event<> backEvent{this, "onBack"};
    Event<> bagEvent{this, "onClickBag"};
    Event<> clickEvent{this, "onClickSpin"};
    Event<> infoEvent{this, "onClickInfo"};
};

struct TokenWheelTipPopHelper : ViewHolder {
    Event<> closeEvent{this, "onClose"};
};

struct TokenWheelInfoPopHelper : ViewHolder {};
