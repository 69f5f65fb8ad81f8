/*
 * Frame steps with empty bodies, except that open sets the screen size, which Screen::size and
 * safeArea then hand out.
 */
#include "engine/frame.h"

#include "engine/app.h"

void Frame::open(const AppOptions& options) { Screen::resize(options.width, options.height); }
void Frame::input() {}
void Frame::layout() {}
void Frame::draw() {}
void Frame::close() {}
void App::setKeepAwake(bool) {}

namespace {
Vec2 screenSize{640, 1136};
}

Vec2 Screen::size() { return screenSize; }
Rect Screen::safeArea() { return {{0, 0}, screenSize}; }
void Screen::resize(int width, int height) { screenSize = {width, height}; }
