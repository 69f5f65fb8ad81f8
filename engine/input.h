#pragma once

#include "engine/entity.h"
#include "engine/math.h"

#include <vector>

class Object;

// One finger, or the mouse. There is only one at a time.
struct Pointer {
    Vec2 screen;      // pixels, y up
    Vec2 delta;       // pixels since the last event
    Vec3 world;       // where it hits, on the plane of the touched object
    Ref<Object> hit;  // the topmost object below it
};

// What the player does outside of widgets. "Went" is true for one frame.
namespace Input {

bool pointerWentDown();
bool pointerIsDown();
bool pointerWentUp();
Vec2 pointer();  // pixels, y up
bool pointerIsOverUi();

bool backWentDown();       // the phone's back key; Escape here
bool keyWentUp(char key);  // testers' keys

// Everything that takes touches below this point of the screen, topmost first.
std::vector<Object*> hits(Vec2 screen);

// As if the player did it; takes effect in the next step.
void injectPointer(Vec2 screen, bool down);
void injectBack();

}  // namespace Input
