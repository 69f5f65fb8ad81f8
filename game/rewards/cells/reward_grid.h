#pragma once

#include <vector>

#include "engine/base/math.h"
#include "game/data/records/item.h"

class Object;
class RewardItemBigController;

// Where several rewards stand.
namespace RewardGrid {

// Large cells that pop in after half a second, each before its turning light. The rows lie around a point
// 80 above the parent, at most 610 wide.
std::vector<RewardItemBigController*> show(Object& parent, const Items& items,
                                           double pace = 1);  // of all times

// Of rows that are each centred on x 0, the first at y 0 and the others below it.
Vec2 cellAt(int index, int count, int columns, Vec2 cellSize);

float rowX(int index, int count);  // of what comes out of a box and stands in one row

}  // namespace RewardGrid
