#pragma once

#include <functional>
#include <string>

#include "engine/base/math.h"

class Texture;

// What the window tells, turned into the game's own terms: pixels with y up.
struct WindowEvents {
    std::function<void(Vec2 at, bool down)> pointer;
    std::function<void(float notches)> wheel;
    std::function<void(std::string)> text;      // with \b and \n
    std::function<void(std::string)> composed;  // all of it, at each change
    std::function<void()> back;
    std::function<void(char)> keyUp;
};

// Without a window, as in a test, all of it does nothing.
namespace Window {

bool open(const std::string&
              title);  // as large as the screen; false, with a log line, when there is none to be had
void setIcon(const Texture& icon);
void readEvents(const WindowEvents& events);
void setTyping(bool on);                 // shows the phone's keyboard
void setTypingPlace(const Rect& place);  // of the text, which the keyboard and its suggestions leave free
bool isTyping();
void setKeepAwake(bool on);
void draw();                               // shows what there is to see
bool waitsForScreen(int framesPerSecond);  // at the end of `draw`, and so keeps that pace
void close();

}  // namespace Window
