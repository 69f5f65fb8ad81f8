#pragma once

#include "engine/assets.h"
#include "engine/component.h"
#include "engine/fields.h"

// Looks at the world straight on. The main camera is the one whose object has the tag "MainCamera".
class Camera : public Component {
public:
    static Camera* main();

    Setting<float> halfHeight{this, "halfHeight", 5.68f};  // of what it sees, in world units
    Setting<Rect> view{this, "view", Rect{{0, 0}, {1, 1}}};  // part of the screen it draws to
    Setting<Color> background{this, "background", Color{0, 0, 0, 1}};

    Vec2 toScreen(Vec3 world) const;  // pixels, y up
    Vec3 toWorld(Vec2 screen) const;
    std::unique_ptr<Texture> render(int width, int height) const;  // one picture, without the canvas
};

// The plane on which screens lie: 640 units wide whatever the phone, 100 units to a world unit. It follows no
// camera, so that screens stand still while the world moves.
class Canvas : public Component {
public:
    Vec2 size() const;      // in its units: 640 by the screen's shape
    float scaleFactor() const;  // pixels for one unit
    // The point of this rectangle, in its units, that lies below a point of the screen.
    static Vec2 screenToLocal(const Object& rectangle, Vec2 screen);
    static Vec2 worldToScreen(Vec3 canvasPoint);
};

// What the player sees now, spinner and all: for pictures that are shared and for tests.
std::unique_ptr<Texture> readScreen();
