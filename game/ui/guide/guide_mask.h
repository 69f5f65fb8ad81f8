#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/platform/input.h"
#include "engine/widgets/widgets.h"
#include "engine/world/timer.h"
#include "game/ui/guide/guide_spot.h"

// Covers the screen, dark but for a hole with a rim of light. It takes every touch, those in the hole too,
// and decides what they mean.
class GuideMask : public Component {
public:
    using Callback = std::function<void()>;
    enum class Tap { Nothing, InHole, Anywhere };  // what ends the step

    void Show(GuideHole hole, const GuideSpot& spot, bool transparent);
    void SetTap(Tap tap, Callback onTap = {},
                double anywhereFrom = 0);  // seconds until a tap anywhere counts
    void Hide() { object().setActive(false); }
    const Rect& Hole() const { return hole; }

    void lateUpdate(float seconds) override;
    void pointerClick(const Pointer& pointer) override;

protected:
    bool IsInHole(Vec2 screen) const;

private:
    void CutHole();

    Field<Image> shade{this, "shade"};
    Field<Object> roundRim{this, "roundRim"};
    Field<Object> squareRim{this, "squareRim"};

    GuideHole shape = GuideHole::None;
    GuideSpot spot;
    Rect hole;  // what takes the tap, in the units of the mask
    Tap tap = Tap::Nothing;
    Callback onTap;
    Timer anywhereTimer;
};

// Lets a drag through that begins in the hole. While the finger is down the mask itself can't be hit, so that
// what is dragged finds its place below.
class GuideDragMask : public GuideMask {
public:
    void ShowDrag(const GuideSpot& spot, Component& handler, bool transparent, std::string dragItemTag);

    void pointerDown(const Pointer& pointer) override;
    void pointerUp(const Pointer& pointer) override;
    void dragBegin(const Pointer& pointer) override;
    void drag(const Pointer& pointer) override;
    void dragEnd(const Pointer& pointer) override;

private:
    Ref<Component> handler;
};

// Lets every touch through to all that lies below it, and tells of the first one.
class GuideArrowMask : public Component {
public:
    void SetTouchCallback(std::function<void()> callback) { onTouch = std::move(callback); }

    void pointerDown(const Pointer& pointer) override;
    void pointerUp(const Pointer& pointer) override { PassOn(Input::PointerEvent::Up, pointer); }
    void pointerClick(const Pointer& pointer) override { PassOn(Input::PointerEvent::Click, pointer); }

private:
    void PassOn(Input::PointerEvent event, const Pointer& pointer);

    std::function<void()> onTouch;
};
