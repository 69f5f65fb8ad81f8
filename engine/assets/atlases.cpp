#include "engine/assets/atlases.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "engine/base/json.h"
#include "engine/base/log.h"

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

bool AtlasRegistry::isTile(const Sprite& sprite) {
    auto tile = tiles().find(sprite.name);
    return tile != tiles().end() && sprite.texture == tile->second.texture.get();
}
