#include "engine/assets/atlases.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/drawing/painter.h"

namespace {

std::vector<Ref<Atlas>> atlases;

// What stands in for an unknown sprite, until an atlas comes that knows it.
struct Tile {
    std::unique_ptr<Texture> texture;
    std::unique_ptr<Sprite> sprite;
};
auto& tiles() {
    static std::map<std::string, Tile, std::less<>> all;
    return all;
}

// One line of letters, as large as fits.
void write(Painter& painter, std::string_view word, const Rect& room) {
    float width = 0;
    for (char c : word) width += Glyphs::advance(char32_t(c));
    float size = std::min(room.size().y, room.size().x / std::max(width, 0.1f));
    Vec2 pen(room.centre().x - width * size / 2, room.centre().y - Glyphs::capHeight() * size / 2);
    for (char c : word) {
        const Glyph& glyph = Glyphs::get(char32_t(c), size, Glyphs::Look::Plain, 0);
        if (glyph.page) painter.letter(glyph, pen, 1, Color());
        pen.x += Glyphs::advance(char32_t(c)) * size;
    }
}

std::unique_ptr<Texture> drawTile(std::string_view name) {
    const int size = 96, round = 18;
    std::uint32_t shade = 7;
    for (char c : name) shade = shade * 31 + static_cast<unsigned char>(c);
    std::vector<std::uint32_t> argb(size * size);
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            float dx = std::max({round - x - 0.5f, x + 0.5f - (size - round), 0.0f});
            float dy = std::max({round - y - 0.5f, y + 0.5f - (size - round), 0.0f});
            float inside = std::clamp(round - std::hypot(dx, dy) + 0.5f, 0.0f, 1.0f);
            argb[y * size + x] = std::uint32_t(inside * 255) << 24 | (0x506880 + (shade & 0x3f3f3f));
        }
    Picture picture(Texture::create(size, size, argb));
    Painter painter(picture);
    painter.begin({{1, 0}, {0, -1}, {0, size}}, 1, {0, 0, size, size}, true);
    int lines = 1 + int(std::ranges::count(name, '_'));
    float height = std::min(24.0f, 84.0f / float(lines)), top = (size + height * float(lines)) / 2;
    for (std::string_view rest = name; !rest.empty(); top -= height) {
        std::string_view word = rest.substr(0, rest.find('_'));
        write(painter, word, {{6, top - height}, {size - 6, top}});
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
    }
    painter.finish();
    return picture.take();
}

// Numbers of the list, as many as asked for; the rest is 0.
template <int count>
std::array<float, count> numbers(const Json& list) {
    std::array<float, count> read{};
    for (int i = 0; i < count && list.is_array() && i < int(list.size()); i++)
        if (list[i].is_number()) read[i] = list[i].get<float>();
    return read;
}

float number(const Json& object, const char* key, float fallback) {
    auto found = object.find(key);
    return found != object.end() && found->is_number() ? found->get<float>() : fallback;
}

}  // namespace

std::unique_ptr<Atlas> Atlas::parse(std::string_view json, std::unique_ptr<Texture> texture) {
    Json stored = parseJson(json);
    if (!texture || !stored.is_object() || !stored.contains("sprites")) return nullptr;

    auto atlas = std::make_unique<Atlas>();
    Rect whole{{0, 0}, {texture->width(), texture->height()}};
    float pixelsPerUnit = number(stored, "pixelsPerUnit", 1);
    for (auto& [name, entry] : stored["sprites"].items()) {
        if (!entry.is_object()) return nullptr;
        auto [x, y, width, height] = numbers<4>(entry.value("rect", Json()));
        auto sprite = std::make_unique<Sprite>();
        sprite->name = name;
        sprite->texture = *texture;
        sprite->part = Rect::at({x, y}, {width, height});
        sprite->border = std::max(0.0f, number(entry, "border", 0));
        sprite->pixelsPerUnit = number(entry, "pixelsPerUnit", pixelsPerUnit);
        if (entry.contains("pivot")) {
            auto [px, py] = numbers<2>(entry["pivot"]);
            sprite->pivot = {px, py};
        }
        bool inside =
            width > 0 && height > 0 && whole.contains(sprite->part.min) && whole.contains(sprite->part.max);
        if (!inside || sprite->pixelsPerUnit <= 0) return nullptr;
        atlas->sprites_.emplace(name, std::move(sprite));
    }
    atlas->texture_ = std::move(texture);
    return atlas;
}

Ref<Sprite> Atlas::sprite(std::string_view name) const {
    auto found = sprites_.find(name);
    return found == sprites_.end() ? nullptr : found->second.get();
}

std::vector<Ref<Sprite>> Atlas::sprites() const {
    std::vector<Ref<Sprite>> all;
    for (auto& [name, sprite] : sprites_) all.push_back(sprite.get());
    return all;
}

bool Atlas::isHeld() const {
    return isReferenced() ||
           std::any_of(sprites_.begin(), sprites_.end(), [](auto& s) { return s.second->isHeld(); });
}

void AtlasRegistry::add(const Ref<Atlas>& atlas) {
    if (!atlas) return;
    std::erase_if(atlases, [&](auto& known) { return !known || known == atlas; });
    atlases.push_back(atlas);
    for (auto& [name, tile] : tiles())
        if (auto found = atlas->sprite(name)) tile.sprite->showAs(*found);
}

Ref<Sprite> AtlasRegistry::findOrNone(std::string_view name) {
    for (auto atlas = atlases.rbegin(); atlas != atlases.rend(); ++atlas)
        if (*atlas)
            if (auto found = (*atlas)->sprite(name)) return found;
    return nullptr;
}

Ref<Sprite> AtlasRegistry::find(std::string_view name) {
    if (name.empty()) return nullptr;
    if (auto found = findOrNone(name)) return found;
    auto tile = tiles().find(name);
    if (tile == tiles().end()) {
        logWarning("There is no sprite \"{}\".", name);
        auto texture = drawTile(name);
        auto sprite = Sprite::of(*texture);
        sprite->name = name;
        tile = tiles().emplace(name, Tile{std::move(texture), std::move(sprite)}).first;
    }
    return *tile->second.sprite;
}
