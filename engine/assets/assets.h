#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/entity.h"
#include "engine/base/files.h"
#include "engine/base/math.h"

class Bundle;
class Object;

// Something loaded that many can use. It belongs to its bundle, or to whoever made it by hand.
class Asset : public Entity {
public:
    ~Asset() override = default;
    virtual bool isHeld() const { return isReferenced(); }  // by somebody outside
    std::string name;
};

// A picture in memory.
class Texture : public Asset {
public:
    static std::unique_ptr<Texture> decode(std::string_view bytes);  // none when it is no PNG, JPEG or SVG
    static std::unique_ptr<Texture> create(int width, int height, const std::vector<std::uint32_t>& argb);
    std::string encodePng() const;
    int width() const { return width_; }
    int height() const { return height_; }
    std::uint32_t argb(int x, int y) const;  // of one pixel, y down; 0 outside

    struct Pixels;  // see engine/assets/texture.h
    Pixels& pixels() const { return *pixels_; }
    Texture(int width, int height);  // clear
    Texture(int width, int height, std::unique_ptr<Pixels> pixels);
    ~Texture() override;

private:
    int width_, height_;
    std::unique_ptr<Pixels> pixels_;
};

// A piece of a texture. With a border it grows like a frame: corners keep their size.
class Sprite : public Asset {
public:
    static std::unique_ptr<Sprite> of(const Ref<Texture>& texture);  // the whole of it, pivot in the centre

    Ref<Texture> texture;
    Rect part;  // in pixels, y down
    Vec2 pivot{0.5f};
    float border = 0;         // in pixels
    float pixelsPerUnit = 1;  // pixels for one design unit
    Vec2 size() const { return part.size() / pixelsPerUnit; }

    const Sprite& gray() const;        // the same without its colours
    void showAs(const Sprite& other);  // from now on

private:
    mutable std::unique_ptr<Texture> grayTexture_;
    mutable std::unique_ptr<Sprite> gray_;
};

// Sprites that are loaded together. Each is decoded when it is first drawn, so one that isn't costs next to nothing.
// In a bundle it is NAME.spriteatlas, JSON that says where in NAME.pictures each has its PNG (from which byte, and how
// many), and maybe one of half the size. What it leaves out is as in `Sprite`:
//   {"coin": {"png": [0, 900], "half": [900, 300], "pixelsPerUnit": 2},
//    "panel": {"png": [1200, 500], "border": 24, "pivot": [0.5, 0]}}
class Atlas : public Asset {
public:
    static std::unique_ptr<Atlas> parse(std::string_view json, std::string pictures);
    Ref<Sprite> sprite(std::string_view name) const;  // none when it has no such
    std::vector<Ref<Sprite>> sprites() const;
    bool isHeld() const override;

private:
    std::map<std::size_t, std::unique_ptr<Texture>> textures_;  // by their first byte
    std::map<std::string, std::unique_ptr<Sprite>, std::less<>> sprites_;
};

class TextAsset : public Asset {
public:
    std::string text;
};

class SoundClip : public Asset {
public:
    static std::unique_ptr<SoundClip> decode(std::string bytes);  // none when it is no OGG, MP3 or WAV
    double length() const;                                        // in seconds

    struct Sound;  // see engine/assets/audio.cpp
    Sound& sound() const { return *sound_; }
    SoundClip();
    ~SoundClip() override;

private:
    std::unique_ptr<Sound> sound_;
};

// The letters of texts. What a font lacks comes from the phone's own fonts.
class Font : public Asset {
public:
    std::string bytes;  // a TrueType or OpenType file
};

// A stored view: a tree of nodes with widgets, components, their fields and clicks. See docs/templates.md.
class Template : public Asset {
public:
    static std::unique_ptr<Template> parse(std::string name, std::string_view xml);  // none when it is no XML
    ~Template() override;

    enum class Place { Stored, Reset, KeepWorld };
    // Fields are bound and `created` has run for all of it when this returns.
    Object& instantiate(Object* parent = nullptr, Place place = Place::Stored) const;

    // What doesn't fit its classes: unknown widgets, fields without a node, clicks without an action.
    // No code of these classes runs for it but their constructors.
    std::vector<std::string> problems() const;

    Ref<Bundle> home;  // what it names is looked for there first

    // Where `Use` finds the templates that its home lacks: among the built-in resources.
    static std::function<Ref<Template>(std::string_view name)> source;

private:
    struct View;
    explicit Template(std::unique_ptr<View> view);
    std::unique_ptr<View> view_;
};

// An archive of assets: a zip file. It can be loaded once; names carry their suffix except templates
// (NAME.xml): "NoticePopup", "ui.spriteatlas", "card_101.png", "click.ogg", "font.ttf", "level_index.json".
class Bundle : public Asset {
public:
    static std::unique_ptr<Bundle> open(const Files::Path& file);  // none with one log line when it isn't one
    ~Bundle() override;

    // Each asset is decoded once. None when missing, of another kind or broken.
    template <class T>
    Ref<T> load(std::string_view name);
    Ref<Sprite> findSprite(
        std::string_view name);  // a picture of that name, or a piece of any of its atlases
    std::vector<std::string> names() const;

    static inline Bundle* asking = nullptr;  // the home of the template whose settings are just being read

    // Without `thorough` its assets live on for those who still hold them.
    static void unload(std::unique_ptr<Bundle> bundle, bool thorough);
    static void freeUnused();  // those that have lived on and are no longer held

private:
    struct Archive;
    explicit Bundle(std::unique_ptr<Archive> archive);

    std::unique_ptr<Archive> archive_;
    std::multimap<std::string, std::unique_ptr<Asset>, std::less<>> loaded_;
};

// Assets built into the app, by path without suffix: "Effect/Prefab/coinBoomCoin", "animations/popup". They
// are the bundle resources.ab of the app's package and are never unloaded.
namespace Resources {
void use(const Files::Path& package);  // the folder that holds them
template <class T>
Ref<T> load(std::string_view path);
}  // namespace Resources

// Stored values that name an asset: from the template's own bundle, else from the open bundles, the newest
// first, and the resources. For a sprite the registered atlases stand in place of the open bundles.
bool readSetting(std::string_view name, Ref<Sprite>& value);
bool readSetting(std::string_view name, Ref<Atlas>& value);
bool readSetting(std::string_view name, Ref<Template>& value);
bool readSetting(std::string_view name, Ref<SoundClip>& value);
bool readSetting(std::string_view name, Ref<TextAsset>& value);
