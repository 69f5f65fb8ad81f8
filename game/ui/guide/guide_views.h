#pragma once

#include <functional>
#include <string>

#include "engine/motion/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widgets.h"
#include "game/ui/guide/guide_mask.h"
#include "game/ui/ui_base.h"

// What the tutorial shows, directed by UIGuider. Each view stays on the guide layer, hidden until it is
// needed.

class GuideMaskController : public UIGuideBase {
public:
    void Show(GuideHole hole, const GuideSpot& spot, bool transparent, GuideMask::Tap tap,
              GuideMask::Callback onTap, double anywhereFrom = 0);
    void ShowDrag(const GuideSpot& spot, Component& handler, bool transparent, std::string dragItemTag);
    void Hide() override;

private:
    Field<GuideMask> mask{this, "mask"};
    Field<GuideDragMask> dragMask{this, "dragMask"};
};

// The same with a text in a box, perhaps spoken by the captain.
class GuideMaskWithTipController : public GuideMaskController {
public:
    // So far above the middle of the spot, in units of the world, as the screen has room.
    void ShowTip(const std::string& text, const GuideSpot& spot, float above, bool showPlayerIcon);
    void Hide() override;
    void lateUpdate(float seconds) override;

private:
    void PlaceTip();

    GuideSpot spot;
    float above = 0;
    Field<Object> tipNode{this, "tipNode"};
    Field<Text> contentLabel{this, "contentLabel"};
    Field<Object> playerIcon{this, "playerIcon"};
};

// The hand or the arrow.
class GuideArrowController : public UIGuideBase {
public:
    void Show(const GuideSpot& at, bool handOrArrow, Vec2 offset = Vec2(0), float scale = 1);
    void ShowDrag(const GuideSpot& from, const GuideSpot& to, float scale,
                  bool enableAnim = true);  // a hand that drags, again and again
    void Hide() override;
    void lateUpdate(float seconds) override;

    Field<Object> hand{this, "hand"};  // features turn it, or copy it

private:
    void Begin(Object& pointer, const GuideSpot& from, const GuideSpot& to, Vec2 offset);
    void Place();
    void AnimateHand(bool on);

    GuideSpot from, to;
    float onTheWay = 0;  // from 0 to 1
    Vec2 offset{0};

    Field<Object> handNode{this, "handNode"};
    Field<Object> arrow{this, "arrow"};
    Tween moving;  // the hand comes in, or drags
};

// A text of the captain. With `onOk` it darkens the screen and waits for the player; without, somebody hides
// it.
class GuideDialogController : public UIGuideBase {
public:
    using Callback = std::function<void()>;
    void Show(const std::string& content, Vec2 pos, bool withoutMask = false, Callback onOk = {});

private:
    void Confirm();

    Field<Image> mask{this, "mask"};
    Field<Object> contentObj{this, "contentObj"};
    Field<Text> contentText{this, "contentText"};
    Field<Object> okButton{this, "okButton"};
    Action onOK{this, "OnOK", [this] { Confirm(); }};
    Callback onOkCallback;
};

// A ready-made mask around the spin button, for the first spin.
class CustomGuideMaskController : public Component {
public:
    GuideSpot spot;  // over which the touchable area lies
    std::function<void()> OnClickSpin;

    void lateUpdate(float seconds) override;

private:
    Field<Object> spinArea{this, "spinArea"};
    Action onSpin{this, "OnSpin", [this] {
                      if (OnClickSpin) OnClickSpin();
                  }};
};
