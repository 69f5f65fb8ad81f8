#pragma once

#include <vector>

#include "engine/base/math.h"
#include "game/data/records/item.h"

class Object;
class RewardItemBigController;
class RewardItemController;

// Where several rewards stand.
namespace RewardGrid {

// Large cells that pop in after half a second, each before its turning light, as large as the parent has room
// for. Equal items share a cell.
void show(Object& parent, const Items& items, double pace = 1);  // of all times

// Small cells in a parent that lays them out in a row. It shrinks when they are more than `mostInFullSize`.
std::vector<RewardItemController*> showRow(Object& parent, const Items& items, float mostInFullSize = 3);

// Of rows that are each centred on x 0, the first at y 0 and the others below it.
Vec2 cellAt(int index, int count, int columns, Vec2 cellSize);

// Of what comes out of a box and stands in one row
constexpr int mostInRow = 5;
float rowX(int index, int count);
constexpr float rowScale(int count) { return count <= 3 ? 0.7f : count == 4 ? 0.6f : 0.45f; }

}  // namespace RewardGrid
