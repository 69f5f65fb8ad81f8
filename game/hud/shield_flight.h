#pragma once

#include <functional>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/object.h"

// Won shields on their way into the row: one appears large in the middle of the screen, sends the others ahead
// and follows them. Each lights an empty place, or breaks when there is none.
class ShieldFlight : public Component {
public:
    static void start(Object& bar, int count, Vec3 end, std::vector<Ref<Object>> emptyPlaces,
                      std::function<void()> onArrived);

private:
    Flow<> lead(int count, std::function<void()> onArrived);
    Flow<> goAhead(int index, double delay);
    Object& createShield();
    Tween fly(Object& shield, double seconds);
    void arrive(int index);

    Vec3 end_{0};
    std::vector<Ref<Object>> emptyPlaces_;
    int flyAudio_ = 0;
};
