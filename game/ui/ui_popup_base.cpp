/*
 * Runs a popup through its states, from Created over Open and Closing to Closed, and drives the
 * mask behind it. Opening and closing each start a clip whose final call, `ShowOver` or
 * `HideOver`, finishes the step; where no clip can run, the same method is called directly.
 * `HideOver` leads to destruction, at once or with the next frame. `FakeHide` and `popup` stand
 * outside this path and leave the state as it is.
 */
#include "game/ui/ui_popup_base.h"

#include <exception>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/clips.h"
#include "engine/world/timer.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(UIPopupMaskController);

void UIPopupMaskController::Show(int alpha) {
    object().setActive(true);
    // An older fade that still runs would pull the alpha its own way.
    fading.kill();
    fading = fadeTo(*background, alpha / 255.0f, 0.5);
}

void UIPopupMaskController::ShowNow(int alpha) {
    object().setActive(true);
    fading.kill();
    background->setAlpha(alpha / 255.0f);
}

void UIPopupMaskController::SetTransparent() {
    fading.kill();
    fading = fadeTo(*background, 0, 0.3);
}

void UIPopupMaskController::Hide(bool dontClose) {
    object().setActive(false);
    if (!dontClose) object().destroy();
}

// For a permanent one that opens again, perhaps while it is still closing.
void UIPopupBase::MakeAsNew() {
    state_ = State::Created;
    if (auto* animator = object().get<Animator>()) animator->load(animator->clips.get());
    ResetTrigger("close");
    Clips::rest(object());
    // Undoes what `Close` did, but also enables buttons that the screen had disabled itself; its
    // own `Open` has to set those again afterwards.
    for (Button* button : object().allInChildren<Button>()) button->interactable = true;
    if (!std::exchange(fakeHidden, false)) return;
    object().setScale(1.0f);
    object().getOrAdd<Group>().touchable = true;
}

void UIPopupBase::Open() {
    if (IsPermanent && IsClosing()) MakeAsNew();
    // A popup that is already open stays as it is, without a second sound or animation.
    if (state_ != State::Created) return;
    state_ = State::Open;
    // Lets `Hide` skip the animation within this frame, and keeps the key press that opened the
    // popup from closing it.
    openedInFrame = Clock::frame();
    Show();
    if (popupSoundFlag) AudioManager::Instance().playSound(AudioNames::Popup);
}

void UIPopupBase::Show() {
    UIBase::Show();
    animPlaying = true;
    if (!popupAnimFlag || !Animate("open")) ShowOver();
}

void UIPopupBase::ShowOver() {
    ResetTrigger("open");
    animPlaying = false;
}

void UIPopupBase::Close() {
    if (IsClosing()) return;
    // Set before `Hide`, which may run straight through to `HideOver` and Closed.
    state_ = State::Closing;
    for (Button* button : object().allInChildren<Button>())
        button->interactable = false;  // or one buys twice
    RemoveMask();
    Hide();
}

void UIPopupBase::delayClose() {
    after(*this, 0, [this] { Close(); });
}

// One that the player doesn't see would only flash up for its animation.
void UIPopupBase::Hide() {
    // A popup that was loaded but never opened has -1 here and goes without animation too.
    bool seen = !fakeHidden && openedInFrame >= 0 && openedInFrame != Clock::frame();
    if (!seen || !Animate("close")) HideOver();
}

void UIPopupBase::HideOver() {
    // From here the popup is on its way out, even if `Hide` was called without `Close`; that is
    // why the mask is removed here once more.
    if (state_ == State::Closed) return;
    state_ = State::Closed;
    ResetTrigger("close");
    RemoveMask();
    if (destroyImmediately) DestroySelf();
    else
        after(*this, 0, [this] {
            // A permanent popup may have been opened again in the meantime, and then it must stay.
            if (state_ == State::Closed) DestroyReporting();
        });
}

// Whatever a screen's own farewell does, the popup goes.
void UIPopupBase::DestroyReporting() {
    try {
        DestroySelf();
    } catch (const std::exception& error) {
        logError("UIError : {}", error.what());
        LogManager::Instance().logError(ErrorLogType::UI_ERROR, error.what(), object().name());
        // Skips the screen's own override, which has just thrown.
        UIBase::DestroySelf();
    }
}

void UIPopupBase::FakeHide(bool hideMask) {
    // The state stays Open, so the popup still counts in `PopupCount` and for the back key.
    fakeHidden = true;
    object().getOrAdd<Group>().touchable = false;
    if (!Animate("fake_close")) {
        object().setScale(0.0f);
        FakeHideOver();
    }
    if (hideMask) HideMask();
}

void UIPopupBase::FakeHideOver() { ResetTrigger("fake_close"); }

// Doesn't bring back a mask that `FakeHide` has hidden; that takes `ShowMask`.
void UIPopupBase::popup() {
    fakeHidden = false;
    object().getOrAdd<Group>().touchable = true;
    AudioManager::Instance().playSound(AudioNames::Popup);
    object().setScale(1.0f);
    Animate("open");
}

void UIPopupBase::SetMask(UIPopupMaskController* mask) {
    // A permanent popup that is opened while open gets a new mask each time, so the old one has to
    // go.
    RemoveMask();
    maskController = mask;
    if (mask) mask->Show(backAlpha);
}

void UIPopupBase::RemoveMask() {
    if (maskController) maskController->Hide();
    // Makes further calls harmless: closing, `HideOver` and destruction all come through here.
    maskController = nullptr;
}

void UIPopupBase::ShowMask() {
    if (maskController) maskController->Show(145);
}

void UIPopupBase::ShowMaskNow() {
    if (maskController) maskController->ShowNow(180);
}

void UIPopupBase::HideMask() {
    if (maskController) maskController->Hide(true);
}

void UIPopupBase::SetTransparent() {
    if (maskController) maskController->SetTransparent();
}

bool UIPopupBase::canResponseEscape() const {
    const UIManager& manager = UIManager::Instance();
    // Not while the opening animation runs, nor in the frame of the opening.
    return !animPlaying && openedInFrame != Clock::frame() && manager.TakesTouches() && object().isShown() &&
           manager.TopScreen() == this;
}

void UIPopupBase::OnBackKey() {
    if (!logicCanCloseFlag || !canResponseEscape()) return;
    logInfo("{} click escape", object().name());
    Close();
}
