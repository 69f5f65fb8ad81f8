/*
 * Turns queued touches, keys and text into the state of one frame and into calls on components.
 * The inject functions only fill queues; `Input::read` empties them, resets the flags of the last
 * frame and plays the moves in order through `apply`, which finds what lies under the finger
 * before `press`, `move` or `release` act on it. The objects chosen at the press stay the targets
 * until the release, even when the finger leaves them. `Input::skip` drops the window's events
 * instead and has the next `read` let go of a held finger.
 */
#include "engine/platform/input.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>
#include <utility>

#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/platform/window.h"
#include "engine/widgets/widgets.h"
#include "engine/world/object.h"

namespace {

using Input::PointerEvent;

struct Move {
    Vec2 at;
    bool down;
};

// What came in since the last frame, and what this frame sees of it.
std::vector<Move> moves;
bool backComing = false;
std::string textComing, text, composed, keysComing, keys;
bool wentDown = false, wentUp = false, backNow = false;

struct BackKeeper {
    Lifeline life;
    std::function<void()> pressed;
};
std::vector<BackKeeper> backKeepers;  // the last one has it

Pointer pointer;
bool isDown = false, isLost = false;  // lost: the game was paused meanwhile, and doesn't see it go up

// What the finger went down on, until it goes up.
Ref<Object> pressed, dragged;
bool dragging = false, mayClick = false;

bool takes(const Component& component, bool drag) {
    return component.isAlive() && component.isEnabled() &&
           (drag ? component.hooks().drag : component.hooks().touch);
}

// From the object upwards the first that takes touches, or drags.
Object* taker(Object* object, bool drag) {
    for (; object; object = object->parent())
        for (auto& component : object->components())
            if (takes(*component, drag)) return object;
    return nullptr;
}

void call(Component& component, PointerEvent event, const Pointer& pointer) {
    switch (event) {
        case PointerEvent::Down: return component.pointerDown(pointer);
        case PointerEvent::Up: return component.pointerUp(pointer);
        case PointerEvent::Click: return component.pointerClick(pointer);
        case PointerEvent::DragBegin: return component.dragBegin(pointer);
        case PointerEvent::Drag: return component.drag(pointer);
        case PointerEvent::DragEnd: return component.dragEnd(pointer);
    }
}

// Holds only while `PointerEvent` lists the three drag events after the touch events.
bool isDrag(PointerEvent event) { return event >= PointerEvent::DragBegin; }

// The components may go, and others come, while they are called.
void tell(const Ref<Object>& object, PointerEvent event, const Pointer& pointer) {
    if (!object) return;
    Object& target = *object;
    // Hence an index and a size read anew each round, and a look at `object`, which may be gone
    // after a call.
    for (std::size_t i = 0; object && i < target.components().size(); i++)
        if (Component& component = *target.components()[i]; takes(component, isDrag(event)))
            call(component, event, pointer);
}

void tell(const Ref<Object>& object, PointerEvent event) { tell(object, event, Pointer(pointer)); }

Vec2 downwards(Vec2 screen) { return {screen.x, Screen::size().y - screen.y}; }

std::vector<Stage::Entry> entriesAt(Vec2 screen) {
    std::vector<Stage::Entry> found;
    Stage stage = Stage::onScreen();
    // From the top down, as the last entries lie above the others. Only neighbouring entries of
    // one object merge, so it can come up again below another's.
    for (std::size_t i = stage.entries().size(); i-- > 0;) {
        const Stage::Entry& entry = stage.entries()[i];
        bool known = !found.empty() && found.back().object == entry.object;
        bool touchable =
            entry.look.touchable && ((entry.graphic && entry.graphic->touch) || entry.takesTouch);
        if (touchable && !known && entry.covers(downwards(screen))) found.push_back(entry);
    }
    return found;
}

void aim(Vec2 screen) {
    auto hits = entriesAt(screen);
    pointer.delta = screen - pointer.screen;
    pointer.screen = screen;
    pointer.hit = hits.empty() ? nullptr : hits.front().object;
    if (hits.empty()) return;
    const Look& look = hits.front().look;
    Vec2 pixel = downwards(screen);
    // With the middle at (500, 500) and a scale of 100, pixel (700, 300) is (2, 2) in the world.
    // Over nothing the old place stays.
    pointer.world = {(pixel.x - look.middle.x) / look.scale, (look.middle.y - pixel.y) / look.scale, 0};
}

bool stopFlyingLists(Object* object) {
    bool any = false;
    for (; object; object = object->parent())
        if (auto* list = object->get<ScrollView>(); list && list->isFlying()) list->stop(), any = true;
    return any;
}

void press() {
    isDown = wentDown = true;
    pointer.delta = Vec2(0);
    // A touch that stops a flying list presses nothing, so it can't click, but it may still begin
    // a drag.
    pressed = stopFlyingLists(pointer.hit.get()) ? nullptr : taker(pointer.hit.get(), false);
    dragged = taker(pointer.hit.get(), true);
    pointer.start = pointer.screen;
    dragging = false;
    mayClick = true;
    tell(pressed, PointerEvent::Down);
}

void move() {
    // On a screen 1080 wide the finger has to go more than 18 pixels before a drag begins.
    const float slack = Screen::size().x / 60;  // a finger never stands quite still
    if (!dragging && dragged && glm::distance(pointer.start, pointer.screen) > slack) {
        dragging = true;
        // A drag on another object ends the press without a click. If both are one object, it can
        // be dragged and still clicked.
        if (mayClick && dragged != pressed) {
            mayClick = false;
            tell(pressed, PointerEvent::Up);
        }
        tell(dragged, PointerEvent::DragBegin);
    }
    if (dragging) tell(dragged, PointerEvent::Drag);
}

void release(bool clicks = true) {
    isDown = false;
    wentUp = true;
    // Taken before the calls below, which may change what is there. A click needs the finger to go
    // up over something whose taker is the pressed object.
    bool same = clicks && pressed && taker(pointer.hit.get(), false) == pressed.get();
    if (mayClick) tell(pressed, PointerEvent::Up);
    if (mayClick && same) tell(pressed, PointerEvent::Click);
    if (dragging) tell(dragged, PointerEvent::DragEnd);
    pressed = dragged = nullptr;
    dragging = false;
}

void apply(const Move& next) {
    bool same = next.at == pointer.screen;
    // A finger held still, or a pointer moving while up, sends nothing and needs no search for
    // hits. An up at a new place goes on below as a move and then a release.
    if (next.down == isDown && (same || !isDown)) {
        pointer.screen = next.at;
        return;
    }
    aim(next.at);
    if (next.down && !isDown) press();
    else if (!same) move();
    if (!next.down) release();
}

void scroll(float notches) {
    auto hits = entriesAt(pointer.screen);
    auto* view = hits.empty() ? nullptr : hits.front().object->inParents<ScrollView>();
    if (view && view->isEnabled()) view->wheel(notches);
}

bool tellBackKeeper() {
    std::erase_if(backKeepers, [](const BackKeeper& keeper) { return !keeper.life.holds(); });
    if (backKeepers.empty()) return false;
    // A copy, because the call may add keepers and move the vector's contents.
    const auto pressed = backKeepers.back().pressed;
    pressed();
    return true;
}

}  // namespace

