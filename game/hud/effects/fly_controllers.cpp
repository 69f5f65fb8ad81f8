/*
 * Aims a stream of particles at a counter and reports when it has ended. The speed of the
 * particles stays fixed, so the distance is met by changing how long they live. A holder has to be
 * set before `Show`, which aims, plays, and destroys the object once the particles report their
 * end.
 */
#include "game/hud/effects/fly_controllers.h"

#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/world/timer.h"
#include "game/content/audio_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/landing_places.h"
#include "game/hud/effects/particle_controller.h"

REGISTER_COMPONENT(EffectFlyCoinController);
REGISTER_COMPONENT(EffectFlySpinController);

EffectFlyController::EffectFlyController(float standardDist, std::string_view sound)
    : StandardDist(this, "StandardDist", standardDist), _sound(sound) {}

void EffectFlyController::SetProperRotation() {
    const Object* holder = customHolder ? customHolder.get() : usualHolder();
    if (_rotationSet || !holder) return;
    _rotationSet = true;

    const Vec3 end = LandingPlaces::of(*holder);
    const Vec2 way = end - object().worldPosition();
    // Zero degrees is straight down, as in the template. A counter to the right has an atan2 of 90
    // and turns it by 90; one straight above has 0 and turns it by 180.
    particle->object().setAngles({0, 0, 180 - glm::degrees(std::atan2(way.x, way.y))});
    // With a standard of 10.8 and 0.68 seconds, a counter 5.4 away gives 0.34. The lower bound
    // keeps a zero setting from becoming the divisor.
    const float life = glm::length(way) / std::max(StandardDist.get(), 0.01f) * StandardLifeTime;
    particle->lifeMin = life - 0.02f;
    particle->lifeMax = life + 0.02f;

    if (!landing) return;
    landing->object().setWorldPosition(end);
    after(*this, life, [this] { landing->play(); });
}

Finish EffectFlyController::Show() {
    const Finish finish;
    const auto end = [this, finish] {
        object().destroy();
        finish.reach();
    };
    if (!particle) {
        end();
        return finish;
    }
    particle->object().getOrAdd<ParticleController>().endCallback.listen(*this, end);
    // Aiming comes before playing, so that the first particles already have their direction and
    // life.
    SetProperRotation();
    object().setActive(true);
    particle->object().setActive(true);
    particle->play();
    AudioManager::Instance().playEffectSound(_sound);
    return finish;
}

EffectFlyCoinController::EffectFlyCoinController() : EffectFlyController(10.8f, AudioNames::CoinFly) {}
Object* EffectFlyCoinController::usualHolder() const { return LandingPlaces::coins(); }

EffectFlySpinController::EffectFlySpinController() : EffectFlyController(5.86f, AudioNames::CollectSpin) {}
Object* EffectFlySpinController::usualHolder() const { return LandingPlaces::spins(); }
