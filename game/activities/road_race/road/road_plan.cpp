/*
 * Works out where each step of the road lies and how a move is cut into hops. The road repeats one
 * winding, built by adding up tiles of equal length along a table of headings. A plan takes its
 * pace from the gait and the bet, ends early at a milestone, and leaves the last step to a jump
 * where one is due.
 */
#include "game/activities/road_race/road/road_plan.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/trigonometric.hpp>

namespace {

constexpr float stageLength = 0.7f;
constexpr Vec3 originPos{-0.7794228f, 0, 2};
constexpr std::array<float, RoadLayout::tilesInAWinding> directionTable{102, 82,  52,  29,  45,
                                                                        82,  102, 135, 151, 128};

Vec3 offsetInWinding(int tiles) {
    Vec3 offset(0);
    for (int i = 0; i < tiles; ++i) {
        const float heading = glm::radians(directionTable[i]);
        offset += stageLength * Vec3(std::cos(heading), 0, std::sin(heading));
    }
    return offset;
}

Stretch paceOf(Gait gait, int bet) {
    if (gait == Gait::Dash) return {1, 0.15, 0.15, 1.333f};
    if (gait == Gait::MegaMove) return {1, bet < 5 ? 0.08 : 0.05, bet < 5 ? 0.08 : 0.05, 1.333f};
    // The lower bound of 1 also keeps the loop in plan going forward, as a stride of 0 would never
    // reach the end.
    const int stride = std::clamp(bet, 1, 10);
    if (stride == 5) return {stride, 0.4, 0.09, 1};
    return stride < 8 ? Stretch{stride, 0.3, 0.09, 1.333f} : Stretch{stride, 0.5, 0.09, 0.8f};
}

}  // namespace

float RoadLayout::windingLength() { return offsetInWinding(tilesInAWinding).z; }
float RoadLayout::headingOf(int step) { return directionTable[step % tilesInAWinding]; }

Vec3 RoadLayout::placeOf(int step) {
    // Full windings add to z alone, so x repeats from one winding to the next. Steps must not be
    // negative, because the remainder picks entries of the table.
    return originPos + offsetInWinding(step % tilesInAWinding) +
           Vec3(0, 0, windingLength() * static_cast<float>(step / tilesInAWinding));
}

int RoadLayout::firstSectionAt(int step) { return std::max(step - tilesInAWinding, 0) / tilesInASection; }

Stretch Stretch::plan(int from, int to, int bet, Gait gait, bool endIsMarked,
                      std::span<const int> milestones) {
    Stretch stretch = paceOf(gait, bet);
    // The start itself is left out, so a box he already stands on doesn't stop him again. The
    // first match wins, so milestones must be in ascending order for the nearest one to be found.
    const auto box = std::ranges::find_if(milestones, [=](int step) { return from < step && step <= to; });
    stretch.endsAtBox = box != milestones.end();
    stretch.end = stretch.endsAtBox ? *box : to;
    if (stretch.endsAtBox || endIsMarked) stretch.jumpTo = stretch.end;

    // From 3 to 10 with a stride of 3, a marked end gives hops to 6 and 9 and a jump to 10, an
    // unmarked one hops to 6, 9 and 10. A marked end one step away leaves no hops.
    const int lastHop = stretch.jumpTo < 0 ? stretch.end : stretch.end - 1;
    for (int step = from; step < lastHop;)
        stretch.hops.push_back(step = std::min(step + stretch.tilesPerHop, lastHop));
    return stretch;
}
