/*
 * Works out where rewards stand and how large they are, and builds the cells for two of the
 * layouts. show() merges equal items, picks columns and scale from the parent's size, and places
 * each cell with cellAt(). showRow() leaves the placing to its parent and only scales it. rowX()
 * is plain arithmetic for callers that make their own views.
 */
#include "game/rewards/cells/reward_grid.h"

#include <algorithm>

#include "game/content/res_manager.h"
#include "game/core/game_util.h"
#include "game/rewards/cells/reward_item_controller.h"

namespace {

constexpr Vec2 cellSize{190, 160};

struct Shape {
    int columns;
    float scale;
};

// Up to twelve stand in rows of at most four. More of them get the columns that keep them largest.
Shape shapeFor(int count, Vec2 room) {
    const auto withColumns = [&](int columns) {
        // Rounds up, so five items in three columns need two rows. That block is 570 by 320 at
        // full size, and a room of 570 by 480 gives it the scale min(1, 1.5) = 1.
        const int rows = (count + columns - 1) / columns;
        const Vec2 fit = room / (cellSize * Vec2(columns, rows));
        return Shape{columns, std::min({fit.x, fit.y, count == 1 ? 1.9f : 1.4f})};
    };
    // An empty list counts as one column, which keeps the divisions by `columns` valid.
    if (count <= 3) return withColumns(std::max(count, 1));
    if (count <= 12) return withColumns(count == 4 ? 2 : count <= 6 ? 3 : 4);
    Shape best = withColumns(4);
    // Only a strictly larger scale wins, so among equals the fewest columns stay.
    for (int columns = 5; columns <= count; ++columns)
        if (const Shape more = withColumns(columns); more.scale > best.scale) best = more;
    return best;
}

}  // namespace

void RewardGrid::show(Object& parent, const Items& items, double pace) {
    const Items shown = GameUtil::joinEqual(items);
    const int count = static_cast<int>(shown.size());
    const auto [columns, scale] = shapeFor(count, parent.size());
    const int rows = (count + columns - 1) / columns;

    for (int i = 0; i < count; ++i) {
        auto& cell = RewardItemBigController::createRewardItem(
            parent, shown[i], ResManager::Instance().RewardItemFinalPrefab());
        cell.effectLight->setScale(0.7f);
        cell.showEffectLightAnim();
        cell.disableClick();

        Object& node = cell.object();
        // cellAt() puts the first row at y 0; half the height of the further rows centres the
        // block. Two rows end up at y 80 and -80, before scaling.
        const Vec2 place = cellAt(i, count, columns, cellSize) + Vec2(0, (rows - 1) * cellSize.y / 2);
        const float size = shown[i]->itemType == ItemType::Box ? 0.9f * scale : scale;
        node.setPosition({place * scale, 0});
        node.setScale(0.0f);
        Sequence(node)
            .wait(0.5 * pace)
            .append(scaleTo(node, 1.1f * size, 0.35 * pace))
            .append(scaleTo(node, 0.95f * size, 0.1 * pace))
            .append(scaleTo(node, size, 0.1 * pace));
    }
}

std::vector<RewardItemController*> RewardGrid::showRow(Object& parent, const Items& items,
                                                       float mostInFullSize) {
    std::vector<RewardItemController*> cells;
    for (const auto& item : items)
        if (item) cells.push_back(&RewardItemController::createRewardItem(parent, item));
    const auto count = static_cast<float>(cells.size());
    // Multiplies the scale that the parent already has: five cells with a limit of three bring 1
    // down to 0.6.
    if (count > mostInFullSize) parent.setScale(parent.scale() * mostInFullSize / count);
    return cells;
}

Vec2 RewardGrid::cellAt(int index, int count, int columns, Vec2 cellSize) {
    // A last row that isn't full is centred by its own length: of five in three columns, the last
    // two stand at -0.5 and 0.5 cells.
    const int row = index / columns, inRow = std::min(columns, count - row * columns);
    return Vec2(index % columns - (inRow - 1) / 2.0f, -row) * cellSize;
}

float RewardGrid::rowX(int index, int count) {
    // A single reward stands in the middle; the division by count - 1 below needs at least two.
    if (count <= 1) return 0;
    // Two stand at -120 and 120. From three on the outer ones are at -200 and 200, with the others
    // evenly between.
    const int end = count == 2 ? 120 : 200;
    return static_cast<float>(end * (2 * index - (count - 1)) / (count - 1));  // whole units: 66, not 66.7
}
