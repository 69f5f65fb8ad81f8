/*
 * Names the parts of the tournament's views that its controllers fill and listen to. Each struct
 * binds fields and events by string to one view and holds no logic of its own. A controller gets
 * its struct with getOrAdd on its object, then sets texts and images through the fields and
 * subscribes to the events. The two rankings share a base for their list, pinned row and closing.
 */
#pragma once

#include "game/hud/widgets/avatar_name_controller.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "game/ui/view_holder.h"

// What a tournament's icon has beyond that of every event.
struct TournamentEntranceHelper : ViewHolder {
    Field<Text> rankLabel{this, "rankLabel"};
    Field<Object> rankBadge{this, "rankBadge"};
    // Parent of the small progress bar, which is placed here at scale 0.8.
    Field<Object> progressNode{this, "progressNode"};
};

struct TournamentIntroduceHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> contentLabel{this, "contentLabel"};
    // The payout board opens at this button's height, so its world position matters.
    Field<Object> btnInfo{this, "btnInfo"};
    Event<> closeEvent{this, "onClose"};
    Event<> clickInfoEvent{this, "onClickInfo"};
};

// What both rankings have.
struct TournamentListHelper : ViewHolder {
    Field<SimpleLoopScrollView> rankView{this, "rankView"};
    Field<Object> selfInfo{this, "selfInfo"};  // holds the pinned row
    Field<Text> tipLabel{this, "tipLabel"};
    Event<> closeEvent{this, "onClose"};
};

struct TournamentMainHelper : TournamentListHelper {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> collectLabel{this, "collectLabel"};
    Field<Object> progressNode{this, "progressNode"};
    Field<Object> btnInfo{this, "btnInfo"};
    Event<> clickEvent{this, "onClickInfo"};
};

struct TournamentEndHelper : TournamentListHelper {
    Field<Text> buttonLabel{this, "buttonLabel"};
};

struct TournamentMainCellHelper : ViewHolder {
    Field<Text> nameLabel{this, "nameLabel"};
    Field<Text> countLabel{this, "countLabel"};
    Field<AvatarNameController> avatar{this, "avatar"};
    Field<Image> rankSprite{this, "rankSprite"};
    Field<Text> rankLabel{this, "rankLabel"};
    Fields<Image> rewardImages{this, "rewardImages"};
    Fields<Text> rewardLabels{this, "rewardLabels"};
    Field<Object> rewradNode{this, "rewradNode"};
    Field<Object> bgCell{this, "bgCell"};
    Field<Object> selfBgCell{this, "selfBgCell"};
    Event<> clickReward1{this, "onClickReward1"};
    Event<> clickReward2{this, "onClickReward2"};
    Event<> clickReward3{this, "onClickReward3"};
};

struct TournamentProgressHelper : ViewHolder {
    // Image i belongs to section i of the shown stage. The bar fills up to three, so the view
    // needs at least that many.
    Fields<Image> boxList{this, "boxList"};
    Field<Image> progress{this, "progress"};
    // Its width spreads the boxes, and its x scale runs between 0 and 1 when the bar rolls in or
    // out.
    Field<Object> progressBack{this, "progressBack"};
    // Slides between x 0 and its first position while the bar rolls.
    Field<Object> iconBack{this, "iconBack"};  // with the event's icon on it
    // The three box events stand for indices 0 to 2 of the shown stage; a tap on an index without
    // a section does nothing.
    Event<> clickBox1{this, "onClickBox1"};
    Event<> clickBox2{this, "onClickBox2"};
    Event<> clickBox3{this, "onClickBox3"};
    Event<> clickIcon{this, "onClickIcon"};
};

struct TournamentFinalRewardHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
    Field<AvatarNameController> avatar{this, "avatar"};
    Field<Text> rankLabel{this, "rankLabel"};
    Field<Image> rankSprite{this, "rankSprite"};
    Field<Image> topSprite{this, "topSprite"};
    Event<> clickEvent{this, "onClickCollect"};
};
