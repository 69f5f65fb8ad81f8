#pragma once

#include "engine/base/signal.h"
#include "engine/world/component.h"

// Lets the particles of its object play once, and tells when the last of them is gone.
class ParticleController : public Component {
public:
    Signal<> endCallback;

    void created() override;
};
