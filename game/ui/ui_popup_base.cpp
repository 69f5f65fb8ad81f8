#include "game/ui/ui_popup_base.h"

#include "engine/clock.h"
#include "engine/timer.h"
#include "engine/tween.h"
#include "game/content/audio_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(UIPopupMaskController);

void UIPopupMaskController::Show(int alpha) {
    object().setActive(true);
    fadeTo(*background, alpha / 255.0f, 0.5);
}

void UIPopupMaskController::ShowNow(int alpha) {
    object().setActive(true);
    background->setAlpha(alpha / 255.0f);
}

void UIPopupMaskController::SetTransparent() { fadeTo(*background, 0, 0.3); }

void UIPopupMaskController::Hide(bool dontClose) {
    object().setActive(false);
    if (!dontClose) object().destroy();
}

void UIPopupBase::Open() {
    if (state_ != State::Created) return;
    state_ = State::Open;
    openedInFrame = Clock::frame();
    popupAnimator = object().get<Animator>();
    Show();
    AudioManager::Instance().playSound(AudioNames::Popup);
}

void UIPopupBase::Show() {
    UIBase::Show();
    animPlaying = true;
    if (popupAnimator && popupAnimFlag)
        popupAnimator->setTrigger("open");
    else
        ShowOver();
}

void UIPopupBase::ShowOver() {
    if (popupAnimator) popupAnimator->resetTrigger("open");
    animPlaying = false;
}

void UIPopupBase::Close() {
    if (state_ >= State::Closing) return;
    state_ = State::Closing;
    RemoveMask();
    Hide();
}

void UIPopupBase::delayClose() {
    after(*this, 0, [this] { Close(); });
}

void UIPopupBase::Hide() {
    if (popupAnimator)
        popupAnimator->setTrigger("close");
    else
        HideOver();
}

void UIPopupBase::HideOver() {
    if (state_ == State::Closed) return;
    state_ = State::Closed;
    if (popupAnimator) popupAnimator->resetTrigger("close");
    RemoveMask();
    if (destroyImmediately)
        DestroySelf();
    else
        after(*this, 0, [this] { DestroySelf(); });
}

void UIPopupBase::FakeHide(bool hideMask) {
    if (popupAnimator) {
        popupAnimator->setTrigger("fake_close");
    } else {
        object().setScale(0.0f);
        FakeHideOver();
    }
    if (hideMask) HideMask();
}

void UIPopupBase::FakeHideOver() {
    if (popupAnimator) popupAnimator->resetTrigger("fake_close");
}

void UIPopupBase::popup() {
    AudioManager::Instance().playSound(AudioNames::Popup);
    if (popupAnimator)
        popupAnimator->setTrigger("open");
    else
        object().setScale(1.0f);
}

void UIPopupBase::SetMask(UIPopupMaskController* mask) {
    maskController = mask;
    if (mask) mask->Show(backAlpha);
}

void UIPopupBase::RemoveMask() {
    if (maskController) maskController->Hide();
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

bool UIPopupBase::canResponseEscape() const {
    const UIManager& manager = UIManager::Instance();
    return !animPlaying && openedInFrame != Clock::frame() && !manager.interactMask->isForbidTouch() &&
           !manager.netWaitController->isNetWaitingShow() && !UIGuider::Instance().inGuide &&
           object().isShown() && object().parent()->children().back() == &object();
}
