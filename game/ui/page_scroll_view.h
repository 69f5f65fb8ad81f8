#pragma once

#include "engine/widgets/widgets.h"

// Pages side by side, each as wide as the view. Let go, it comes to rest on one of them.
class PageScrollView : public Component {
public:
    void AddPage(Object& page);
    void ScrollToPage(int page);

    int PageCount() const { return pages; }
    Signal<int, int> onPageChangeEnd;  // from, to

    void dragBegin(const Pointer&) override;
    void drag(const Pointer& pointer) override;
    void dragEnd(const Pointer&) override;

private:
    float placeOf(int page) const { return -object().size().x * page; }

    Field<Object> content{this, "content"};
    int pages = 0;
    int current = 0;
    Tween gliding;
};
