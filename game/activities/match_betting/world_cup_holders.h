/*
 * Binds the labels, images, nodes and buttons of the betting views to typed members, each by the
 * name given as a string. Two bases carry what several views share, so one helper can fill any
 * view derived from them. The holders keep no state of the bets: cells, screen and popups write to
 * them and listen to their events.
 */
#pragma once

#include "game/ui/view_holder.h"

struct WorldCupMainHelper : ViewHolder {
    // The order is that of the screen's tabs: coming matches, finished ones, the player's bets.
    Fields<ScrollView> viewList{this, "viewList"};  // these three by tab
    Fields<Object> tabSelectList{this, "tabSelectList"}, emptyList{this, "emptyList"};
    Field<Object> redDot{this, "redDot"};
    Field<Text> redDotCountLabel{this, "redDotCountLabel"};
    Field<Object> infoNode{this, "infoNode"};
    Field<Text> gemLabel{this, "gemLabel"};
    // These names count from 1, while the lists above are indexed from 0: tab1Event selects index
    // 0.
    Event<> tab1Event{this, "onClickTab1"}, tab2Event{this, "onClickTab2"}, tab3Event{this, "onClickTab3"};
    Event<> closeEvent{this, "onClose"};
    Event<> infoEvent{this, "onClickInfo"};
};

// What every ticket of a match shows.
struct WorldCupMatchHelper : ViewHolder {
    Field<Image> team1Icon{this, "team1Icon"}, team2Icon{this, "team2Icon"};
    Field<Text> titleLabel{this, "titleLabel"};
    Field<Text> team1Label{this, "team1Label"}, team2Label{this, "team2Label"};
    Field<Text> winOddsLabel{this, "winOddsLabel"}, loseOddsLabel{this, "loseOddsLabel"};
    Field<Text> tieOddsLabel{this, "tieOddsLabel"};
    // Switched off for a match that can't end in a draw.
    Field<Object> tieNode{this, "tieNode"};
};

struct WorldCupCellHelper : WorldCupMatchHelper {
    Field<Text> timeLabel{this, "timeLabel"};
    Fields<Object> betedList{this, "betedList"};  // these three by result
    Fields<Object> betBtnList{this, "betBtnList"};
    // Marks the player's own bets, while betedList is also on for a live match without one.
    Fields<Object> gemList{this, "gemList"};
    Event<> winEvent{this, "onClickWin"}, tieEvent{this, "onClickTie"}, loseEvent{this, "onClickLose"};
};

struct WorldCupFinishCellHelper : WorldCupMatchHelper {
    Field<Text> scoreLabel{this, "scoreLabel"};
    Field<Text> liveLabel{this, "liveLabel"};
    Fields<Object> resultNode{this, "resultNode"};  // by result
};

// What says which bet is meant, in its row and in its popup.
struct WorldCupGuessHelper : ViewHolder {
    Field<Text> betTeamLabel{this, "betTeamLabel"}, winLabel{this, "winLabel"};
    Field<Text> teamALabel{this, "teamALabel"}, teamBLabel{this, "teamBLabel"};
    Field<Image> betTeamIcon{this, "betTeamIcon"};
    Field<Text> oddsLabel{this, "oddsLabel"};
    // Filled by the row or the popup itself, since it needs the stake.
    Field<Text> returnLabel{this, "returnLabel"};
};

struct WorldCupBetCellHelper : WorldCupGuessHelper {
    Field<Text> gemLabel{this, "gemLabel"};
    // One node for each status of a bet.
    Field<Object> claimNode{this, "claimNode"}, claimedNode{this, "claimedNode"};
    Field<Object> loseNode{this, "loseNode"}, pendingNode{this, "pendingNode"};
    Event<> claimEvent{this, "onClickClaim"};
};

struct WorldCupBetHelper : WorldCupGuessHelper {
    Field<Text> gemBetLabel{this, "gemBetLabel"};
    Field<Text> matchLabel{this, "matchLabel"};
    // Bound besides its click event, because the popup disables and greys it when there are no
    // stakes.
    Field<Button> betButton{this, "btnBet"};
    Event<> betEvent{this, "onClickBet"}, closeEvent{this, "onClickClose"};
    Event<> minusEvent{this, "onClickMinus"}, addEvent{this, "onClickAdd"};
};

struct WorldCupClaimHelper : ViewHolder {
    Field<Text> gemLabel{this, "gemLabel"};
    Event<> claimEvent{this, "onClaim"}, closeEvent{this, "onClose"};
};
