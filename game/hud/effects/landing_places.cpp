#include "game/hud/effects/landing_places.h"

#include <glm/common.hpp>

#include "game/core/device_helper.h"
#include "game/core/not_built.h"
#include "game/hud/effects/effect_manager.h"

Object* LandingPlaces::coins() {
    notBuilt(Feature::TopBar);
    return nullptr;
}

Object* LandingPlaces::stars() {
    notBuilt(Feature::TopBar);
    return nullptr;
}

Object* LandingPlaces::spins() {
    notBuilt(Feature::Slot);
    return nullptr;
}

Object* LandingPlaces::pet() {
    notBuilt(Feature::Slot);
    return nullptr;
}

std::optional<Vec3> LandingPlaces::entrance(int) {
    notBuilt(Feature::TopBar);
    return {};
}

Vec3 LandingPlaces::of(const Object& counter) {
    const Vec2 corner = DeviceHelper::Instance().getUIScreenSize() / 200.0f;
    return {glm::clamp(Vec2(EffectManager::placeOf(counter)), -corner, corner), 0};
}
