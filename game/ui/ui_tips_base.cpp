/*
 * Opens and closes a small tip that the player may tap away. `Open` reads the tap settings once,
 * so `activeTapToClose` has to come before it. Where `Animate` returns false, `ShowOver` or
 * `HideOver` is called directly, so that a tip still gets to its end, where `HideOver` destroys
 * it.
 */
#include "game/ui/ui_tips_base.h"

#include <utility>

#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/widgets.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"

void UITipsBase::activeTapToClose(float closeTime, bool tapAnyWhere) {
    tapToClose = true;
    canCloseTime = closeTime;
    tapAnyWhereToClose = tapAnyWhere;
}

void UITipsBase::Open() {
    Show();
    if (tapToClose) AddCloseButton();
    if (!Animate("open")) ShowOver();
}

void UITipsBase::standAt(Vec3 worldPos) {
    object().setWorldPosition(worldPos);
    Screen::fit(*this, [this, opens = true]() mutable {
        // Passes over the first call, which only clears `opens`, and closes the tip on the next.
        if (!std::exchange(opens, false)) Close();
    });
}

void UITipsBase::ShowOver() { ResetTrigger("open"); }

void UITipsBase::Close() {
    if (!Animate("close")) HideOver();
}

void UITipsBase::onClickClose() {
    if (canClose) Close();
}

void UITipsBase::delayClose() {
    after(*this, 0, [this] { Close(); });
}

void UITipsBase::HideOver() {
    ResetTrigger("close");
    DestroySelf();
}

// A button as large as the screen wherever the tip stands.
void UITipsBase::AddCloseButton() {
    Object& area = Object::create("closeButton", &object());
    if (Canvas* canvas = object().inParents<Canvas>()) area.setSize(canvas->size() * 2.0f);
    area.add<Touchable>();
    Button& button = area.add<Button>();
    button.press = false;
    button.onClick.listen(*this, [this] { onClickClose(); });
    if (!tapAnyWhereToClose) area.moveToBack();

    if (canCloseTime <= 0) return;
    // The back key goes through `onClickClose` too, so it has to wait for this timer as well.
    canClose = false;
    after(*this, canCloseTime, [this] { canClose = true; });
}
