#include "game/rewards/cells/reward_grid.h"

#include <algorithm>
#include <cmath>

#include "game/content/res_manager.h"
#include "game/rewards/cells/reward_item_controller.h"

std::vector<RewardItemBigController*> RewardGrid::show(Object& parent, const Items& items, double pace) {
    Items shown = items;
    std::erase(shown, nullptr);
    const int count = static_cast<int>(shown.size());
    const int columns = count <= 3 ? std::max(count, 1) : count == 4 ? 2 : count <= 6 ? 3 : 4;
    const int rows = (count + columns - 1) / columns;
    const float factor = count >= 7 ? 0.8f : 1;
    const Vec2 cellSize = Vec2(190, 160) * factor;

    std::vector<RewardItemBigController*> cells;
    for (int i = 0; i < count; ++i) {
        auto& cell = RewardItemBigController::createRewardItem(
            parent, shown[i], ResManager::Instance().RewardItemFinalPrefab());
        cell.effectLight->setScale(0.7f);
        cell.showEffectLightAnim();
        cell.disableClick();
        cells.push_back(&cell);

        Object& node = cell.object();
        const float scale = shown[i]->itemType == ItemType::Box ? 0.9f * factor : factor;
        node.setPosition({cellAt(i, count, columns, cellSize) + Vec2(0, rows * cellSize.y / 2), 0});
        node.setScale(0.0f);
        Sequence(node)
            .wait(0.5 * pace)
            .append(scaleTo(node, 1.1f * scale, 0.35 * pace))
            .append(scaleTo(node, 0.95f * scale, 0.1 * pace))
            .append(scaleTo(node, scale, 0.1 * pace));
    }
    return cells;
}

void RewardGrid::popUp(Object& parent, const Items& items) {
    constexpr Vec2 cellSize{170, 190};
    const int count = static_cast<int>(items.size());
    if (count == 0) return;
    const int columns = count <= 3 ? count : static_cast<int>(std::ceil(std::sqrt(count * 1.5)));
    const int rows = (count + columns - 1) / columns;
    const Vec2 room = parent.size() / (cellSize * Vec2(columns, rows));
    const float scale = std::min({room.x, room.y, 1.5f});

    for (int i = 0; i < count; ++i) {
        const Vec2 place = cellAt(i, count, columns, cellSize) + Vec2(0, (rows - 1) * cellSize.y / 2);
        Object& cell = RewardItemBigController::createRewardItem(parent, items[i]).object();
        cell.setPosition({place * scale, 0});
        cell.setScale(0.0f);
        scaleTo(cell, scale, 0.3).ease(Ease::OutBack).delay(0.2 + 0.15 * i);
    }
}

std::vector<RewardItemController*> RewardGrid::showRow(Object& parent, const Items& items,
                                                       float mostInFullSize) {
    std::vector<RewardItemController*> cells;
    for (const auto& item : items)
        if (item) cells.push_back(&RewardItemController::createRewardItem(parent, item));
    const auto count = static_cast<float>(cells.size());
    if (count > mostInFullSize) parent.setScale(parent.scale() * mostInFullSize / count);
    return cells;
}

Vec2 RewardGrid::cellAt(int index, int count, int columns, Vec2 cellSize) {
    const int row = index / columns, inRow = std::min(columns, count - row * columns);
    return Vec2(index % columns - (inRow - 1) / 2.0f, -row) * cellSize;
}

float RewardGrid::rowX(int index, int count) {
    if (count <= 1) return 0;
    const int end = count == 2 ? 120 : 200;
    return static_cast<float>(end * (2 * index - (count - 1)) / (count - 1));  // whole units: 66, not 66.7
}
