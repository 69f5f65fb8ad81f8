#pragma once

#include <cstddef>

#include "engine/assets/assets.h"
#include "engine/world/object.h"

// What all lists share. A short one gets its rows at once; a long one is a `SimpleLoopScrollView`.

// One more row at the end of a list; its buttons click like those of its screen. Without the template the row is a
// bare node that shows nothing, so that no caller has to ask.
Object& addRow(const Ref<Template>& view, Object& list);

// Rows that hold several cells

constexpr int rowsFor(std::size_t entries, std::size_t cellsInRow) {
    return static_cast<int>((entries + cellsInRow - 1) / cellsInRow);
}

// Gives each cell of that row its entry, and hides those for which there is none.
template <class Cell, class Entries, class Show>
void showCells(const Object& row, int rowIndex, const Entries& entries, Show show) {
    const auto cells = row.allInChildren<Cell>();
    for (std::ptrdiff_t index = rowIndex * std::ssize(cells); Cell * cell : cells) {
        const bool isThere = index >= 0 && index < std::ssize(entries);
        cell->object().setActive(isThere);
        if (isThere) show(*cell, entries[index]);
        ++index;
    }
}
