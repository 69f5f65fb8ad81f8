/*
 * Places a framed tip beside an icon: it picks the side, shrinks a frame wider than 640 units, and
 * shifts the pivot so that the frame leans away from a near edge.
 */
#include "game/rewards/tips/icon_tip.h"

#include <algorithm>

#include "game/core/device_helper.h"

void IconTip::OpenBeside(Vec3 worldPos, float heightOffset, Vec2 size, bool wishBelow) {
    constexpr float side = 320;
    const float top = std::min(518.0f, DeviceHelper::Instance().getUIScreenSize().y / 2 - 50);
    activeTapToClose(0.5f, false);
    UITipsBase::Open();

    const Vec2 icon = Vec2(worldPos) * 100.0f;
    const float scale = std::min(1.0f, 2 * side / size.x), width = size.x * scale;
    const bool below = icon.y + size.y >= top || (wishBelow && icon.y - size.y > -420);
    // With a width of 640 and the icon at x = 200, the pivot falls from 0.9 to (320 + 200) / 640 =
    // 0.8125, so the frame reaches from -320 to 320.
    float pivot = icon.x + width / 2 >= side ? 0.9f : icon.x - width / 2 <= -side ? 0.1f : 0.5f;
    // A wide frame leans only as far as the opposite edge lets it.
    if (pivot > 0.5f) pivot = std::min(pivot, (side + icon.x) / width);
    else if (pivot < 0.5f) pivot = std::max(pivot, 1 - (side - icon.x) / width);

    rootNode->setLayout({.pivot = {pivot, below ? 1 : 0}, .size = size});
    rootNode->setScale(scale);
    Layout pointer = arrow->layout();
    pointer.offset = {(pivot - 0.5f) * size.x, below ? size.y / 2 : -size.y / 2};
    arrow->setLayout(pointer);
    arrow->setAngles({0, 0, below ? 180 : 0});
    standAt(worldPos + Vec3(0, below ? -heightOffset : heightOffset, 0));
}
