#pragma once

#include <vector>

#include "engine/widgets/widgets.h"

class MapItem;

// The islands of the map, the first at the bottom. It keeps a few cells around its middle, however many
// entries there are, and snaps to one after a drag.
class MapScrollView : public ScrollView {
public:
    void Init(int totalCount, int showingCount, Object& cellTemplate, int firstShowingIdx);
    MapItem* GetCell(int index) const;  // none for an entry that is far from the middle
    void ScrollToCell(int index);

    void dragBegin(const Pointer& pointer) override;
    void drag(const Pointer& pointer) override;
    void dragEnd(const Pointer& pointer) override;
    void lateUpdate(float) override { RepositionCells(); }

private:
    void RepositionCells();
    int NearestIndex() const;

    std::vector<Ref<MapItem>> cells;  // entry i is shown by cell i modulo their number
    int _totalCount = 0;
    int firstIdx = -1;  // of those that have a cell
    int _centeringIdx = -1;
    float _cellHeight = 1;
    bool dragging = false;
    Tween _scrollToCenterTweener;
};
