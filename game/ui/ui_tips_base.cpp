#include "game/ui/ui_tips_base.h"

#include "engine/camera.h"
#include "engine/object.h"
#include "engine/timer.h"
#include "engine/widgets.h"

void UITipsBase::activeTapToClose(float closeTime, bool tapAnyWhere) {
    tapToClose = true;
    canCloseTime = closeTime;
    tapAnyWhereToClose = tapAnyWhere;
}

void UITipsBase::Open() {
    Show();
    if (tapToClose) AddCloseButton();
    popupAnimator = object().get<Animator>();
    if (popupAnimator)
        popupAnimator->setTrigger("open");
    else
        ShowOver();
}

void UITipsBase::ShowOver() {
    if (popupAnimator) popupAnimator->resetTrigger("open");
}

void UITipsBase::Close() {
    if (popupAnimator)
        popupAnimator->setTrigger("close");
    else
        HideOver();
}

void UITipsBase::delayClose() {
    after(*this, 0, [this] { Close(); });
}

void UITipsBase::HideOver() {
    if (popupAnimator) popupAnimator->resetTrigger("close");
    DestroySelf();
}

// A button as large as the screen wherever the tip stands.
void UITipsBase::AddCloseButton() {
    Object& area = Object::create("closeButton", &object());
    if (Canvas* canvas = object().inParents<Canvas>()) area.setSize(canvas->size() * 2.0f);
    area.add<Touchable>();
    Button& button = area.add<Button>();
    button.press = false;
    button.onClick.listen(*this, [this] {
        if (canClose) Close();
    });
    if (!tapAnyWhereToClose) area.moveToBack();

    if (canCloseTime <= 0) return;
    canClose = false;
    after(*this, canCloseTime, [this] { canClose = true; });
}
