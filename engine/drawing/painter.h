#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/drawing/glyphs.h"
#include "engine/drawing/graphic.h"
#include "engine/drawing/raster.h"

// Where pictures end up: the window or memory.
class Device {
public:
    virtual ~Device() = default;
    virtual void draw(const Texture& texture, std::span<const Quad> quads, const Bounds& clip) = 0;
};

// Draws in the units of an object. Consecutive quads of one texture go out in one call.
class Painter {
public:
    explicit Painter(Device& device) : device_(device) {}
    ~Painter() { finish(); }

    // What holds for the object that is drawn next.
    void begin(const Place& place, float alpha, const Bounds& clip, bool still);
    const Place& place() const { return place_; }
    float scale() const { return scale_; }   // pixels for one unit
    bool isStill() const { return still_; }  // stands where it stood in the frame before

    void fill(const Rect& to, Color color);
    // With a border its corners keep their size. Of both only what lies in `within` is drawn.
    void sprite(const Sprite& sprite, const Rect& to, Color color, const Rect& within);
    void sprite(const Sprite& sprite, const Rect& to, Color color) { this->sprite(sprite, to, color, to); }
    void letter(const Glyph& glyph, Vec2 pen, float unit,
                Color color);  // `unit`: the size of one of its pixels
    // Any piece. `density`: the texture's pixels for one of the screen, by which a smaller copy is chosen.
    void quad(const Texture& texture, const std::array<Vec2, 4>& to, const std::array<Vec2, 4>& texels,
              Color color, float density = 1);
    void finish();  // hands out what still waits

private:
    void piece(const Texture& texture, Rect to, Rect texels, Color color, float density, const Rect& within);
    bool shows(const Quad& quad) const;
    void add(const Texture& texture, const Quad& quad);

    Device& device_;
    const Texture* texture_ = nullptr;  // of the quads that wait
    std::vector<Quad> quads_;
    Bounds clip_;

    Place place_;
    float scale_ = 1, alpha_ = 1;
    bool still_ = true;
};

// A picture in memory to draw on.
class Picture : public Device {
public:
    Picture(int width, int height, Color background);
    explicit Picture(std::unique_ptr<Texture> texture) : texture_(std::move(texture)) {}
    void draw(const Texture& texture, std::span<const Quad> quads, const Bounds& clip) override;
    std::unique_ptr<Texture> take() { return std::move(texture_); }
    const Texture& texture() const { return *texture_; }

private:
    std::unique_ptr<Texture> texture_;
};
