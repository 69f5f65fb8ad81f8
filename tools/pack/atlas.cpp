#include "atlas.h"

#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "parallel.h"
#include "picture.h"

namespace {

const int gap = 2;  // between sprites; filled with their edges, so that none draws its neighbour in

std::vector<stbrp_rect> place(const std::vector<Picture>& pictures, int& width, int& height) {
    double area = 0;
    int widest = 0;
    for (const Picture& p : pictures) {
        area += double(p.width + 2 * gap) * (p.height + 2 * gap);
        widest = std::max(widest, p.width + 2 * gap);
    }
    for (width = std::max(widest, int(std::sqrt(area) * 1.03));; width += 32) {
        std::vector<stbrp_rect> places;
        for (std::size_t i = 0; i < pictures.size(); i++)
            places.push_back({int(i), pictures[i].width + 2 * gap, pictures[i].height + 2 * gap, 0, 0, 0});
        std::vector<stbrp_node> nodes(width);
        stbrp_context context;
        stbrp_init_target(&context, width, 1 << 14, nodes.data(), width);
        if (!stbrp_pack_rects(&context, places.data(), int(places.size()))) continue;
        height = 1;
        for (const stbrp_rect& r : places) height = std::max(height, r.y + r.h);
        if (height > width * 1.4) continue;
        return places;
    }
}

void copy(const Picture& from, Picture& to, int left, int top) {
    for (int y = -gap; y < from.height + gap; y++)
        for (int x = -gap; x < from.width + gap; x++)
            std::memcpy(to.at(left + x, top + y),
                        from.at(std::clamp(x, 0, from.width - 1), std::clamp(y, 0, from.height - 1)), 4);
}

}  // namespace

PackedAtlas packAtlas(const std::vector<SpriteSource>& sprites, double density) {
    std::vector<Picture> pictures(sprites.size());
    inParallel(sprites.size(), [&](std::size_t i) {
        const SpriteSource& s = sprites[i];
        try {
            pictures[i] = drawSvg(s.svg, int(std::lround(s.width * density)), int(std::lround(s.height * density)));
        } catch (const std::exception& e) {
            throw std::runtime_error("sprite " + s.name + ": " + e.what());
        }
    });

    int width = 0, height = 0;
    std::vector<stbrp_rect> places = place(pictures, width, height);
    Picture sheet(width, height);
    nlohmann::ordered_json json{{"pixelsPerUnit", density}, {"sprites", nlohmann::ordered_json::object()}};
    for (const stbrp_rect& r : places) {
        const SpriteSource& s = sprites[r.id];
        const Picture& picture = pictures[r.id];
        copy(picture, sheet, r.x + gap, r.y + gap);
        auto& entry = json["sprites"][s.name] = {{"rect", {r.x + gap, r.y + gap, picture.width, picture.height}}};
        if (s.border > 0) entry["border"] = s.border * density;
        if (s.pivotX != 0.5 || s.pivotY != 0.5) entry["pivot"] = {s.pivotX, s.pivotY};
    }
    return {json.dump(), encodePng(sheet)};
}
