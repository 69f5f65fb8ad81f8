#pragma once

#include "engine/motion/flow.h"
#include "game/activities/token_wheel/token_wheel_holders.h"
#include "game/data/records/item.h"
#include "game/ui/ui_popup_base.h"

class RewardItemController;

// What the open and the locked token wheel share: a wheel that comes down on its ropes, and goes up again.
class TokenWheelScreen : public UIPopupBase {
public:
    void update(float seconds) override;

protected:
    void begin();
    virtual void onClickSpin() = 0;  // after the button's press
    virtual void onClickBack() = 0;

    void showPrizes(const Items& prizes, bool withAmounts);
    static RewardItemController& createRewardItem(Object& parent, const Shared<Item>& item);
    void refreshTokens();

    Flow<> enterAnim();
    Flow<> lowerWheel(double secondsBetweenPrizes);
    Flow<> exitAnim(bool canvasFade);

    TokenWheelSceneHelper& view() const { return *view_; }
    bool isLeaving = false;  // its buttons and the back key are over

private:
    void pressButton();
    float hiddenY() const;

    Ref<TokenWheelSceneHelper> view_;
    Tween _buttonSeq;
    float buttonOY = 0;
    float _centerOriginY = 0;
};

// The wheel to look at while no token wheel runs. Its button only rattles the lock.
class TokenWheelLockSceneController : public TokenWheelScreen {
public:
    void Open(const Items& prizes);

private:
    void onClickSpin() override;
    void onClickBack() override { run(*this, leave()); }
    Flow<> leave();

    Timer rattling;
};
