#pragma once

#include <fmt/format.h>

#include "engine/drawing/screen.h"
#include "game/hud/effects/effect_manager.h"
#include "tests/running_game.h"

// Taps that hit the same thing on every shape of screen, whatever covers it.
inline bool tapPlace(Vec3 world) {
    const Vec2 size = Screen::size(), fromMiddle = Vec2(world) * size.x / 6.4f;
    return RunningGame::command(
        fmt::format("tap {:.0f} {:.0f}", size.x / 2 + fromMiddle.x, size.y / 2 - fromMiddle.y));
}
inline bool tapPlaceOf(const Object& node) { return tapPlace(EffectManager::placeOf(node)); }
inline bool tapPlaceOf(std::string_view name) {
    const Object* node = Object::findShown(name);
    return node && tapPlaceOf(*node);
}
