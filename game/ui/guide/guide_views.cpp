/*
 * Places and animates what the tutorial shows: masks, a tip, a hand or arrow, and a dialog. The
 * views tied to a spot keep it and work out their place anew in lateUpdate, so they follow a
 * moving target and stay put once it is gone. The dialog is placed once, when it is shown.
 */
#include "game/ui/guide/guide_views.h"

#include <algorithm>
#include <glm/common.hpp>
#include <utility>

#include "engine/widgets/clips.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(GuideMaskController);
REGISTER_COMPONENT(GuideMaskWithTipController);
REGISTER_COMPONENT(GuideArrowController);
REGISTER_COMPONENT(GuideDialogController);
REGISTER_COMPONENT(CustomGuideMaskController);

void GuideMaskController::Show(GuideHole hole, const GuideSpot& spot, bool transparent, GuideMask::Tap tap,
                               GuideMask::Callback onTap, double anywhereFrom) {
    // Both masks go first, so a change from drag to tap never leaves two of them up. With NoMask
    // none comes back, and `onTap` is dropped.
    Hide();
    if (hole == GuideHole::NoMask) return;
    mask->Show(hole, spot, transparent);
    mask->SetTap(tap, std::move(onTap), anywhereFrom);
}

void GuideMaskController::ShowDrag(const GuideSpot& spot, Component& handler, bool transparent,
                                   std::string dragItemTag) {
    Hide();
    dragMask->ShowDrag(spot, handler, transparent, std::move(dragItemTag));
}

void GuideMaskController::Hide() {
    mask->Hide();
    dragMask->Hide();
}

void GuideMaskWithTipController::ShowTip(const std::string& text, const GuideSpot& beside, float distance,
                                         bool showPlayerIcon) {
    tipNode->setActive(true);
    spot = beside;
    above = distance;
    PlaceTip();
    playerIcon->setActive(showPlayerIcon);
    Layout place = contentLabel->object().layout();  // beside the picture, or all of the box
    float left = showPlayerIcon ? 140 : 10;
    // The margins are `left` and 10: half their difference shifts the text, and their sum comes
    // off the width. 140 and 10 give 65 and -150; 10 and 10 give 0 and -20.
    place.offset.x = (left - 10) / 2;
    place.size.x = -left - 10;
    contentLabel->object().setLayout(place);
    contentLabel->setText(text);
    UIUtil::popupAnim(*tipNode);
}

void GuideMaskWithTipController::lateUpdate(float) {
    if (!spot.IsGone()) PlaceTip();
}

void GuideMaskWithTipController::PlaceTip() {
    const float wished = object().toLocal(spot.Centre() + Vec3(0, above, 0)).y;
    // How far the tip may move from the middle and still fit. In a view 1000 high a tip of 200 has
    // 400 each way, so a wished 450 becomes 400. The tip must not be higher than the view, because
    // clamp needs its lower bound first.
    const float room = (object().size().y - tipNode->size().y) / 2;
    tipNode->setPosition({0, std::clamp(wished, -room, room), 0});
}

void GuideMaskWithTipController::Hide() {
    GuideMaskController::Hide();
    tipNode->setActive(false);
}

void GuideArrowController::Begin(Object& pointer, const GuideSpot& start, const GuideSpot& end,
                                 Vec2 besideIt) {
    // An old drag would go on writing `onTheWay` and the scale into the new step.
    moving.kill();
    UIGuideBase::Show();
    handNode->setActive(&pointer == handNode.get());
    arrow->setActive(&pointer == arrow.get());
    from = start;
    to = end;
    onTheWay = 0;
    offset = besideIt;
    Place();
}

void GuideArrowController::lateUpdate(float) {
    if (!from.IsGone() && !to.IsGone()) Place();
}

void GuideArrowController::Place() {
    // The way is mixed before it is converted, so both ends may move during a drag. For a pointer
    // at rest both ends are the same spot and `onTheWay` makes no difference.
    const Vec2 at(object().toLocal(glm::mix(from.Centre(), to.Centre(), onTheWay)));
    for (const auto* pointer : {&handNode, &arrow})
        if ((*pointer)->isActive()) (*pointer)->setPosition({at + offset, 0});
}

void GuideArrowController::Show(const GuideSpot& at, bool handOrArrow, Vec2 besideIt, float scale) {
    Begin(handOrArrow ? *handNode : *arrow, at, at, besideIt);
    if (scale != 1) handNode->setScale({scale, scale, 1});
    if (Image* picture = hand->inChildren<Image>()) picture->setAlpha(1);  // a drag may have faded it
    AnimateHand(true);
    hand->setScale(0.0f);
    moving = scaleTo(*hand, 1, 0.3).ease(Ease::OutBack);
}

void GuideArrowController::AnimateHand(bool on) {
    if (Animator* animator = hand->get<Animator>()) animator->setEnabled(on);
    if (!on) Clips::rest(*hand);
}

void GuideArrowController::ShowDrag(const GuideSpot& start, const GuideSpot& end, float scale,
                                    bool enableAnim) {
    Begin(*handNode, start, end, Vec2(0));
    AnimateHand(enableAnim);
    hand->setScale(1.0f);
    Image* picture = hand->inChildren<Image>();
    // Without a picture to fade, the hand just rests at the start, where Begin has put it.
    if (!picture) return;

    handNode->setScale(scale);
    picture->setColor({1, 1, 1, 0});
    // One round takes 2 seconds: 0.3 to press, 1 to travel, 0.2 to lift and 0.5 of rest; each
    // `join` runs along with the step before it. The tween changes only `onTheWay`, and lateUpdate
    // turns that into a position. The jump back to 0 comes while the picture is faded out, so it
    // isn't seen.
    moving = Sequence(*this)
                 .append(scaleTo(*handNode, scale * 0.9f, 0.3))
                 .join(fadeTo(*picture, 1, 0.2))
                 .append(valueTo(*this, 0, 1, 1, [this](float way) { onTheWay = way; }))
                 .append(scaleTo(*handNode, scale, 0.2))
                 .join(fadeTo(*picture, 0, 0.2))
                 .wait(0.5)
                 .call([this] { onTheWay = 0; })
                 .asTween()
                 .loop();
}

void GuideArrowController::Hide() {
    // The drag loops without end, so it has to be stopped here.
    moving.kill();
    UIGuideBase::Hide();
}

void GuideDialogController::Show(const std::string& content, Vec2 pos, bool withoutMask, Callback onOk) {
    UIGuideBase::Show();
    onOkCallback = std::move(onOk);
    contentText->setText(content);
    Layout place = contentObj->layout();
    place.offset = pos;
    contentObj->setLayout(place);
    mask->setColor({0, 0, 0, withoutMask ? 0 : 145 / 255.0f});
    // Without `onOk` there is neither mask nor button, whatever `withoutMask` says. With it,
    // `withoutMask` only makes the mask transparent; it stays active.
    mask->object().setActive(onOkCallback != nullptr);
    okButton->setActive(onOkCallback != nullptr);
}

void CustomGuideMaskController::lateUpdate(float) {
    // Until somebody sets `spot`, it has no target but counts as everywhere, so the area covers
    // the whole object.
    if (spot.IsGone()) return;
    const Rect area = spot.In(object());
    spinArea->setPosition({area.centre(), 0});
    spinArea->setSize(area.size());
}

void GuideDialogController::Confirm() {
    // Hidden first, with the callback taken out before it runs, so that it can show the next
    // dialog in this same view.
    Hide();
    if (auto callback = std::exchange(onOkCallback, nullptr)) callback();
}
