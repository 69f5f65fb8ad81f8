/*
 * Puts the guide views together into steps, opening each view when it is first needed. A tap goes
 * from the mask to a lambda here, which clears away what belongs to the step and then calls the
 * feature. The tap doesn't lower `inGuide`: it stays up until Hide is called or somebody sets it.
 * WeakGuide doesn't raise it at all.
 */
#include "game/ui/guide/ui_guider.h"

#include <utility>

#include "engine/base/log.h"
#include "game/data/table_manager.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/ui_manager.h"

using Tap = GuideMask::Tap;

void UIGuider::GuideCircle(const GuideSpot& spot, const GuideStyle& style, Callback onClick) {
    Guide(GuideHole::Circle, spot, style, std::move(onClick));
}

void UIGuider::GuideRect(const GuideSpot& spot, const GuideStyle& style, Callback onClick) {
    Guide(GuideHole::Rect, spot, style, std::move(onClick));
}

void UIGuider::Guide(GuideHole hole, const GuideSpot& spot, const GuideStyle& style, Callback onClick) {
    inGuide = true;
    bool pointed = style.pointer != GuidePointer::None;
    // The mask has already hidden itself when this runs, so only the pointer is left to remove.
    auto onTap = [this, pointed, onClick = std::move(onClick)] {
        if (!pointed) return;
        GetOrCreateArrowGuide().Hide();
        if (onClick) onClick();
    };
    // With `touchToHide` off no tap ends the step, so the lambda never runs and the step stays
    // until it is hidden from outside.
    GetOrCreateMaskGuide().Show(hole, spot, style.transparentMask,
                                style.touchToHide ? Tap::InHole : Tap::Nothing, std::move(onTap));
    if (pointed) Point(spot, style);
}

void UIGuider::GuideWithTip(const GuideSpot& spot, const GuideTip& tip, const GuideStyle& style,
                            Callback onClick, GuideHole hole) {
    inGuide = true;
    auto onTap = [this, onClick = std::move(onClick)] {
        // The mask hides only itself on a tap; the box with the text goes with the view.
        GetOrCreateMaskGuideWithTip().Hide();
        if (onClick) onClick();
    };
    GuideMaskWithTipController& view = GetOrCreateMaskGuideWithTip();
    // The 0.7 seconds matter only for a tap anywhere, so that a tap meant for the screen before
    // doesn't dismiss the text unread. A tap into the hole counts at once.
    view.Show(hole, spot, style.transparentMask, tip.touchAny ? Tap::Anywhere : Tap::InHole, std::move(onTap),
              0.7);
    // Has to follow Show, which begins with the view's own Hide and would take the box away again.
    view.ShowTip(tip.text, spot, tip.above, tip.showPlayerIcon);
    if (style.pointer != GuidePointer::None) Point(spot, style);
}

void UIGuider::Point(const GuideSpot& spot, const GuideStyle& style) {
    GetOrCreateArrowGuide().Show(spot, style.pointer == GuidePointer::Hand, style.offset, style.scale);
}

void UIGuider::GuideRectDrag(const GuideSpot& spot, Component& dragHandler, bool transparentMask,
                             std::string dragItemTag) {
    inGuide = true;
    GetOrCreateMaskGuide().ShowDrag(spot, dragHandler, transparentMask, std::move(dragItemTag));
}

void UIGuider::WeakGuide(Object& target, Vec2 offset) { GetOrCreateArrowGuide().Show(target, true, offset); }

void UIGuider::GuideDialog(GuideDialogId dialog, bool withoutMask, Callback onOk) {
    int id = static_cast<int>(dialog);
    auto row = TableManager::GetGuideDialogById(id);
    if (!row) {  // without words there is nothing to confirm: the tutorial goes on
        logError("[UIGuider] no dialog {}", id);
        if (onOk) onOk();
        return;
    }
    // Raised only once there is a row, or the back key would wait for a dialog that never appears.
    inGuide = true;
    GetOrCreateDialogGuide().Show(row->content, Vec2(row->x, row->y), withoutMask, std::move(onOk));
}

void UIGuider::SetCustomMask(Object* mask) {
    if (!mask) return;
    // The mask before it is destroyed, as it belongs to the tutorial; handing in the same one
    // again keeps it.
    if (customMask && customMask.get() != mask) customMask->destroy();
    customMask = mask;
    mask->setParent(&UIManager::Instance().GuideNode());
    mask->resetTransform();
    mask->moveToBack();
}

void UIGuider::Hide() {
    // The custom mask is destroyed, while the other views are only hidden and serve again in the
    // next step.
    if (customMask) customMask->destroy();
    if (maskGuide) maskGuide->Hide();
    if (maskGuideWithTip) maskGuideWithTip->Hide();
    if (arrowGuide) arrowGuide->Hide();
    if (dialogGuide) dialogGuide->Hide();
    inGuide = false;
}

// Masks lie behind everything else of the tutorial.
template <class View>
static View& openOnce(Ref<View>& view, bool behind = false) {
    // Also true when a view opened earlier has been destroyed; then a new one is opened.
    if (!view) {
        view = UIManager::Instance().Open<View>();
        // A fresh view is hidden at once, so nothing is seen until its Show gives it content.
        if (view) view->Hide();
        if (view && behind) view->object().moveToBack();
    }
    return view ? *view : standIn<View>();
}

GuideMaskController& UIGuider::GetOrCreateMaskGuide() { return openOnce(maskGuide, true); }
GuideMaskWithTipController& UIGuider::GetOrCreateMaskGuideWithTip() {
    return openOnce(maskGuideWithTip, true);
}
GuideArrowController& UIGuider::GetOrCreateArrowGuide() { return openOnce(arrowGuide); }
GuideDialogController& UIGuider::GetOrCreateDialogGuide() { return openOnce(dialogGuide); }
