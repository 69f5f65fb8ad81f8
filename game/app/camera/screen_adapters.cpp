/*
 * Fits camera and views to the screen's shape, mostly through an Adapt that is handed to
 * Screen::fit. CameraAdapter works out how much smaller the world shows, and SceneUIAdapter reads
 * that ratio from the main camera, so the camera has to be adapted first.
 */
#include "game/app/camera/screen_adapters.h"

#include <algorithm>

#include "engine/app.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "game/core/device_helper.h"

REGISTER_COMPONENT(CameraAdapter);
REGISTER_COMPONENT(SceneUIAdapter);
REGISTER_COMPONENT(SafeAreaAdapter);
REGISTER_COMPONENT(PadAdapter);

void CameraAdapter::created() {
    Screen::fit(*this, [this] { Adapt(); });
}

void CameraAdapter::Adapt() {
    constexpr float DevWidth = 6.4f, DevHeight = 11.36f;  // the design, in units of the world

    const float shape = Screen::size().y / Screen::size().x;
    const float shownShape = std::min(shape, Canvas::longestShape);
    const float band = (1 - shownShape / shape) / 2;
    // On a screen shaped 1.5 the height decides: 11.36 / 2 = 5.68, ratio 1. Shaped 2, if that is
    // not beyond the longest shape, the width does: 6.4 * 2 / 2 = 6.4, ratio 0.8875.
    const float halfHeight = std::max(DevHeight, DevWidth * shownShape) / 2;
    _scaleRatio = DevHeight / 2 / halfHeight;

    Camera& camera = object().getOrAdd<Camera>();
    camera.view = Rect{{0, band}, {1, 1 - band}};
    camera.halfHeight = halfHeight;
}

void SceneUIAdapter::started() {
    Screen::fit(*this, [this] { Adapt(); });
}

void SceneUIAdapter::Adapt() {
    const Camera* camera = Camera::main();
    if (const auto* adapter = camera ? camera->object().get<CameraAdapter>() : nullptr)
        object().setScale({adapter->GetScaleRatio(), adapter->GetScaleRatio(), 1});
}

void SafeAreaAdapter::created() {
    object().setPosition(object().position() +
                         Vec3(DeviceHelper::Instance().getSafeAreaOffset(direction), 0));
}

void PadAdapter::created() {
    _designed = object().layout();
    Screen::fit(*this, [this] { Adapt(); });
}

void PadAdapter::Adapt() {
    const float scale = DeviceHelper::Instance().IsPad() ? PadScale.get() : 1;
    object().setScale({scale, scale, 1});
    if (!fills) return;
    // Starting from the designed layout keeps a second call from dividing a height already
    // divided.
    object().setLayout(_designed);
    object().setSize(object().size() / Vec2(1, scale));
}
