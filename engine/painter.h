#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/assets.h"
#include "engine/raster.h"

// Where pictures end up: the window or memory.
class Device {
public:
    virtual ~Device() = default;
    virtual void draw(const Texture& texture, std::span<const Quad> quads, const Clip& clip) = 0;
};

// From the units of an object to pixels, y down.
struct Place {
    Vec2 x{1, 0}, y{0, 1};  // one unit to the right, one unit up
    Vec2 origin{0};

    Vec2 operator()(Vec2 p) const { return x * p.x + y * p.y + origin; }
    bool isUpright() const { return x.y == 0 && y.x == 0; }
    Vec2 back(Vec2 pixel) const;  // the point that lies there
    bool operator==(const Place&) const = default;
};

// Draws in the units of an object. Consecutive quads of one texture go out in one call.
class Painter {
public:
    explicit Painter(Device& device) : device_(device) {}
    ~Painter() { flush(); }

    // What holds for the object that is drawn next.
    void begin(const Place& place, float alpha, const Clip& clip, bool still);
    const Place& place() const { return place_; }
    float scale() const { return scale_; }   // pixels for one unit
    bool isStill() const { return still_; }  // stands where it stood in the frame before

    void fill(const Rect& to, Color color);
    void sprite(const Sprite& sprite, const Rect& to, Color color);
    void frame(const Sprite& sprite, const Rect& to, Color color);  // its corners keep their size
    // Any piece. `density`: the texture's pixels for one of the screen, by which a smaller copy is chosen.
    void quad(const Texture& texture, const std::array<Vec2, 4>& to, const std::array<Vec2, 4>& texels,
              Color color, float density = 1);

private:
    void flush();

    Device& device_;
    const Texture* texture_ = nullptr;  // of the quads that wait
    std::vector<Quad> quads_;
    Clip clip_;

    Place place_;
    float scale_ = 1, alpha_ = 1;
    bool still_ = true;
};

// A picture in memory to draw on.
class Picture : public Device {
public:
    Picture(int width, int height, Color background);
    void draw(const Texture& texture, std::span<const Quad> quads, const Clip& clip) override;
    std::unique_ptr<Texture> take() { return std::move(texture_); }
    const Texture& texture() const { return *texture_; }

private:
    std::unique_ptr<Texture> texture_;
};
