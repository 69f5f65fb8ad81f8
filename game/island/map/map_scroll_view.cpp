/*
 * Scrolls through many entries with a few reused cells. Init sizes the content for all entries and
 * creates the cells; from then on RepositionCells runs each frame and refills those that fell out
 * of the window around the middle. A drag ends in ScrollToCell, which glides to one entry and
 * remembers it as the starting point for the next drag.
 */
#include "game/island/map/map_scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/drawing/screen.h"
#include "engine/platform/input.h"
#include "game/island/map/map_item.h"

REGISTER_COMPONENT(MapScrollView);

void MapScrollView::Init(int totalCount, int showingCount, Object& cellTemplate, int firstShowingIdx) {
    _totalCount = std::max(totalCount, 1);
    _cellHeight = std::max(cellTemplate.size().y, 1.0f);
    _centeringIdx = firstShowingIdx >= 0 && firstShowingIdx < totalCount ? firstShowingIdx : 0;

    // The content's pivot is its first entry, and it ends where the first and the last are in the middle.
    const Vec2 view = object().size();
    // With a view of 1000, cells of 200 and 10 entries, the height is 1000 + 9 * 200 = 2800 and
    // the pivot lies 500 above the bottom. Entry i stands 200 * i above it, so moving the content
    // to -200 * i centres that entry.
    const float height = view.y + _cellHeight * static_cast<float>(_totalCount - 1);
    content->setLayout({.pivot = {0.5f, view.y / 2 / height}, .size = {view.x, height}});
    content->setPosition({0, -_cellHeight * static_cast<float>(_centeringIdx), 0});
    for (int i = 0; i < std::min(showingCount, _totalCount); ++i)
        cells.emplace_back(cellTemplate.copy(&*content).getOrAdd<MapItem>());
    cellTemplate.setActive(false);
    RepositionCells();
}

int MapScrollView::NearestIndex() const {
    return std::clamp(static_cast<int>(std::lround(-content->position().y / _cellHeight)), 0,
                      _totalCount - 1);
}

void MapScrollView::RepositionCells() {
    const int count = static_cast<int>(cells.size());
    if (count == 0) return;
    // With 7 cells and entry 10 in the middle, the window is 7 to 13. At either end it stops at
    // the edge instead of running past it.
    const int first = std::clamp(NearestIndex() - count / 2, 0, _totalCount - count);
    if (std::exchange(firstIdx, first) == first) return;
    for (int index = first; index < first + count; ++index) {
        // When the window moves from 7-13 to 8-14, entry 14 falls to cell 0, which held 7. The
        // other six keep their entries and are skipped.
        MapItem& cell = *cells[index % count];
        if (cell.Index() == index) continue;
        cell.object().setPosition({0, _cellHeight * static_cast<float>(index), 0});
        cell.Refresh(index);
    }
    for (const auto& cell : cells)
        if (cell->HasShip()) cell->object().moveToFront();  // over the routes of its neighbours
}

MapItem* MapScrollView::GetCell(int index) const {
    const auto found = std::ranges::find(cells, index, &MapItem::Index);
    return found == cells.end() ? nullptr : found->get();
}

void MapScrollView::ScrollToCell(int index) {
    _centeringIdx = std::clamp(index, 0, _totalCount - 1);
    _scrollToCenterTweener =
        moveYTo(*content, -_cellHeight * static_cast<float>(_centeringIdx), 0.3).ease(Ease::OutBack);
}

void MapScrollView::dragBegin(const Pointer& pointer) {
    // A drag that begins during the glide is ignored to its end.
    dragging = !_scrollToCenterTweener.isRunning();
    if (dragging) ScrollView::dragBegin(pointer);
}

void MapScrollView::drag(const Pointer& pointer) {
    if (dragging) ScrollView::drag(pointer);
}

void MapScrollView::dragEnd(const Pointer& pointer) {
    if (!std::exchange(dragging, false)) return;
    ScrollView::dragEnd(pointer);
    stop();
    const float up = pointer.screen.y - pointer.start.y;
    if (std::abs(up) < Screen::size().y / 20) return ScrollToCell(_centeringIdx);
    const int nearest = NearestIndex();
    // A drag beyond a twentieth of the screen moves on even if the old entry is still the nearest:
    // from 4, upwards leads to 3 and downwards to 5. ScrollToCell keeps the result within the
    // list.
    ScrollToCell(nearest != _centeringIdx ? nearest : nearest + (up > 0 ? -1 : 1));
}
