/*
 * Places the active children of an object in a row, a column or a grid. rebuild() measures them
 * into cells, arranges the cells from the upper left with y down, and then turns that into
 * positions with y up, by the alignment. Groups are in a shared list while they are shown, and
 * rebuildAll() goes through it from the deepest up.
 */
#include <algorithm>
#include <glm/common.hpp>
#include <vector>

#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(LayoutGroup);

namespace {

std::vector<LayoutGroup*> groups;  // the shown ones

int depthOf(const Object& object) {
    int depth = 0;
    for (const Object* o = object.parent(); o; o = o->parent()) depth++;
    return depth;
}

struct Cell {
    Object* child;
    Vec2 size;
    Vec2 at{0};  // of its centre, from the upper left of all, y down
};

// Places the cells along one axis, each in the middle of the other. Gives the size of all.
Vec2 arrangeInLine(std::vector<Cell>& cells, int along, float spacing) {
    Vec2 all(0);
    for (Cell& cell : cells) {
        if (&cell != &cells.front()) all[along] += spacing;
        cell.at[along] = all[along] + cell.size[along] / 2;
        all[along] += cell.size[along];
        all[1 - along] = std::max(all[1 - along], cell.size[1 - along]);
    }
    // In a second pass, since the largest size across is known only now. Sizes of 40 and 60 with a
    // spacing of 10 give centres at 20 and 80 and a length of 110.
    for (Cell& cell : cells) cell.at[1 - along] = all[1 - along] / 2;
    return all;
}

Vec2 arrangeInGrid(std::vector<Cell>& cells, Vec2 size, Vec2 spacing, int columns) {
    // Rounds up: 5 cells in 3 columns need 2 rows. There must be at least one column.
    int count = int(cells.size()), rows = (count + columns - 1) / columns;
    columns = std::min(columns, count);
    for (int i = 0; i < count; i++)
        cells[i].at = Vec2(i % columns, i / columns) * (size + spacing) + size / 2.0f;
    return Vec2(columns, rows) * (size + spacing) - spacing;
}

}  // namespace

void LayoutGroup::shown() { groups.push_back(this); }
void LayoutGroup::hidden() { std::erase(groups, this); }

void LayoutGroup::rebuild() {
    std::vector<Cell> cells;
    for (Object* child : object().children()) {
        if (!child->isActive() || !child->isAlive()) continue;
        auto* text = child->get<Text>();
        // A text gets its size before it is measured: with wrapping it keeps its width and takes
        // the height that this needs.
        if (text && !text->fit)
            child->setSize(text->wrap ? Vec2(child->size().x, text->preferredSize().y)
                                      : text->preferredSize());
        cells.push_back({child, child->size()});
    }
    const Vec2 below = padding.get() + Vec2(paddingLeft.get(), paddingBottom.get());
    const Vec2 above = padding.get() + Vec2(paddingRight.get(), paddingTop.get());
    Vec2 all(0), room = object().size() - below - above;
    if (!cells.empty() && flow.get() == "grid") {
        Vec2 size = cell.get() == Vec2(0) ? cells.front().size : cell.get();
        // One spacing more, as the last column has none after it: a room of 320 with cells of 100
        // and a spacing of 10 gives 330 / 110, so 3. The small addition makes up for rounding.
        int fitting = int((room.x + spacing->x + 0.01f) / std::max(size.x + spacing->x, 1.0f));
        all = arrangeInGrid(cells, size, spacing, std::max(columns > 0 ? columns.get() : fitting, 1));
    } else if (!cells.empty()) {
        const int along = flow.get() == "column" ? 1 : 0;
        all = arrangeInLine(cells, along, spacing.get()[along]);
        if (const float left = room[along] - all[along]; expand && left > 0) {
            // The cells grow, not the children, which stand in the middle of theirs: 60 units left
            // over give three cells 20 each.
            for (Cell& cell : cells) cell.size[along] += left / float(cells.size());
            all = arrangeInLine(cells, along, spacing.get()[along]);
        }
    }
    // Before the rectangle is read below, so that the alignment works with the new size.
    if (hug) object().setSize(all + below + above);

    auto has = [&](std::string_view side) { return align->find(side) != std::string::npos; };
    const Rect rect{object().rect().min + below, object().rect().max - above};
    Vec2 start(has("left")    ? rect.min.x
               : has("right") ? rect.max.x - all.x
                              : rect.centre().x - all.x / 2,
               has("top")      ? rect.max.y
               : has("bottom") ? rect.min.y + all.y
                               : rect.centre().y + all.y / 2);
    for (Cell& cell : cells) {
        // A position is that of the pivot: with the pivot at the left edge, a child 100 wide goes
        // 50 to the left of its cell's centre.
        Vec2 fromCentre =
            (cell.child->layout().pivot - 0.5f) * cell.child->size() * Vec2(cell.child->scale());
        Vec2 centre = start + Vec2(cell.at.x, -cell.at.y);
        cell.child->setPosition({centre + fromCentre, cell.child->position().z});
    }
}

// The inner groups first: the outer ones need their sizes.
void LayoutGroup::rebuildAll() {
    std::vector<std::pair<int, Ref<LayoutGroup>>> order;
    // The depth is negative so that the deepest sort first; equal ones keep the order in which
    // they were shown. The Refs let a group that is gone by its turn be passed over.
    for (LayoutGroup* group : groups) order.emplace_back(-depthOf(group->object()), group);
    std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [depth, group] : order)
        if (group) group->rebuild();
}
