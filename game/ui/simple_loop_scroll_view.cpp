/*
 * Shows a long list with few row objects by reusing those that leave the view. `SetItemCount` lays
 * out all rows in `edges`, and scrolling, placing and the search for visible rows read from there.
 * Each update hides the items whose rows went out of view and gives free ones to the rows that
 * came in. An `Index` of -1 marks an item as free.
 */
#include "game/ui/simple_loop_scroll_view.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/ui/list_rows.h"

REGISTER_COMPONENT(SimpleLoopScrollItem);
REGISTER_COMPONENT(SimpleLoopScrollView);

void SimpleLoopScrollView::Init(Ref<Template> itemPrefab, int itemCount, Callback onItemShow,
                                Callback onItemHide) {
    prefab = std::move(itemPrefab);
    onShow = std::move(onItemShow);
    onHide = std::move(onItemHide);
    // `FreeItem` makes the first row object here, still hidden, so that its size is known before
    // the rows are laid out. Once there are more objects, the measured size stays.
    if (SimpleLoopScrollItem* first = FreeItem(); first && items.size() == 1)
        templateHeight = first->object().size()[axis()];
    SetItemCount(itemCount);
    ScrollTo(0);
}

void SimpleLoopScrollView::SetItemCount(int itemCount) {
    const Vec2 place = offset();
    edges = {paddingTop};
    // A step of at least 1 keeps `edges` rising, which the binary search in `ShowRowsInView`
    // needs. Padding 10, spacing 5 and two rows of 50 give 10, 65, 120.
    for (int row = 0; row < itemCount; ++row)
        edges.push_back(edges.back() + std::max((heightOf ? heightOf(row) : templateHeight) + spacing, 1.0f));
    Vec2 size = content->size();
    size[axis()] = std::max(edges.back(), 0.0f);
    content->setSize(size);
    scrollTo(place);
    // Rows that stay in view are hidden too, since only a row without an item gets `onShow` again.
    for (auto& item : items)
        if (item && item->Index >= 0) HideItem(*item);
    ShowRowsInView();
}

void SimpleLoopScrollView::ScrollTo(int index) {
    scrollTo(Vec2(index <= 0 ? 0 : edges[std::min<std::size_t>(index, edges.size() - 1)]));
    ShowRowsInView();
}

void SimpleLoopScrollView::update(float seconds) {
    ScrollView::update(seconds);
    ShowRowsInView();
}

void SimpleLoopScrollView::ShowRowsInView() {
    const auto rowAt = [&](float place) {
        // The row at a place is the one before the first edge beyond it: with edges 10, 65, 120,
        // place 70 gives row 1. In the padding it gives -1, hence the lower bound for `first`.
        return static_cast<int>(std::ranges::upper_bound(edges, place) - edges.begin()) - 1;
    };
    const int first = std::max(0, rowAt(offset()[axis()]));
    // The last edge is an end and begins no row, so the last row is size - 2. For an empty list
    // that is -1, and the loop below does nothing.
    const int last =
        std::min(static_cast<int>(edges.size()) - 2, rowAt((offset() + object().size())[axis()]));
    // Hiding comes first so that the rows coming in can reuse these items instead of making new
    // ones.
    for (auto& item : items)
        if (item && item->Index >= 0 && (item->Index < first || item->Index > last)) HideItem(*item);

    for (int row = first; row <= last; ++row) {
        if (std::ranges::any_of(items, [row](auto& item) { return item && item->Index == row; })) continue;
        SimpleLoopScrollItem* item = FreeItem();
        if (!item) return;
        // The index is set before `onShow`, which reads from it which row to fill.
        item->Index = row;
        item->object().setActive(true);
        Place(item->object(), row);
        if (onShow) onShow(*item);
    }
}

void SimpleLoopScrollView::Place(Object& row, int index) const {
    Layout place = row.layout();
    // A vertical list hangs its rows from the top, so their offsets run downwards as negative
    // numbers; a horizontal one starts at the left with positive ones.
    place.anchorMin[axis()] = place.anchorMax[axis()] = place.pivot[axis()] = horizontal ? 0 : 1;
    place.offset[axis()] = horizontal ? edges[index] : -edges[index];
    if (heightOf) place.size[axis()] = heightOf(index);
    row.setLayout(place);
}

// The item stays free until the caller sets its `Index`; a second call before that returns the
// same one.
SimpleLoopScrollItem* SimpleLoopScrollView::FreeItem() {
    for (auto& item : items)
        if (item && item->Index < 0) return item.get();
    if (!prefab) return nullptr;
    auto& item = addRow(prefab, *content).getOrAdd<SimpleLoopScrollItem>();
    item.object().setActive(false);
    items.push_back(&item);
    return &item;
}

void SimpleLoopScrollView::HideItem(SimpleLoopScrollItem& item) {
    // By the time `onHide` runs the index is already -1, so the callback can't read from it which
    // row has left.
    item.Index = -1;
    item.object().setActive(false);
    if (onHide) onHide(item);
}

int SimpleLoopScrollView::GetCurrMinIndex() const {
    int lowest = std::numeric_limits<int>::max();
    for (auto& item : items)
        if (item && item->Index >= 0) lowest = std::min(lowest, item->Index);
    return lowest;
}

int SimpleLoopScrollView::GetCurrMaxIndex() const {
    int highest = -1;
    for (auto& item : items)
        if (item) highest = std::max(highest, item->Index);
    return highest;
}
