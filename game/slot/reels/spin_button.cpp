/*
 * Turns touches on a slot machine's button into clicks, a hold time and animator triggers. A press
 * raises `OnClickEvent` and, if the machine can then spin, starts a clock that `update` advances
 * until auto spin begins; lifting the finger or reaching auto spin clears it. `setHandler` must
 * have run for a hold to count, since without a living handler a press is just a click.
 */
#include "game/slot/reels/spin_button.h"

#include "engine/platform/input.h"
#include "engine/widgets/animator.h"
#include "engine/world/timer.h"

REGISTER_COMPONENT(SpinButton);

void SpinButton::showAutoSpinLabel(bool shown) { autoSpinLabel->object().setActive(shown); }

bool SpinButton::IsPointerOverUIObject() { return Input::pointerIsOverUi(); }

void SpinButton::pointerDown(const Pointer&) {
    if (!clickFlag || (_needCheckUI && IsPointerOverUIObject())) return;
    if (!isAuto) playAnim("spin_down");
    OnClickEvent();
    // Asked after the click's listeners have run, so the answer reflects whatever they changed.
    if (handlerLife && handler->CanSpin()) _timeElapsed = 0;
}

void SpinButton::update(float seconds) {
    if (_timeElapsed < 0 || !handlerLife || !handler->CanAutoSpin()) return;
    _timeElapsed += seconds;
    // With 0.3 and 0.6 seconds, a hold of 0.6 gives (0.6 - 0.3) / 0.6, a half full ring.
    if (holdRing) holdRing->setFill((_timeElapsed - click_interval) / anim_interval);
    if (useGradualToAuto && _timeElapsed > click_interval) playAnim("start_auto");
    if (isAuto || _timeElapsed <= click_interval + anim_interval) return;
    playAnim("direct_auto");
    // The button is in its auto state and the hold is forgotten before the machine is called.
    setAuto(true);
    reset();
    handler->AutoSpin();
}

void SpinButton::pointerUp(const Pointer&) {
    const Animator* animator = object().get<Animator>();
    const std::string_view state = animator ? animator->stateName() : "";
    if (state == "spin_start_auto_anim" && !isAuto) playAnim("stop_auto");
    else if (state == "spin_direct_auto" && !isAuto) playAnim("spin_up");
    else resetAnim();  // a quick tap is over before its clip has begun
    reset();
}

void SpinButton::guideClickSpin() {
    playAnim("spin_down");
    OnClickEvent();
    after(*this, 0.1, [this] { playAnim("spin_up"); });
}

void SpinButton::stopAutoSpin() {
    setAuto(false);
    playAnim("stop_auto");
}

void SpinButton::resetAnim() {
    if (currentAnim == "spin_down") playAnim("spin_up");
}

void SpinButton::reset() {
    _timeElapsed = -1;
    if (holdRing) holdRing->setFill(0);
}

void SpinButton::shown() {
    if (!isAuto) return;
    // `playAnim` drops a repeated trigger, so without this the animator would not get direct_auto
    // again.
    currentAnim.clear();
    playAnim("direct_auto");
}

void SpinButton::setAuto(bool on) {
    isAuto = on;
    spinButtonNormal->object().setActive(!on);
    spinButtonPressed->object().setActive(on);
}

void SpinButton::playAnim(std::string_view trigger) {
    if (trigger == currentAnim) return;
    currentAnim = trigger;
    if (Animator* animator = object().get<Animator>()) animator->setTrigger(trigger);
}
