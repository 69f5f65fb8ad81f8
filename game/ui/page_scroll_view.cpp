/*
 * Lays pages side by side in `content` and slides that object so that one page fills the view.
 * Page n is in view when `content` stands n widths to the left. A drag stops the glide and moves
 * `content` directly; letting go hands over to `ScrollToPage`, which signals once the glide is
 * done.
 */
#include "game/ui/page_scroll_view.h"

#include <algorithm>
#include <utility>

#include "engine/drawing/camera.h"
#include "engine/platform/input.h"

REGISTER_COMPONENT(PageScrollView);

void PageScrollView::AddPage(Object& page) {
    page.setParent(content.get());
    page.setPosition({-placeOf(pages++), 0, 0});
}

void PageScrollView::ScrollToPage(int page) {
    // The inner maximum keeps the clamp's range valid while there are no pages.
    const int from = std::exchange(current, std::clamp(page, 0, std::max(pages - 1, 0)));
    gliding.kill();
    gliding = moveTo(*content, {placeOf(current), 0, 0}, 0.25).onDone([this, from] {
        onPageChangeEnd(from, current);
    });
}

void PageScrollView::dragBegin(const Pointer&) { gliding.kill(); }

void PageScrollView::drag(const Pointer& pointer) {
    const float x = content->position().x;
    const float by = Canvas::screenToLocal(object(), pointer.screen).x -
                     Canvas::screenToLocal(object(), pointer.screen - pointer.delta).x;
    const bool beyondTheEnds = x > 0 || x < placeOf(pages - 1);
    content->setPosition({x + (beyondTheEnds ? by / 3 : by), 0, 0});
}

void PageScrollView::dragEnd(const Pointer&) {
    // With a width of 400 on page 1, `content` rests at -400; let go at -470 it is pulled by 70 /
    // 400 = 0.175, enough for page 2.
    const float pulled = (placeOf(current) - content->position().x) / object().size().x;
    ScrollToPage(current + (pulled > 0.15f) - (pulled < -0.15f));
}
