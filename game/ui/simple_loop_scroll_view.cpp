#include "game/ui/simple_loop_scroll_view.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

REGISTER_COMPONENT(SimpleLoopScrollItem);
REGISTER_COMPONENT(SimpleLoopScrollView);

void SimpleLoopScrollView::Init(Ref<Template> itemPrefab, int itemCount, Callback onItemShow,
                                Callback onItemHide) {
    prefab = std::move(itemPrefab);
    onShow = std::move(onItemShow);
    onHide = std::move(onItemHide);
    if (SimpleLoopScrollItem* first = FreeItem())
        rowHeight = std::max(first->object().size().y + spacing, 1.0f);
    SetItemCount(itemCount);
    ScrollTo(0);
}

void SimpleLoopScrollView::SetItemCount(int itemCount) {
    Vec2 place = offset();
    count = itemCount;
    content->setSize({content->size().x, rowHeight * count});
    scrollTo(place);
    for (auto& item : items)
        if (item && item->Index >= 0) HideItem(*item);
    ShowRowsInView();
}

void SimpleLoopScrollView::ScrollTo(int index) {
    scrollTo({0, rowHeight * index});
    ShowRowsInView();
}

void SimpleLoopScrollView::update(float seconds) {
    ScrollView::update(seconds);
    ShowRowsInView();
}

void SimpleLoopScrollView::ShowRowsInView() {
    int first = std::max(0, static_cast<int>(std::floor(offset().y / rowHeight)));
    int last =
        std::min(count - 1, static_cast<int>(std::floor((offset().y + object().size().y) / rowHeight)));
    for (auto& item : items)
        if (item && item->Index >= 0 && (item->Index < first || item->Index > last)) HideItem(*item);

    for (int row = first; row <= last; ++row) {
        if (std::ranges::any_of(items, [row](auto& item) { return item && item->Index == row; })) continue;
        SimpleLoopScrollItem* item = FreeItem();
        if (!item) return;
        item->Index = row;
        item->object().setActive(true);
        Layout place = item->object().layout();
        place.anchorMin.y = place.anchorMax.y = place.pivot.y = 1;
        place.offset.y = -rowHeight * row;
        item->object().setLayout(place);
        if (onShow) onShow(*item);
    }
}

SimpleLoopScrollItem* SimpleLoopScrollView::FreeItem() {
    for (auto& item : items)
        if (item && item->Index < 0) return item.get();
    if (!prefab) return nullptr;
    auto& item = prefab->instantiate(content.get()).getOrAdd<SimpleLoopScrollItem>();
    item.object().setActive(false);
    items.push_back(&item);
    return &item;
}

void SimpleLoopScrollView::HideItem(SimpleLoopScrollItem& item) {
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
