#include "game/ui/guide/guide_views.h"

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

void GuideMaskWithTipController::ShowTip(const std::string& text, Vec3 at, bool showPlayerIcon) {
    tipNode->setActive(true);
    tipNode->setWorldPosition(at);
    playerIcon->setActive(showPlayerIcon);
    Layout place = contentLabel->object().layout();  // beside the picture, or all of the box
    float left = showPlayerIcon ? 140 : 10;
    place.offset.x = (left - 10) / 2;
    place.size.x = -left - 10;
    contentLabel->object().setLayout(place);
    contentLabel->setText(text);
    UIUtil::popupAnim(*tipNode);
}

void GuideMaskWithTipController::Hide() {
    GuideMaskController::Hide();
    tipNode->setActive(false);
}

void GuideArrowController::Place(Object& pointer, Vec3 at, Vec2 offset) {
    moving.kill();
    UIGuideBase::Show();
    handNode->setActive(&pointer == handNode.get());
    arrow->setActive(&pointer == arrow.get());
    pointer.setPosition(object().toLocal(at) * Vec3(1, 1, 0) + Vec3(offset, 0));
}

void GuideArrowController::Show(Vec3 at, bool handOrArrow, Vec2 offset, float scale) {
    Place(handOrArrow ? *handNode : *arrow, at, offset);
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

void GuideArrowController::ShowDrag(Vec3 from, Vec3 to, float scale, bool enableAnim) {
    Place(*handNode, from, Vec2(0));
    AnimateHand(enableAnim);
    hand->setScale(1.0f);
    Image* picture = hand->inChildren<Image>();
    if (!picture) return;

    Vec3 start = handNode->position();
    Vec3 end = object().toLocal(to) * Vec3(1, 1, 0);
    handNode->setScale(scale);
    picture->setColor({1, 1, 1, 0});
    moving = Sequence(*this)
                 .append(scaleTo(*handNode, scale * 0.9f, 0.3))
                 .join(fadeTo(*picture, 1, 0.2))
                 .append(moveTo(*handNode, end, 1))
                 .append(scaleTo(*handNode, scale, 0.2))
                 .join(fadeTo(*picture, 0, 0.2))
                 .wait(0.5)
                 .call([this, start] { handNode->setPosition(start); })
                 .asTween()
                 .loop();
}

void GuideArrowController::Hide() {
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
    mask->object().setActive(onOkCallback != nullptr);
    okButton->setActive(onOkCallback != nullptr);
}

void GuideDialogController::Confirm() {
    Hide();
    if (auto callback = std::exchange(onOkCallback, nullptr)) callback();
}
