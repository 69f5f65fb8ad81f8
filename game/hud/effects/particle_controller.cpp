/*
 * Switches looping off on creation, since looping particles would not end, and passes their stop
 * on through endCallback.
 */
#include "game/hud/effects/particle_controller.h"

#include "engine/widgets/animator.h"

REGISTER_COMPONENT(ParticleController);

void ParticleController::created() {
    auto* particles = object().get<Particles>();
    if (!particles) return;
    particles->loop = false;
    particles->onStop.listen(*this, [this] { endCallback(); });
}
