#pragma once

#include <functional>
#include <string>

#include "engine/world/object.h"
#include "game/core/singleton.h"
#include "game/ui/guide/guide_spot.h"
#include "game/ui/guide/guide_step.h"

class GuideMaskController;
class GuideMaskWithTipController;
class GuideArrowController;
class GuideDialogController;

// How a step shows. What is left out has these values:
//   UIGuider::Instance().GuideCircle(*starNode, {.pointer = GuidePointer::Hand}, [this] { openShop(); });
struct GuideStyle {
    GuidePointer pointer = GuidePointer::None;
    Vec2 offset{0};           // of the pointer, in canvas units
    float scale = 1;          // of the pointer
    bool touchToHide = true;  // a tap into the hole ends the step
    bool transparentMask = false;
};

struct GuideTip {
    std::string text;
    float above = 0;        // the middle of the spot, in units of the world
    bool touchAny = false;  // a tap anywhere ends the step
    bool showPlayerIcon = false;
};

// Directs the tutorial: a dark mask with a hole over what the player should touch, a pointer, tips and
// dialogs. A feature shows its step, and calls `Hide` when the step is over.
class UIGuider : public Singleton<UIGuider> {
public:
    using Callback = std::function<void()>;

    // The player taps into the hole: the mask and the pointer go, then `onClick` runs. Steps without a
    // pointer never call it.
    void GuideCircle(const GuideSpot& spot, const GuideStyle& style = {}, Callback onClick = {});
    void GuideRect(const GuideSpot& spot, const GuideStyle& style = {}, Callback onClick = {});
    void Guide(GuideHole hole, const GuideSpot& spot, const GuideStyle& style = {}, Callback onClick = {});

    // The same with a text beside it; it calls `onClick` with and without a pointer.
    void GuideWithTip(const GuideSpot& spot, const GuideTip& tip, const GuideStyle& style = {},
                      Callback onClick = {}, GuideHole hole = GuideHole::Circle);

    // Only a drag that begins in the hole gets through, to `dragHandler`.
    void GuideRectDrag(const GuideSpot& spot, Component& dragHandler, bool transparentMask = false,
                       std::string dragItemTag = "Untagged");

    void WeakGuide(Object& target, Vec2 offset = Vec2(0));  // the hand alone; the player may do anything
    void GuideDialog(GuideDialogId dialog, bool withoutMask = false, Callback onOk = {});
    void SetCustomMask(Object* mask);  // a ready-made one, which belongs to the tutorial from here on

    void Hide();  // all of it

    // A step shows: the back key and the scenes wait.
    bool inGuide = false;
    void setInGuide(bool flag) { inGuide = flag; }

    bool guideMoreBetOver = false;  // the next spin tells the server that the player has seen the bet tip

    GuideMaskController& GetOrCreateMaskGuide();
    GuideMaskWithTipController& GetOrCreateMaskGuideWithTip();
    GuideArrowController& GetOrCreateArrowGuide();
    GuideDialogController& GetOrCreateDialogGuide();

private:
    void Point(const GuideSpot& spot, const GuideStyle& style);

    Ref<Object> customMask;
    Ref<GuideMaskController> maskGuide;
    Ref<GuideMaskWithTipController> maskGuideWithTip;
    Ref<GuideArrowController> arrowGuide;
    Ref<GuideDialogController> dialogGuide;
};
