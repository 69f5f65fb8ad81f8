/*
 * Shows short messages over the game in four kinds that share one path: a static call fills in
 * defaults or looks for a tip of the same class, UIManager creates the screen, and the screen's
 * own `Open` sets its text, size or place. Three of them ask for closing by a tap, and timers can
 * close these too; the rising line runs a sequence of tweens and closes itself at the end.
 */
#include "game/ui/tips.h"

#include <algorithm>
#include <utility>

#include "engine/motion/tween.h"
#include "engine/world/timer.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CommonTextTipController);
REGISTER_COMPONENT(SmallTipController);
REGISTER_COMPONENT(TextTipsController);
REGISTER_COMPONENT(TipsController);

void CommonTextTipController::createAndPopup(Vec3 pos, std::string text, float closeTime) {
    UIManager& manager = UIManager::Instance();
    // As long as one still exists, a new request is dropped together with its text and place.
    if (!manager.ExistsUI<CommonTextTipController>())
        manager.Open<CommonTextTipController>(pos, std::move(text), closeTime);
}

void CommonTextTipController::Open(Vec3 pos, std::string text, float closeTime) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    textLabel->setText(std::move(text));
    if (closeTime > 0.5f) after(*this, closeTime, [this] { Close(); });

    // The bubble leans away from the edges of the screen, and its arrow goes on pointing at the spot.
    Layout bubble = rootNode->layout();
    Layout tip = arrow->layout();
    bubble.pivot.x = 0.5f;
    // A world unit counts as 100 units of the layout, and the bubble as 220 to each side. At pos.x
    // = 1 the right side would reach 320, so the pivot goes to 0.9. That shifts the bubble left by
    // 0.4 of 440, which is 176, and the arrow moves right by as much.
    if (pos.x * 100 + 220 >= 320) {
        bubble.pivot.x = 0.9f;
        tip.offset.x = 176;
    } else if (pos.x * 100 - 220 <= -320) {
        bubble.pivot.x = 0.1f;
        tip.offset.x = -176;
    }
    // A parent 960 high gives 480 - 50 = 430, so a spot at pos.y = 3.2 (320 + 120 = 440) gets its
    // bubble below it.
    float top = std::min(518.0f, object().parent()->size().y / 2 - 50);  // lower on a tablet
    bool below = pos.y * 100 + 120 >= top;
    bubble.pivot.y = below ? 1 : 0;
    tip.offset.y = below ? 60 : -60;
    rootNode->setLayout(bubble);
    arrow->setLayout(tip);
    arrow->setScale({1, below ? -1 : 1, 1});
    standAt(pos + Vec3(0, below ? -0.3f : 0.3f, 0));
}

void SmallTipController::createAndPopup(std::string content, Vec3 pos, bool autoClose, Vec2 size) {
    if (size == Vec2(0)) size = Vec2(400, 200);
    UIManager& manager = UIManager::Instance();
    if (!manager.ExistsUI<SmallTipController>())
        manager.Open<SmallTipController>(std::move(content), pos, autoClose, size);
}

void SmallTipController::Open(std::string content, Vec3 pos, bool autoClose, Vec2 size) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    rootNode->setSize(size);
    contentLabel->object().setSize(size - Vec2(40, 20));
    contentLabel->setText(std::move(content));
    standAt(pos);
    if (autoClose) after(*this, 2.5, [this] { Close(); });
}

void TextTipsController::createAndPopup(std::string content, Vec3 pos) {
    UIManager::Instance().Open<TextTipsController>(std::move(content), pos);
}

void TextTipsController::showBlackTips(std::string content, Vec3 pos) {
    // Closing comes first, or the new line would be closed along with the old one.
    UIManager::Instance().CloseUI<TextTipsController>();
    createAndPopup(std::move(content), pos);
}

void TextTipsController::Open(std::string content, Vec3 pos) {
    UITipsBase::Open();
    contentLabel->setText(std::move(content));
    object().setWorldPosition({0, pos.y + 1, 0});
    // Starts from nothing so that the first tween can grow it. The whole run takes 0.13 + 0.9 +
    // 0.5 + 0.3 = 1.83 seconds.
    object().setScale(0.0f);
    Sequence(*this)
        .append(scaleTo(object(), 1, 0.13))
        .append(moveYTo(object(), 162, 0.9).relative())
        .wait(0.5)
        .append(fadeTo(*contentLabel, 0, 0.3))
        .call([this] { Close(); });
}

void TipsController::createAndPopup(std::string content, Vec2 size, int fontSize) {
    // Only the width tells whether a size was given: (0, 300) becomes 418 by 242 as well.
    UIManager::Instance().Open<TipsController>(std::move(content), size.x == 0 ? Vec2(418, 242) : size,
                                               fontSize == 0 ? 34 : fontSize);
}

void TipsController::Open(std::string content, Vec2 size, int fontSize) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    background->setSize(size);
    contentLabel->fontSize = static_cast<float>(fontSize);
    contentLabel->setText(std::move(content));
    after(*this, 3, [this] { Close(); });
}
