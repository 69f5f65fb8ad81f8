#pragma once

#include <string>

#include "game/hud/effects/effect_manager.h"

// A short effect of Effect/Prefab below a node, at a place of the world. It goes by itself.
inline void playBurst(const std::string& effect, Object& parent, Vec3 worldPos, float scale = 1) {
    Object* burst = EffectManager::Instance().getEffectObject("Effect/Prefab/" + effect, &parent);
    if (!burst) return;
    burst->setWorldPosition(worldPos);
    burst->setScale(scale);
    burst->destroyAfter(1.5);
}
