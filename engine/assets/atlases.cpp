/*
 * Turns an atlas's JSON and picture bytes into sprites, and looks sprites up by name in the
 * registered atlases. A name that none of them knows gets a drawn tile, which is kept, so asking
 * again gives the same sprite. When an atlas is added later, tiles whose names it has are told to
 * show its sprites, so references handed out earlier need no new lookup.
 */
#include "engine/assets/atlases.h"

#include <algorithm>
#include <array>
#include <map>
#include <vector>

#include "engine/assets/texture.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/drawing/tile.h"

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

// The first two numbers of a list; 0 for what is missing.
std::array<double, 2> twoNumbers(const Json& object, const char* key) {
    const Json& list = member(object, key);
    std::array<double, 2> read{};
    for (std::size_t i = 0; i < 2 && list.is_array() && i < list.size(); i++)
        if (list[i].is_number()) read[i] = list[i].get<double>();
    return read;
}

float number(const Json& object, const char* key, float fallback) {
    const Json& found = member(object, key);
    return found.is_number() ? found.get<float>() : fallback;
}

// The range is checked in doubles, before the casts, since a negative number can't be cast to
// size_t. A bad or missing range gives an empty view at the end of the pictures, not a null one,
// so that parse can still subtract pointers: of 1000 bytes, [900, 300] would reach 1200 and gives
// the empty view at 1000.
std::string_view bytesOf(const Json& entry, const char* key, std::string_view pictures) {
    const auto [first, count] = twoNumbers(entry, key);
    const bool inside = first >= 0 && count > 0 && first + count <= double(pictures.size());
    return inside ? pictures.substr(std::size_t(first), std::size_t(count))
                  : pictures.substr(pictures.size());
}

}  // namespace

std::unique_ptr<Atlas> Atlas::parse(std::string_view json, std::string pictures) {
    const Json stored = parseJson(json);
    if (!stored.is_object()) return nullptr;

    const auto file = std::make_shared<const std::string>(std::move(pictures));
    auto atlas = std::make_unique<Atlas>();
    for (auto& [name, entry] : stored.items()) {
        const std::string_view png = bytesOf(entry, "png", *file);
        // Entries whose PNG starts at the same byte share one texture.
        auto& texture = atlas->textures_[png.data() - file->data()];
        if (!texture) texture = decodeWhenDrawn(file, png, name);
        if (!texture) return nullptr;
        texture->pixels().half = decodeWhenDrawn(file, bytesOf(entry, "half", *file), name);

        auto sprite = Sprite::of(*texture);
        sprite->name = name;
        sprite->border = std::max(0.0f, number(entry, "border", 0));
        sprite->pixelsPerUnit = number(entry, "pixelsPerUnit", 1);
        // Without the key the pivot of Sprite::of stays; a list with one number sets y to 0.
        if (const auto [x, y] = twoNumbers(entry, "pivot"); entry.contains("pivot")) sprite->pivot = {x, y};
        // Sprite::size() divides by this. One bad entry rejects the whole atlas.
        if (sprite->pixelsPerUnit <= 0) return nullptr;
        atlas->sprites_.emplace(name, std::move(sprite));
    }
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

// The atlas owns its sprites, so one that is still in use must keep it alive.
bool Atlas::isHeld() const {
    return isReferenced() ||
           std::any_of(sprites_.begin(), sprites_.end(), [](auto& s) { return s.second->isHeld(); });
}

void AtlasRegistry::add(const Ref<Atlas>& atlas) {
    if (!atlas) return;
    // Adding an atlas again makes it the newest instead of listing it twice.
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

// The name alone isn't enough: a sprite from an atlas may share it, so the texture must be the
// drawn one too.
bool AtlasRegistry::isTile(const Sprite& sprite) {
    auto tile = tiles().find(sprite.name);
    return tile != tiles().end() && sprite.texture == tile->second.texture.get();
}
