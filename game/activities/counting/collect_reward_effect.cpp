/*
 * Hides two rings at first and, on each pulse, makes them grow and fade together.
 */
#include "game/activities/counting/collect_reward_effect.h"

REGISTER_COMPONENT(CollectRewardEffect);

void CollectRewardEffect::created() {
    solidAperture->object().setActive(false);
    hollowAperture->object().setActive(false);
}

void CollectRewardEffect::startPulse() {
    const float scale = pulseScale;
    for (const auto& [image, endScale] :
         {std::pair(&*solidAperture, scale), std::pair(&*hollowAperture, scale + 1)}) {
        Object& ring = image->object();
        // Ends a pulse that still runs, or its last step would hide the ring in the middle of the
        // new one.
        killTweens(ring);
        ring.setActive(true);
        ring.setScale(0.5f);
        image->setAlpha(1);
        Sequence(ring)
            .append(scaleTo(ring, scale, 0.2))
            .append(scaleTo(ring, endScale, 0.3))
            .join(fadeTo(*image, 0, 0.3))
            .call([&ring] { ring.setActive(false); });
    }
}
