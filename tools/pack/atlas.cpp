/*
 * Turns sprites into one run of PNG bytes and a JSON index that says where each picture lies.
 * Sprites are first reduced to distinct drawings, these are drawn in parallel, and only then are
 * they joined in order, so offsets don't depend on which thread ends first.
 */
#include "atlas.h"

#include <cmath>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string_view>
#include <tuple>

#include "parallel.h"
#include "picture.h"

namespace {

// What a phone of the design's width draws in half its size, and is large enough to be worth a second picture.
bool wantsHalf(const SpriteSource& sprite) {
    // Both limits are exclusive: at density 2, 40 by 50 units is exactly 2000 and gets no half, 40
    // by 51 does.
    return sprite.density > 1.7 && sprite.width * sprite.height > 2000;
}

struct Drawing {
    const SpriteSource* source;
    int width, height;
    std::string png, half;
    std::size_t firstByte = 0;

    void draw() try {
        const Picture picture = drawSvg(source->svg, width, height);
        png = encodePng(picture);
        if (wantsHalf(*source)) half = encodePng(halve(picture));
    } catch (const std::exception& e) {
        throw std::runtime_error("sprite " + source->name + ": " + e.what());
    }
};

}  // namespace

PackedAtlas packAtlas(const std::vector<SpriteSource>& sprites) {
    std::vector<Drawing> drawings;
    std::vector<std::size_t> drawingOf;
    // The keys view the svg text inside sprites and each Drawing points there too, so sprites must
    // outlive both.
    std::map<std::tuple<std::string_view, int, int>, std::size_t> known;
    for (const SpriteSource& s : sprites) {
        int width = int(std::lround(s.width * s.density)), height = int(std::lround(s.height * s.density));
        // The key holds pixels, not units: one svg at 60 by 40 with density 2 and at 120 by 80
        // with density 1 is a single drawing.
        auto [found, isNew] = known.try_emplace({s.svg, width, height}, drawings.size());
        if (isNew) drawings.push_back({&s, width, height});
        drawingOf.push_back(found->second);
    }

    // Each call writes to its own element, and the vector no longer grows.
    inParallel(drawings.size(), [&](std::size_t i) { drawings[i].draw(); });

    std::string pictures;
    for (Drawing& drawing : drawings) {
        // A half follows its picture directly. With a PNG of 300 bytes and a half of 100, the
        // entries are [0, 300] and [300, 100], and the next drawing starts at 400.
        drawing.firstByte = pictures.size();
        pictures += drawing.png + drawing.half;
    }

    auto json = nlohmann::ordered_json::object();
    for (std::size_t i = 0; i < sprites.size(); i++) {
        const SpriteSource& s = sprites[i];
        const Drawing& drawing = drawings[drawingOf[i]];
        auto& entry =
            json[s.name] = {{"png", {drawing.firstByte, drawing.png.size()}}, {"pixelsPerUnit", s.density}};
        if (!drawing.half.empty())
            entry["half"] = {drawing.firstByte + drawing.png.size(), drawing.half.size()};
        if (s.border > 0) entry["border"] = s.border * s.density;
        if (s.pivotX != 0.5 || s.pivotY != 0.5) entry["pivot"] = {s.pivotX, s.pivotY};
    }
    return {json.dump(), std::move(pictures)};
}
