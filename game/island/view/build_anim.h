#pragma once

#include <deque>
#include <functional>
#include <map>

#include "engine/motion/flow.h"
#include "engine/widgets/animator.h"
#include "game/data/tables/island_tables.h"

class BuildingController;

// Hammer, saw, dust and their noise over a building.
class BuildAnimController : public Component {
public:
    static constexpr double MIN_BUILD_DURATION = 1.5;

    void Show();
    Flow<> Hide(std::function<void()> onBeginFinished, bool waitForAnimEnd);
    void destroyed() override { Silence(); }

private:
    void Silence();

    Field<Particles> smokeParticle{this, "smokeParticle"};
    Field<Skeleton> hammerAndSaw{this, "hammerAndSaw"};
    int _audioId = 0;
    double _beginBuildTime = 0;
};

// The work that goes on over the buildings of an island.
class BuildAnimManager {
public:
    void BeginAnim(Object& parent, const BuildingController& building);

    // Ends the oldest over that building, one that succeeded not before its time. Also without any it calls
    // `onBeginFinish`.
    Flow<> EndAnim(BuildingType type, bool succeeded, std::function<void()> onBeginFinish);

private:
    std::map<BuildingType, std::deque<Ref<BuildAnimController>>> _buildingAnimDict;
};
