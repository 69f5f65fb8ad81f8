#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/entity.h"
#include "engine/base/math.h"

class Object;

// One finger, or the mouse. There is only one at a time.
struct Pointer {
    Vec2 screen{0};   // pixels, y up
    Vec2 start{0};    // where it went down
    Vec2 delta{0};    // pixels since the last event
    Vec3 world{0};    // where it hits, on the plane of the touched object
    Ref<Object> hit;  // the topmost object below it
};

// What the player does outside of widgets. "Went" is true for one frame.
namespace Input {

bool pointerWentDown();
bool pointerIsDown();
bool pointerWentUp();
Vec2 pointer();       // pixels, y up
Vec2 pointerStart();  // where it went down; it may have moved on within the same frame
bool pointerIsOverUi();
bool isOverUi(Vec2 screen);

bool backWentDown();            // the phone's back key; Escape here
bool keyWentUp(char key);       // testers' keys
const std::string& typed();     // in this frame; the delete key reads as \b, the enter key as \n
const std::string& composed();  // not yet typed: a word that is being put together, as in Chinese

// While the keeper lives, the back key is its own, and nobody else hears of it. Of several the last one has it.
void keepBack(const Owner& keeper, std::function<void()> pressed);

// Everything that takes touches below this point of the screen, topmost first.
std::vector<Object*> hits(Vec2 screen);

// Hands an event on, to the first from the object upwards that takes such events. False: there is none.
enum class PointerEvent { Down, Up, Click, DragBegin, Drag, DragEnd };
bool send(Object& target, PointerEvent event, const Pointer& pointer);

// As if the player did it; takes effect in the next step.
void injectPointer(Vec2 screen, bool down);
void injectBack();
void injectKey(char key);
void injectText(std::string text);

// For App
void read();  // what came since the last frame
void skip();  // while paused: only what happens to the window counts

}  // namespace Input
