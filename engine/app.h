#pragma once

#include <functional>
#include <string>

#include "engine/base/signal.h"

struct AppOptions {
    std::string title;
    int width = 640, height = 1136;  // pixels of the window
    bool headless = false;           // draws into memory, without a window and without sound
    int speed = 1;                   // so many times as fast runs the clock, for what needs no server
    std::string assets;              // folder with the packed content of the app's package
    std::string data;                // folder that the game may write to
};

// The running program, above all other parts of the engine: one step after the other, each in this order:
//   loaded scenes, input, started components, posted actions (also those posted meanwhile), fixed steps
//   of 0.02 s, updates, timers and tweens and flows, late updates, layout, drawing, end-of-frame flows,
//   destroyed objects are freed.
namespace App {

bool start(const AppOptions& options);  // false, with a log line, when there is no window to be had
void run();                             // steps with the real clock until quit() or the window closes
void step(double seconds);              // one frame; with it a test plays ten minutes in milliseconds
extern Signal<> onStepped;              // after such a frame, when another may begin
void quit();
void stop();  // tells every component that the program ends and frees everything

// Runs the action on the main thread, in this or the next frame. Any thread; safe at any moment.
void post(std::function<void()> action);

const AppOptions& options();
void setFrameRate(int framesPerSecond);

// The phone's own life: a minimised window is paused.
extern Signal<bool> onPause;  // true: into the background; false: back
extern Signal<bool> onFocus;
extern Signal<> onQuit;
void setPaused(bool paused);  // as if the player had minimised the game
bool isPaused();              // then a step moves the clocks and nothing else

}  // namespace App
