/*
 * Plays the fish's jump, hides it one second later and starts again after a random 3 to 6 seconds,
 * each jump setting the timer for the next.
 */
#include "engine/base/random.h"
#include "engine/widgets/animator.h"
#include "engine/world/timer.h"

// A fish that jumps now and then.
class FishAnimController : public Component {
public:
    void started() override;

private:
    void Jump();
};

void FishAnimController::started() { Jump(); }
REGISTER_COMPONENT(FishAnimController);

void FishAnimController::Jump() {
    object().setActive(true);
    object().getOrAdd<Skeleton>().play("jump");
    // Hiding comes at least two seconds before the next jump, so the two timers don't cross.
    after(*this, 1, [this] { object().setActive(false); });
    after(*this, Random::range(3.0f, 6.0f), [this] { Jump(); });
}
