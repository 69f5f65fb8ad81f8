/*
 * Maps between the world, the canvas and the pixels of the screen. aim() turns a camera's position
 * and half height into a scale and the pixel where the world's origin lies, and toScreen() and
 * toWorld() apply that mapping forwards and back. A canvas outside the world replaces it with a
 * scale taken from the screen's width alone and puts the origin in the middle. Look counts y down
 * while screen points count it up, hence the flips by the screen's height.
 */
#include "engine/drawing/camera.h"

#include <algorithm>

#include "engine/app.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/world/object.h"

REGISTER_COMPONENT(Camera);
REGISTER_COMPONENT(Canvas);

namespace {

const float worldWidth = 6.4f, unitsPerWorldUnit = 100;

float canvasScale() { return Screen::size().x / worldWidth; }  // pixels for a unit of the world

// Not owned: created() adds a canvas and destroyed() takes it out, so that fitAll() meets no dead
// pointer.
std::vector<Canvas*> canvases;

}  // namespace

Camera* Camera::main() {
    Object* object = Object::findTagged("MainCamera");
    return object ? object->get<Camera>() : nullptr;
}

void Camera::aim(Look& look, const Rect& part) const {
    Vec2 low = part.min * look.screen, high = part.max * look.screen;
    look.clip =
        look.clip.in({int(low.x), int(look.screen.y - high.y), int(high.x), int(look.screen.y - low.y)});
    // Pixels for a world unit: a height of 1920 and a half height of 5.68 give about 169. The
    // lower limit keeps a half height of 0 from dividing by zero.
    look.scale = (high.y - low.y) / (2 * std::max(halfHeight.get(), 0.01f));
    Vec3 at = object().worldPosition();
    Vec2 centre = (low + high) / 2.0f;
    look.middle = Vec2(centre.x - at.x * look.scale, look.screen.y - centre.y + at.y * look.scale);
}

Vec2 Camera::toScreen(Vec3 world) const {
    Look look;
    look.screen = Screen::size();
    aim(look, view);
    return {look.middle.x + world.x * look.scale, look.screen.y - look.middle.y + world.y * look.scale};
}

Vec3 Camera::toWorld(Vec2 screen) const {
    Look look;
    look.screen = Screen::size();
    aim(look, view);
    return {(screen.x - look.middle.x) / look.scale, (screen.y - look.screen.y + look.middle.y) / look.scale,
            0};
}

std::unique_ptr<Texture> Camera::render(int width, int height) const {
    Picture picture(std::max(width, 1), std::max(height, 1), background);
    Stage(this, {{0, 0}, {1, 1}}, Vec2(width, height), false).draw(picture);
    return picture.take();
}

void Canvas::created() {
    canvases.push_back(this);
    object().setScale(1 / unitsPerWorldUnit);
    fit();
}

void Canvas::destroyed() { std::erase(canvases, this); }

void Canvas::fit() {
    if (inWorld) return;
    object().setLayout({.size = size()});  // whatever its parent's rectangle is or becomes
}

void Canvas::fitAll() {
    for (Canvas* canvas : canvases) canvas->fit();
}

void Canvas::shape(Look& look) const {
    look.onCanvas = true;
    // In the world it keeps the clip, scale and middle it was handed.
    if (inWorld) return;
    look.isUi = look.uiLayer = true;
    look.clip = part(look.screen);
    look.scale = look.screen.x / worldWidth;
    look.middle = look.screen / 2.0f;
}

Vec2 Canvas::size() const {
    Vec2 screen = Screen::size();
    float width = worldWidth * unitsPerWorldUnit;
    return {width, width * std::min(screen.y / screen.x, longestShape)};
}

Bounds Canvas::part(Vec2 screen) {
    // At 1080 by 2400 the longest shape takes about 2338.6 pixels, which leaves a band of 30.7 at
    // each end: the part runs from 30 to 2369.
    const float band = std::max(screen.y - screen.x * longestShape, 0.0f) / 2;
    return {0, int(band), int(screen.x), int(screen.y - band)};
}

Vec2 Canvas::screenToLocal(const Object& rectangle, Vec2 screen) {
    return rectangle.toLocal({(screen - Screen::size() / 2.0f) / canvasScale(), 0});
}

Vec2 Canvas::worldToScreen(Vec3 canvasPoint) {
    return Vec2(canvasPoint) * canvasScale() + Screen::size() / 2.0f;
}

std::unique_ptr<Texture> readScreen() {
    Vec2 size = Screen::size();
    Picture picture(int(size.x), int(size.y), {0, 0, 0, 1});
    Stage::onScreen().draw(picture);
    return picture.take();
}
