#pragma once

#include <functional>
#include <vector>

#include "engine/widgets/widgets.h"

// A row object of a recycling list.
class SimpleLoopScrollItem : public Component {
public:
    int Index = -1;  // of the row that it shows; -1 while it waits for one
};

// A long list of rows, which run from left to right when it is `horizontal`. It makes no more row objects than its
// view can show: those that leave it at one end come back at the other.
class SimpleLoopScrollView : public ScrollView {
public:
    using Callback = std::function<void(SimpleLoopScrollItem&)>;

    // Both count from the next `Init` or `SetItemCount` on.
    Setting<float> paddingTop{this, "paddingTop"};  // before the first row
    std::function<float(int index)> heightOf;       // without it, all rows are as large as their template

    // `onItemShow` fills a row object whenever it gets another row.
    void Init(Ref<Template> itemPrefab, int itemCount, Callback onItemShow, Callback onItemHide = {});
    void SetItemCount(int itemCount);  // keeps the place and fills the rows in view anew
    void ScrollTo(int index);          // to the upper end of the view, as far as it goes

    int GetCurrMinIndex() const;  // of the rows in view; without any the largest number there is,
    int GetCurrMaxIndex() const;  // and -1

    void update(float seconds) override;

private:
    void ShowRowsInView();
    void Place(Object& row, int index) const;
    int axis() const { return horizontal ? 0 : 1; }
    SimpleLoopScrollItem* FreeItem();
    void HideItem(SimpleLoopScrollItem& item);

    Setting<float> spacing{this, "spacing"};
    Ref<Template> prefab;
    Callback onShow, onHide;
    float templateHeight = 1;
    std::vector<float> edges{0};  // where each row begins, and last where all end
    std::vector<Ref<SimpleLoopScrollItem>> items;
};
