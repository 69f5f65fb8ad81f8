/*
 * Binds the named nodes, labels, events and settings of the season templates to typed members, so
 * that controllers can reach them without searching. The holders carry no behaviour: a controller
 * gets one from its object, listens to its events and writes to its fields. The string in each
 * binding is the name on the template's side and may differ from the member's, so renaming a
 * member is harmless while changing the string breaks the link.
 */
#pragma once

#include "game/cards/album/card_pack_item.h"
#include "game/cards/album/card_popup_controller.h"
#include "game/ui/page_scroll_view.h"

// The view holders of the templates that come with a season.

// What the panel and the album both show of their season.
struct SeasonSummaryHelper : ViewHolder {
    Field<Image> progressImage{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> rewardNode{this, "rewardNode"};
    Event<> infoEvent{this, "onClickInfo"};
};

struct SeasonCardPanelHelper : SeasonSummaryHelper {
    Field<Object> redDot{this, "redDot"};
    Field<Text> newLabel{this, "newLabel"};
    // The numbers given with these settings are defaults, used when the template sets none.
    Setting<int> cellCount{this, "cellCount", 3};  // rows of the album's list that it takes
    Setting<int> paddingTop{this, "paddingTop", -80};
    Setting<int> bottomOffsetY{this, "bottomOffsetY", 200};
    Setting<int> topOffsetY{this, "topOffsetY", -240};
    Event<> clickEvent{this, "onClick"};
};

struct SeasonCardPackPopHelper : SeasonSummaryHelper {
    Field<Object> book{this, "book"};  // has room for two rows of sets
    Field<ScrollView> tableView{this, "tableView"};
    Setting<Ref<Template>> cellPrefab{this, "cellPrefab"};
    Field<Object> cardSetBoostNode{this, "cardSetBoostNode"};
    Field<Text> cardSetPercent{this, "cardSetPercent"};
    Event<> closeEvent{this, "onClose"};
};

struct SeasonCardPackItemHelper : CardSetCellHelper {
    Field<Text> spinLabel{this, "spinLabel"};
};

// Adds nothing to its base, but gives the season's template a component type of its own to be
// registered.
struct SeasonCardPopHelper : CardSetScreenHelper {};

struct SeasonCardDesPopHelper : ViewHolder {
    // SeasonCardDesPopController adds these to scrollView in this order, so their order is that of
    // the pages.
    Fields<Object> infoNode{this, "infoNode"};
    Field<Object> leftNode{this, "leftNode"};
    Field<Object> rightNode{this, "rightNode"};
    Field<PageScrollView> scrollView{this, "scrollView"};
    // Mark i stands for page i, so there should be as many as there are pages in infoNode.
    Fields<Object> dotList{this, "dot"};
    Event<> closeEvent{this, "onClose"};
    Event<> leftEvent{this, "onClickLeft"};
    Event<> rightEvent{this, "onClickRight"};
};

struct SeasonCardIntroduceHelper : ViewHolder {
    Event<> closeEvent{this, "onClose"};
};

struct SeasonExpiredPopHelper : ViewHolder {
    Event<> closeEvent{this, "onClose"};
};

struct SeasonExpiredBannerHelper : ViewHolder {
    Field<Image> progress{this, "progressImage"};
    Field<Text> progressLabel{this, "progressLabel"};
    Event<> clickEvent{this, "onClick"};
};
