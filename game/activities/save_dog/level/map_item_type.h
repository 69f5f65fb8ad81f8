#pragma once

#include <span>
#include <string_view>

// What a cell of a level file may hold.
// clang-format off
enum class MapItemType {
    None = -2, Empty, Dog, LeftHive, RightHive, GroundSmooth,
    GroundTriangleLeftDown, GroundTriangleRightDown, GroundTriangleRightUp, GroundTriangleLeftUp,
    Magma, Water, Spikes, SpikesCircle, TouchForbid, Hook, Spider, Hole, Bomb, Plank,
    UpFan, DownFan, LeftFan, RightFan, SpikesLeft, SpikesDown, SpikesRight, Box, Cross, Balloon, Boulder, Ice,
    MobilePlatform, MobilePlatform4, MobilePlatform5, MobilePlatformUp3, MobilePlatformUp4, MobilePlatformUp5,
    Bone, Bone2, Bone3, BoundingTable, BoundingTableLeft, BoundingTableRight, BoundingTableDown,
};

// The lists of a level, in the order in which they start. Balloons come last: what they hold has its body then.
enum class PieceList {
    Dogs, Hives, SpikesBalls, Spiders, Bombs, Holes, Fans, BoxesAndPlanks, Crosses, Boulders, Ice,
    MobilePlatforms, Bones, BoundingTables, Balloons, None,
};
// clang-format on

struct MapItemKind {
    std::string_view name;  // of its template, and of the object: pieces know each other by it
    PieceList list = PieceList::None;
    int x = 0, y = 0;  // from the centre of its cell, in hundredths
};

std::span<const MapItemKind> mapItemKinds();  // by their numbers, from the dog on
