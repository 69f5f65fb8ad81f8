#include "atlas.h"

#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string_view>
#include <tuple>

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

PackedAtlas packAtlas(const std::vector<SpriteSource>& sprites) {
    struct Drawing {
        const SpriteSource* source;
        int width, height;
    };
    std::vector<Drawing> drawings;
    std::vector<std::size_t> drawingOf;
    std::map<std::tuple<std::string_view, int, int>, std::size_t> known;
    for (const SpriteSource& s : sprites) {
        int width = int(std::lround(s.width * s.density)), height = int(std::lround(s.height * s.density));
        auto [found, isNew] = known.try_emplace({s.svg, width, height}, drawings.size());
        if (isNew) drawings.push_back({&s, width, height});
        drawingOf.push_back(found->second);
    }

    std::vector<Picture> pictures(drawings.size());
    inParallel(drawings.size(), [&](std::size_t i) {
        try {
            pictures[i] = drawSvg(drawings[i].source->svg, drawings[i].width, drawings[i].height);
        } catch (const std::exception& e) {
            throw std::runtime_error("sprite " + drawings[i].source->name + ": " + e.what());
        }
    });

    int width = 0, height = 0;
    std::vector<stbrp_rect> places = place(pictures, width, height);
    Picture sheet(width, height);
    for (const stbrp_rect& r : places) copy(pictures[r.id], sheet, r.x + gap, r.y + gap);

    nlohmann::ordered_json json{{"pixelsPerUnit", 2}, {"sprites", nlohmann::ordered_json::object()}};
    for (std::size_t i = 0; i < sprites.size(); i++) {
        const SpriteSource& s = sprites[i];
        const stbrp_rect& place = places[drawingOf[i]];
        const Picture& picture = pictures[drawingOf[i]];
        auto& entry = json["sprites"][s.name] = {
            {"rect", {place.x + gap, place.y + gap, picture.width, picture.height}}};
        if (s.density != 2) entry["pixelsPerUnit"] = s.density;
        if (s.border > 0) entry["border"] = s.border * s.density;
        if (s.pivotX != 0.5 || s.pivotY != 0.5) entry["pivot"] = {s.pivotX, s.pivotY};
    }
    return {json.dump(), encodePng(sheet)};
}
