#pragma once

#include "engine/widgets/animator.h"
#include "game/hud/effects/finish.h"

// A burst of particles that streams from where it stands to a counter. The template's particles fly downwards,
// all at the speed that takes them over the standard distance in the standard life.
class EffectFlyController : public Component {
public:
    void setHolder(Object* holder) { customHolder = holder; }  // where it lands; none: on its usual counter
    void SetProperRotation();                                  // aims it, once
    Finish Show();                                             // its object is gone by then

protected:
    EffectFlyController(float standardDist, std::string_view sound);
    virtual Object* usualHolder() const = 0;

private:
    Field<Particles> particle{this, "particle"};
    OptionalField<Particles> landing{this, "landing"};  // sparks on the counter, while the stream arrives
    Setting<float> StandardLifeTime{this, "StandardLifeTime", 0.68f};
    Setting<float> StandardDist;
    std::string_view _sound;
    bool _rotationSet = false;
    Ref<Object> customHolder;
};

// Coins, which land on the top bar.
class EffectFlyCoinController : public EffectFlyController {
public:
    EffectFlyCoinController();

private:
    Object* usualHolder() const override;
};

// Spins and all the rest, which land on the slot.
class EffectFlySpinController : public EffectFlyController {
public:
    EffectFlySpinController();

private:
    Object* usualHolder() const override;
};
