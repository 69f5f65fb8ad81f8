#pragma once

#include <functional>
#include <string>

#include "engine/base/math.h"

class Texture;

// What the window tells, turned into the game's own terms: pixels with y up.
struct WindowEvents {
    std::function<void(Vec2 at, bool down)> pointer;
    std::function<void(float notches)> wheel;
    std::function<void(std::string)> text;  // with \b and \n
    std::function<void()> back;
    std::function<void(char)> keyUp;
};

namespace Window {
void setIcon(const Texture& icon);
void readEvents(const WindowEvents& events);
void setTyping(bool on);  // shows the phone's keyboard
bool isTyping();
}  // namespace Window
