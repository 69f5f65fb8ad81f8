#pragma once

#include <span>
#include <vector>

#include "engine/base/math.h"

// Where the tiles of the road lie: one winding of ten, again and again along z.
namespace RoadLayout {

constexpr int tilesInAWinding = 10, tilesInASection = 50;

Vec3 placeOf(int step);
float headingOf(int step);     // towards the next tile: degrees from x to z
float windingLength();         // along z
int firstSectionAt(int step);  // the one behind stays while the runner is on the first tiles of his own

}  // namespace RoadLayout

enum class Gait { Run, Dash, MegaMove };

// How the runner covers a stretch of road: hops, then perhaps a jump onto a tile that holds something. A stretch
// ends early on the first milestone.
struct Stretch {
    int tilesPerHop = 1;
    double hopTime = 0, turnTime = 0;
    float runSpeed = 1;
    std::vector<int> hops;  // the tiles that he touches
    int jumpTo = -1;
    bool endsAtBox = false;
    int end = 0;

    static Stretch plan(int from, int to, int bet, Gait gait, bool endIsMarked,
                        std::span<const int> milestones);
    static bool isWorthSkipping(int steps, int tilesPerHop) { return steps / tilesPerHop > 2; }
};
