/*
 * Puts a level's state on the screen and takes the player's button presses. State comes in through
 * the public calls, such as showNewAttempt for a fresh try and showTime for the countdown, while
 * presses arrive through the four events. OnItemChanged and refreshGemNum are kept for the gem
 * count. Three nodes are public so that code outside the class can reach them.
 */
#pragma once

#include "engine/widgets/widgets.h"
#include "game/ui/ui_base.h"

// Forward declarations are enough here, because this header only uses these types by reference.
class PlayController;
class SaveTheDogActivity;
struct ItemChangeEventParam;

// The screen over a level: its number, the countdown, the gems, and the buttons home, again, hint and skip.
class PlayUIController : public UISceneBase {
public:
    static Ref<PlayUIController> createAndPop(PlayController& controller, const SaveTheDogActivity& activity);
    void Open(PlayController& controller, const SaveTheDogActivity& activity);

    void showNewAttempt(int level, int seconds);
    void offerHelp(int failures, bool lineShows);  // a line that shows isn't sold
    void showTextTip(std::string text);            // none for an empty one
    void stopHint();
    void stopSkip();
    void showRunning(bool running);
    void showTime(float left, int seconds);
    void showResult(bool won);

    Field<Object> uiBottom{this, "uiBottom"};  // no line is drawn above it
    Field<Object> gemIcon{this, "gemIcon"};
    Field<Object> guideHand{this, "guideHand"};

private:
    void refreshGemNum(int gems, bool animate);
    void OnItemChanged(const ItemChangeEventParam& change);

    Field<Object> lockNode{this, "lockNode"};
    Field<Object> clock{this, "clock"};
    Field<Image> clockFace{this, "clockFace"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> levelLabel{this, "levelLabel"};
    Field<Object> winTip{this, "winTip"};
    Field<Object> failedTip{this, "failedTip"};
    Field<Text> costGemLabel1{this, "costGemLabel1"};
    Field<Text> costGemLabel2{this, "costGemLabel2"};
    Field<Text> gemLabel{this, "gemLabel"};
    Field<Object> textTipNode{this, "textTipNode"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Object> tipGuideHand{this, "tipGuideHand"};
    Field<Object> skipGuideHand{this, "skipGuideHand"};
    // The strings of these two buttons differ from the member names, so renaming a member does not
    // rename what it is looked up by.
    Field<Button> tipButton{this, "TipBtn"};
    Field<Button> skipButton{this, "SkipBtn"};
    Event<> homeEvent{this, "onClickHome"};
    Event<> againEvent{this, "onClickAgain"};
    Event<> tipEvent{this, "onClickTip"};
    Event<> skipEvent{this, "onClickSkip"};

    int originGems = 0;
};
