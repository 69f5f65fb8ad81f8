/*
 * Ties the named parts of the voyage's views to typed members, without logic of its own. The
 * controllers get a holder from the view's object, listen to its events and fill in its labels.
 * The string given to a member is the name used in the view and may differ from the member's, as
 * with infoButton and "BtnInfo", so neither can be renamed by looking at the other. The popups
 * with two answers share them by inheritance.
 */
#pragma once

#include "engine/widgets/animator.h"
#include "game/activities/activity_audio.h"
#include "game/ui/view_holder.h"

// The views that come with a voyage's bundle.

struct VoyageMapItemHelper : ViewHolder {
    Fields<Image> stageImageList{this, "stageImageList"};
    Fields<Text> numLabel{this, "numLabel"};
    Fields<Object> lineList{this, "lineList"};
};

struct VoyageMapHelper : ViewHolder {
    Field<Object> mapView{this, "mapView"};
    Setting<Ref<Template>> mapItemPrefab{this, "mapItemPrefab"};
    Field<Object> shipImage{this, "shipImage"};
    Field<Object> mapNode{this, "mapNode"};
    Field<Text> maxStageLabel{this, "maxStageLabel"};
};

struct VoyageDiceItemHelper : ViewHolder {
    Field<Object> diceNode{this, "diceNode"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Image> diceCup{this, "diceCup"}, diceCupBack{this, "diceCupBack"};
    Field<Object> diceTray{this, "diceTray"}, diceTrayBack{this, "diceTrayBack"};
    Field<Skeleton> clownAnim{this, "clownAnim"};
    Event<> clickEvent{this, "onClick"};
};

struct VoyageUIHelper : ViewHolder {
    Field<Object> diceNode{this, "diceNode"};
    // The deck makes its four cups from this and gives up opening without it.
    Setting<Ref<Template>> diceItemPrefab{this, "diceItemPrefab"};
    // A holder of its own, whose object also carries the map's controller.
    Field<VoyageMapHelper> mapHelper{this, "mapHelper"};
    // Parent of the prize in flight.
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> rewardBoardNode{this, "rewardBoardNode"};
    Field<Object> nextRewardNode{this, "nextRewardNode"};
    Field<Object> animLayer{this, "animLayer"};
    // The deck only enables and dims this button. The wish to leave arrives through closeEvent.
    Field<Button> quitButton{this, "quitButton"};
    Field<Object> infoButton{this, "BtnInfo"};
    // One of the two is shown during a whirl, the golden one for a special stage.
    Field<Skeleton> diceAnim{this, "diceAnim"}, goldenDiceAnim{this, "goldenDiceAnim"};
    Field<Skeleton> backgroundAnim{this, "backgroundAnim"};
    // Searched by name, such as "vot_bgm". An entry may be missing, and then nothing plays.
    Fields<ActivityAudio> audioList{this, "audioList"};
    Event<> infoEvent{this, "onClickInfo"};
    Event<> closeEvent{this, "onClose"};
};

struct VoyageTreasureArchiveHelper : ViewHolder {
    Event<> playOnEvent{this, "onPlayOn"};
    Event<> giveUpEvent{this, "onGiveUp"};
};

struct VoyageConfirmHelper : VoyageTreasureArchiveHelper {
    // Keeps the view's own text when the count of stages is negative.
    Field<Text> tipLabel{this, "tipLabel"};
    // Not every confirm view has room for a reward, so test it before use.
    OptionalField<Object> rewardNode{this, "rewardNode"};
};

struct VoyageTreasureReviveHelper : VoyageTreasureArchiveHelper {
    Field<Text> coinLabel{this, "coinLabel"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Text> costCoinLabel{this, "costCoinLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
};

struct VoyageGemReviveHelper : VoyageTreasureReviveHelper {
    Field<Object> adNode{this, "adNode"};
    Field<Object> offerNode{this, "offerNode"};
    Field<Text> gemLabel{this, "gemLabel"};
    Field<Text> moneyLabel{this, "moneyLabel"};
    Event<> adEvent{this, "onClickAd"};
    Event<> buyEvent{this, "onClickBuy"};
};

struct VoyageFinalHelper : ViewHolder {
    Event<> exitEvent{this, "onExit"};
};

// The deck finds the open rules by their controller and waits for them to close, which clickEvent
// does.
struct VoyageInfoHelper : ViewHolder {
    Field<Text> tipsLabel1{this, "tipsLabel1"}, tipsLabel2{this, "tipsLabel2"},
        tipsLabel3{this, "tipsLabel3"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
};

struct VoyageIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};
