/*
 * Gives typed handles on the parts of the small event views: the entrance on the main screen, a
 * collected reward, and the introductions. Members attach to their holder by passing `this` and a
 * string key, so the key, not the C++ name, ties a member to the view. The structs decide nothing
 * about the events; their users fill the labels and listen for the presses. ActivityRewardHelper
 * is the one with behaviour, as it polls the pointer itself.
 */
#pragma once

#include "game/ui/view_holder.h"

// The entrance of a timed event among the icons of the main screen.
struct ActivityEntranceHelper : ViewHolder {
    Field<Object> timeNode{this, "timeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    // A switch rather than a part of the view, true by default.
    Setting<bool> needShowTime{this, "needShowTime", true};
    Event<> clickEvent{this, "onClick"};
};

// The reward for a section of a collecting event. Any press on the screen collects it.
struct ActivityRewardHelper : ViewHolder {
    Field<Image> titleSprite{this, "titleSprite"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> tapLabel{this, "tapLabel"};
    Field<Object> rewardTransform{this, "rewardTransform"};
    Field<Image> effectLight{this, "effectLight"};
    Field<Object> rewardsBoomNode{this, "rewardsBoomNode"};
    Field<Image> rewardsBoomEffectLight{this, "rewardsBoomEffectLight"};
    Field<Object> addNode{this, "addNode"};
    Field<Image> rewardsBoomTitle{this, "rewardsBoomTitle"};
    // A plain Signal without a key, unlike the events of the other holders: update() raises it,
    // not a named part of the view.
    Signal<> clickEvent;

    // Has to run every frame to notice a press; the elapsed time plays no part.
    void update(float seconds) override;
};

// The introductions of the small events: `clickEvent` is the main action, `closeEvent` leaves.

struct BetBlastIntroduceHelper : ViewHolder {
    // Optional, unlike the labels below, so a view may come without it; test it before use.
    OptionalField<Text> betLabel{this, "betLabel"};  // the highest
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> textLabel1{this, "textLabel1"};
    Field<Text> textLabel2{this, "textLabel2"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

struct CardsBoomIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

struct CardSetBoostIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    // A view may lack this one, while the other labels here are required.
    OptionalField<Text> valueLabel{this, "valueLabel"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

// Raids, attacks and slots each have a node beside their label, so a user can show or hide one
// source apart from the other two.
struct CoinBoomIntroduceHelper : ViewHolder {
    OptionalField<Text> percentLabel{this, "percentLabel"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> valueLabel{this, "valueLabel"};
    Field<Object> raidNode{this, "raidNode"};
    Field<Object> attackNode{this, "attackNode"};
    Field<Object> slotsNode{this, "slotsNode"};
    Field<Text> raidLabel{this, "raidLabel"};
    Field<Text> attackLabel{this, "attackLabel"};
    Field<Text> slotsLabel{this, "slotsLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

// Has no time label, unlike the other introductions, so there is no remaining time to keep up to
// date.
struct CrossPromotionIntroduceHelper : ViewHolder {
    Field<Text> btnLabel{this, "btnLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

struct IslandManiaIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Field<Text> discountLabel{this, "discountLabel"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> tipLabel2{this, "tipLabel2"};
    Field<Text> buildingLabel{this, "buildingLabel"};
    Field<Object> entireNode{this, "entireNode"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

struct IslandMasterIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Text> textLabel1{this, "textLabel1"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

// Has `clickEvent` but no `closeEvent`, so code that handles these views alike can't rely on both.
struct IslandMasterCompleteHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Text> textLabel1{this, "textLabel1"};
    Field<Text> textLabel2{this, "textLabel2"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Event<> clickEvent{this, "onClick"};
};

// One island of the island rush.
struct IslandRushCellHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> finishNode{this, "finishNode"};
    Field<Object> finishCell{this, "finishCell"};
};

// The reverse case: only `closeEvent`, with no main action and no button label.
struct IslandRushIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> cursorNode{this, "cursorNode"};
    // The labels, locks and marks are separate lists, and nothing here makes their lengths agree,
    // so check an index against the list it is used on.
    Fields<Text> islandLabel{this, "islandLabel"};
    Fields<Object> lockNode{this, "lockNode"};
    Fields<Object> finishNode{this, "reachedNode"};  // "finishNode" is that of a cell
    // The elements are holders themselves, each with its own three nodes, which is why
    // IslandRushCellHelper is registered as a component too.
    Fields<IslandRushCellHelper> cellHelperList{this, "cellHelperList"};
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> textLabel1{this, "textLabel1"};
    Event<> closeEvent{this, "onClose"};
};

struct LuckyBubbleIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Field<Text> tipLabel2{this, "tipLabel2"};
    Field<Text> textLabel{this, "textLabel"};
    Field<Text> spinLabel{this, "spinLabel"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};
