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

void CameraAdapter::update(float) {
    if (Screen::size() != _adaptedTo) Adapt();
}

void CameraAdapter::Adapt() {
    constexpr float DevWidth = 6.4f, DevHeight = 11.36f;  // the design, in units of the world
    constexpr float longestShape = 2436.0f / 1125;

    _adaptedTo = Screen::size();
    const float shape = _adaptedTo.y / _adaptedTo.x, shownShape = std::min(shape, longestShape);
    const float band = (1 - shownShape / shape) / 2;
    const float halfHeight = std::max(DevHeight, DevWidth * shownShape) / 2;
    _scaleRatio = DevHeight / 2 / halfHeight;

    Camera& camera = object().getOrAdd<Camera>();
    camera.view = Rect{{0, band}, {1, 1 - band}};
    camera.halfHeight = halfHeight;
}

void SceneUIAdapter::started() {
    const Camera* camera = Camera::main();
    if (const auto* adapter = camera ? camera->object().get<CameraAdapter>() : nullptr)
        object().setScale({adapter->GetScaleRatio(), adapter->GetScaleRatio(), 1});
}

void SafeAreaAdapter::created() {
    object().setPosition(object().position() +
                         Vec3(DeviceHelper::Instance().getSafeAreaOffset(direction), 0));
}

void PadAdapter::update(float) {
    const bool isPad = Screen::size().y / Screen::size().x <= DeviceHelper::STANDARD_PAD_WIDTH_HEIGHT_RATIO;
    if (std::exchange(_isPad, isPad) == isPad) return;
    const float scale = isPad ? PadScale.get() : 1;
    object().setScale({scale, scale, 1});
}
