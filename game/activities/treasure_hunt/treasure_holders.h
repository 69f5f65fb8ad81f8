/*
 * Gives the treasure hunt's code typed access to the parts of its views. Every member binds itself
 * to its holder under the quoted name, and screens then read the fields or listen to the events.
 * The quoted name is the link to the view and must match it, while the member's own name is free
 * and sometimes differs.
 */
#pragma once

#include "engine/widgets/animator.h"
#include "game/activities/activity_audio.h"
#include "game/ui/view_holder.h"

// A marker on the strip of levels.
struct TreasureLevelItem : ViewHolder {
    Field<Object> curImage{this, "curImage"}, passNode{this, "passNode"};
    Field<Text> levelLabel{this, "levelLabel"};
};

struct TreasureMainHelper : ViewHolder {
    Field<Group> rootNode{this, "rootNode"};  // all that lies behind the doors
    Field<Object> bgNode{this, "bgNode"}, contentNode{this, "contentNode"};
    // One name stands for a whole list here, as with the other Fields members.
    Fields<Object> jarList{this, "jarList"};
    Field<Object> rewardRoot{this, "rewardRoot"}, rewardNode{this, "rewardNode"};
    Field<Object> boxNode{this, "boxNode"}, boxEffect{this, "boxEffect"};
    Field<Group> levelRoot{this, "levelRoot"};
    Field<Object> levelNode1{this, "levelNode1"}, levelNode2{this, "levelNode2"};  // with a gap, and without
    Fields<TreasureLevelItem> level1Items{this, "level1Items"}, level2Items{this, "level2Items"};
    Field<Object> hammerRoot{this, "hammerRoot"}, hammerNode{this, "hammerNode"}, bagNode{this, "bagNode"};
    Field<Text> hammerLabel{this, "hammerLabel"}, countLabel{this, "countLabel"};
    Field<Object> backNode{this, "backNode"}, infoNode{this, "infoNode"};
    Field<Object> bigRewardNode{this, "bigRewardNode"};
    Field<Image> blackImage{this, "blackImage"};
    Field<Object> sceneUp{this, "sceneUp"}, sceneDown{this, "sceneDown"};
    Fields<Image> sceneEffect{this, "sceneEffect"};
    Fields<ActivityAudio> audioList{this, "audioList"};
    // Templates to create objects from, unlike the fields above, which refer to parts already in
    // the view.
    Setting<Ref<Template>> jarPrefab{this, "jarPrefab"}, hammerPrefab{this, "hammerPrefab"};
    Event<> closeEvent{this, "onClose"}, infoEvent{this, "onClickInfo"}, boxEvent{this, "onClickBox"};
};

struct TreasureJarHelper : ViewHolder {
    Field<Image> jarImage{this, "jarImage"};
    Field<Button> jarButton{this, "jarButton"};
    Field<Object> markImage{this, "markImage"}, appearObj{this, "appearObj"};
    Field<Object> effectObj{this, "effectObj"}, effectObj2{this, "effectObj2"};  // with a reward, and without
    Event<> clickEvent{this, "onClick"};
};

struct TreasureRewardPopHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"}, tipNode{this, "tipNode"}, tipLabel{this, "tipLabel"};
    // Bound to the part named jar, not to one called animator.
    Field<Animator> animator{this, "jar"};
    Event<> closeEvent{this, "onClose"};
};

struct TreasureTipHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
};

struct TreasureEntranceHelper : ViewHolder {
    // showCount writes countLabel and pulses redDot when the number rises.
    Field<Text> timeLabel{this, "timeLabel"}, countLabel{this, "countLabel"};
    Field<Object> redDot{this, "redDot"};
    // Filled to the share of symbols collected towards the next hammer, from 0 to 1.
    Field<Image> progressImage{this, "progressImage"};
    Field<Image> progressAd{this, "progressAd"}, topAd{this, "topAd"};  // glow while it fills
};

// Its rows: attack, raid, symbols, spins.
struct TreasureIntroduceHelper : ViewHolder {
    Field<Object> rootNode{this, "rootNode"}, ruleNode{this, "ruleNode"};
    // These four lists are bound under singular names that differ from the members: row, line,
    // rank and fill.
    Fields<Object> rows{this, "row"}, lines{this, "line"};
    Fields<Text> labels{this, "rank"};
    Fields<Image> bars{this, "fill"};
    Event<> closeEvent{this, "onClose"};
};
