#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/token_wheel/token_wheel_activity.h"
#include "game/activities/token_wheel/token_wheel_screen.h"

// The token wheel's screen: a token flies in, the wheel stops on a prize, and that flies into the bag. Leaving
// claims the bag.
class TokenWheelSceneController : public TokenWheelScreen {
public:
    void Open(const TokenWheelActivity& activity);

private:
    // What a turn has brought.
    struct Win {
        int index;
        Shared<Item> item;  // of the wheel before a reset
        bool resetsWheel;
    };

    void refreshWheel();
    void refreshLv();
    void onClickInfo();

    void onClickSpin() override;
    static Flow<> runTokenWheel(Ref<TokenWheelSceneController> screen,
                                ActivityRef<TokenWheelActivity> activity);
    Flow<> playTurn(Win win);
    Flow<> tokenFlyAnim();
    Flow<> rewardShowAnim(Win win);
    Flow<> rewardFlyAnim(Win win);
    Flow<> wheelResetAnim();
    Flow<> upgradeAnim();
    void flash(Object& effect);

    void onClickBack() override;
    Flow<> leave();

    ActivityRef<TokenWheelActivity> _activity;
    std::string claimReason;
    bool _netFlag = false;  // a turn is asked for
    Items rewardItemList;   // won in this visit
    int rewardGainNum = 0;  // of them in the bag
    int token_level = 0;    // that shows
};
