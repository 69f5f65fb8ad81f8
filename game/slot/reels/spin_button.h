#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/widgets.h"

// What the spin button needs of its slot machine.
class SpinHandler {
public:
    virtual bool CanSpin() const = 0;      // the player can pay for one more
    virtual bool CanAutoSpin() const = 0;  // and may hold the button
    virtual void AutoSpin() = 0;

protected:
    ~SpinHandler() = default;
};

// The button of a slot machine: a press is told at once, and holding it turns auto spin on. The animator on
// its object gets the triggers spin_down, spin_up, start_auto, direct_auto and stop_auto.
class SpinButton : public Component {
public:
    template <class Handler>
    void setHandler(Handler& machine) {
        handler = &machine;
        handlerLife = machine;
    }
    Signal<> OnClickEvent;

    void setClickEnabled(bool enabled) { clickFlag = enabled; }
    void SetCheckUI(bool check) { _needCheckUI = check; }
    void showAutoSpinLabel(bool shown);

    void guideClickSpin();  // a press that the tutorial makes
    void stopAutoSpin();
    void resetAnim();  // lets it up, when the finger's leaving can't be heard any more
    void reset();      // forgets the hold

    // Its pictures, for whoever dresses it. The pressed one shows during auto spin.
    Field<Image> spinBack{this, "spinBack"};
    Field<Image> spinFront{this, "spinFront"};
    Field<Image> spinButtonNormal{this, "spinButtonNormal"};
    Field<Image> spinButtonPressed{this, "spinButtonPressed"};
    Field<Image> autoSpinLabel{this, "autoSpinLabel"};

    void shown() override;
    void pointerDown(const Pointer&) override;
    void pointerUp(const Pointer&) override;
    void update(float seconds) override;

private:
    static bool IsPointerOverUIObject();
    void playAnim(std::string_view trigger);
    void setAuto(bool on);

    OptionalField<Image> holdRing{this, "holdRing"};              // fills while the button is held
    Setting<float> click_interval{this, "click_interval", 0.3f};  // seconds in which a press is still a tap
    Setting<float> anim_interval{this, "anim_interval", 0.6f};    // and from there to auto spin
    Setting<bool> useGradualToAuto{this, "useGradualToAuto", true};

    SpinHandler* handler = nullptr;
    Owner handlerLife;
    float _timeElapsed = -1;  // of the hold; -1 without one
    bool isAuto = false;
    bool clickFlag = true;
    bool _needCheckUI = true;
    std::string currentAnim;
};