void Input::read() {
    Window::readEvents({Input::injectPointer, scroll, Input::injectText,
                        [](std::string text) { ::composed = std::move(text); }, Input::injectBack,
                        Input::injectKey});
    if (!Window::isTyping()) ::composed.clear();
    wentDown = wentUp = false;
    // Only a back press that no keeper took reaches the game; the flag is cleared either way.
    backNow = std::exchange(backComing, false) && !tellBackKeeper();
    text = std::exchange(textComing, {});
    keys = std::exchange(keysComing, {});
    // Before the new moves, so that the next press finds the finger up. It gives no click.
    if (std::exchange(isLost, false)) release(false);
    // Taken out first, so moves injected by a handler wait for the next read. Down and up in one
    // frame leave both flags set.
    for (const Move& next : std::exchange(moves, {})) apply(next);
}

// Injected input isn't dropped and waits for the next `read`.
void Input::skip() {
    isLost = isDown;
    Window::readEvents(
        {[](Vec2, bool) {}, [](float) {}, [](std::string) {}, [](std::string) {}, [] {}, [](char) {}});
}

bool Input::pointerWentDown() { return wentDown; }
bool Input::pointerIsDown() { return isDown; }
bool Input::pointerWentUp() { return wentUp; }
Vec2 Input::pointer() { return ::pointer.screen; }
Vec2 Input::pointerStart() { return ::pointer.start; }
bool Input::pointerIsOverUi() { return isOverUi(pointer()); }

bool Input::isOverUi(Vec2 screen) {
    auto hits = entriesAt(screen);
    return std::any_of(hits.begin(), hits.end(), [](auto& entry) { return entry.look.isUi; });
}

bool Input::backWentDown() { return backNow; }
void Input::keepBack(const Owner& keeper, std::function<void()> pressed) {
    backKeepers.push_back({keeper, std::move(pressed)});
}
bool Input::keyWentUp(char key) { return keys.find(key) != keys.npos; }
const std::string& Input::typed() { return text; }
const std::string& Input::composed() { return ::composed; }

std::vector<Object*> Input::hits(Vec2 screen) {
    std::vector<Object*> objects;
    for (auto& entry : entriesAt(screen)) objects.push_back(entry.object);
    return objects;
}

// Leaves the shared pointer and the pressed object alone, and gives false when nothing from the
// target upwards takes the event.
bool Input::send(Object& target, PointerEvent event, const Pointer& pointer) {
    Object* object = taker(&target, isDrag(event));
    if (object) tell(object, event, pointer);
    return object != nullptr;
}

void Input::injectPointer(Vec2 screen, bool down) { moves.push_back({screen, down}); }
void Input::injectBack() { backComing = true; }
void Input::injectKey(char key) { keysComing += key; }
void Input::injectText(std::string text) { textComing += text; }
