#pragma once

#include "engine/assets/assets.h"
#include "engine/drawing/graphic.h"

struct Bounds;

// Looks at the world straight on. The main camera is the one whose object has the tag "MainCamera".
class Camera : public Component {
public:
    static Camera* main();  // none when there is no shown one

    Setting<float> halfHeight{this, "halfHeight", 5.68f};    // of what it sees, in world units
    Setting<Rect> view{this, "view", Rect{{0, 0}, {1, 1}}};  // part of the screen it draws to
    Setting<Color> background{this, "background", Color{0, 0, 0, 1}};

    Vec2 toScreen(Vec3 world) const;                               // pixels, y up
    Vec3 toWorld(Vec2 screen) const;                               // at z 0
    std::unique_ptr<Texture> render(int width, int height) const;  // one picture, without the canvas

    void aim(Look& look, const Rect& part) const;  // at the world, on that part of the picture
};

// The plane on which screens lie: 640 units wide whatever the phone, 100 units to a world unit. It follows no
// camera, so that screens stand still while the world moves, unless it stands in the world itself.
class Canvas : public Visual {
public:
    // Height by width. A longer screen keeps a band at both ends, beside the world and the canvas alike.
    static constexpr float longestShape = 2436.0f / 1125;
    static Bounds part(Vec2 screen);  // that it fills, in pixels, y down

    Setting<bool> inWorld{this, "inWorld"};  // as any object, in the size that its template gives it

    Vec2 size() const;  // in its units: 640 by the screen's shape
    // The point of this rectangle, in its units, that lies below a point of the screen.
    static Vec2 screenToLocal(const Object& rectangle, Vec2 screen);
    static Vec2 worldToScreen(Vec3 canvasPoint);

    void created() override;
    void destroyed() override;
    void shape(Look& look) const override;
    static void fitAll();  // to the screen's new size

private:
    void fit();
};

// What the player sees now, spinner and all: for pictures that are shared and for tests.
std::unique_ptr<Texture> readScreen();
