/*
 * Ties the widgets of each view to typed fields, by the node names given as strings. A controller
 * obtains the holder from its view's object, listens to its events and writes through its fields;
 * the holders themselves keep no game state. Those that count something pair an image and a label
 * as a CountBar, so progress is shown alike in all of them. A string here has to match its node in
 * the template, whatever the field is called.
 */
#pragma once

#include "game/activities/counting/collect_reward_effect.h"
#include "game/activities/counting/count_bar.h"
#include "game/activities/small_event_holders.h"

class ActivityBase;

// The widgets of the battle pass's views.

struct BattlePassEntranceHelper : ActivityEntranceHelper {
    Field<Object> progressNode{this, "progressNode"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Object> animNode{this, "animNode"};  // clips the bar where it slides out
    Field<Text> stageLabel{this, "stageLabel"};
    // One of the two shows at a time: stageNode up to the last stage, spinNode beyond it, where
    // the bar counts towards bonus spins.
    Field<Object> stageNode{this, "stageNode"}, spinNode{this, "spinNode"};
    Field<Text> bonusSpinLabel{this, "bonusSpinLabel"};

    CountBar bar() const { return {*progressImage, *progressLabel}; }
};

struct BattlePassIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    // Its content receives the rows in order of stage, then the bank's cell.
    Field<ScrollView> scrollView{this, "scrollView"};
    Field<Image> titleBack{this, "titleBack"};
    Field<Text> currentStage{this, "currentStage"};
    Field<Text> progressLabel{this,
                              "headLabel"};  // "progressLabel" and "progressImage" are those of the rows
    Field<Image> progressImage{this, "headImage"};
    // Headings of the free and the pass side, and the caption of the button that offers the pass.
    Field<Text> textLabel1{this, "freeTitle"}, textLabel2{this, "passTitle"}, textLabel3{this, "activeLabel"};
    // Both change their sprite once the pass is bought.
    Field<Image> activeButton{this, "activeButton"}, footLock{this, "footLock"};
    // Its place on the screen is handed to the quest popup when that opens.
    Field<Object> battlePassIcon{this, "battlePassIcon"};
    Field<CollectRewardEffect> pulse{this, "pulse"};
    // Swapped at the last stage, by the same rule as on the entrance.
    Field<Object> stageNode{this, "stageNode"}, spinNode{this, "spinNode"};
    Field<Text> bonusSpinLabel{this, "bonusSpinLabel"};
    Field<Object> flyRewardNode{this, "flyRewardNode"};
    Field<Image> flyBackAlpha{this, "flyBackAlpha"};
    Field<Text> flyRewardLabel{this, "flyRewardLabel"};
    Field<Object> animNode{this, "animNode"};
    Event<> activeEvent{this, "onClickActive"}, closeEvent{this, "onClickClose"};
    Event<> infoEvent{this, "onClickInfo"}, desEvent{this, "onClickDes"};

    CountBar bar() const { return {*progressImage, *progressLabel}; }
};

// A row of the track. 1 is the free side, 2 that of the pass.
struct BattlePassCellHelper : ViewHolder {
    Field<Image> splitImage1{this, "splitImage1"},
        splitImage2{this, "splitImage2"};                                 // mark the row in progress
    // In the replay, 2 fills up over 1, which is hidden only when the row's status is refreshed.
    Field<Image> numBack1{this, "numBack1"}, numBack2{this, "numBack2"};  // its stud: dull, and reached
    // Either empty or full at rest; values between occur only while a replay fills it.
    Field<Image> progressImage{this, "progressImage"};
    Field<Object> rewardNode1{this, "rewardNode1"}, rewardNode2{this, "rewardNode2"};
    Field<Text> stageLabel{this, "stageLabel"};
    // On each side the finish mark and the claim button exclude each other, and neither shows
    // before the stage is reached and claimable.
    Field<Object> passFinishImage{this, "passFinishImage"}, freeFinishImage{this, "freeFinishImage"};
    // Shown until the pass is bought. The tip for a locked row appears at its position.
    Field<Object> lockImage{this, "lockImage"};
    Field<Object> freeClaimButton{this, "freeClaimButton"}, passClaimButton{this, "passClaimButton"};
    // Parent of the short burst that plays when the pass is bought.
    Field<Object> unlockNode{this, "unlockNode"};
    Field<Text> textLabel1{this, "textLabel1"}, textLabel2{this, "textLabel2"};
    Event<> clickFreeEvent{this, "onClickFree"}, clickPassEvent{this, "onClickPass"};
    Event<> clickLockEvent{this, "onClickLock"};
};

struct BattlePassBonusCellHelper : ViewHolder {
    Field<Text> titleLabel{this, "titleLabel"}, textLabel{this, "textLabel"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Object> progressNode{this, "progressNode"};
    Field<Object> safeBoxNode{this, "safeBoxNode"}, lockNode{this, "lockNode"};

    // Built on each call from the two fields, so there is no second copy to keep in step.
    CountBar bar() const { return {*progressImage, *progressLabel}; }
};

struct BattlePassBonusClaimHelper : ViewHolder {
    Field<Text> textLabel{this, "textLabel"}, progressLabel{this, "progressLabel"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> onClickEvent{this, "onClick"};

    CountBar bar() const { return {*progressImage, *progressLabel}; }
};

struct BattlePassDesHelper : ViewHolder {
    Fields<Text> tipLabelList{this, "tipLabelList"};
    Event<> closeEvent{this, "onClose"};  // a tap anywhere
};

struct BattlePassInfoHelper : ViewHolder {
    Field<ScrollView> scrollView{this, "scrollView"};
    Field<Text> timeLabel{this, "timeLabel"};
};

struct BattlePassInfoCellHelper : ViewHolder {
    Field<Image> taskIcon{this, "taskIcon"};
    Field<Text> taskLabel{this, "taskLabel"}, scoreLabel{this, "scoreLabel"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Object> line{this, "line"};
    Event<> clickEvent{this, "onClick"};

    // As every row has a holder of its own, this bar concerns that row alone.
    CountBar bar() const { return {*progressImage, *progressLabel}; }
};

// A template of the pass's bundle, with clicking buttons; none when it is missing.
Object* placePassView(const ActivityBase& pass, std::string_view name, Object& parent);
