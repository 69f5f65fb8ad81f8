/*
 * Opens zip archives as bundles and makes typed assets of their entries on demand. A request goes
 * from a name to an entry, then to what the bundle has already made of that entry, and failing
 * that through Archive::read to the Kind of the wanted type, which turns bytes into an asset. Open
 * bundles stand in one shared list that name lookups for settings search after the bundle that is
 * asking. A bundle owns its assets; unloading can pass them to a list of survivors, from which
 * freeUnused drops whatever nobody holds any longer.
 */
#include <zip.h>

#include <algorithm>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/atlases.h"
#include "engine/assets/audio.h"
#include "engine/base/json.h"
#include "engine/base/log.h"

struct Bundle::Archive {
    std::string name;
    zip_t* zip;
    // From the whole name to the index in the zip. The transparent comparison lets a string_view
    // be looked up without building a string.
    std::map<std::string, zip_int64_t, std::less<>> entries;
    std::vector<std::string> atlases;  // among the entries
    std::jthread decodingSounds;

    // An index without a name is skipped, and of two entries with the same name the first one
    // stays.
    Archive(std::string name, zip_t* zip) : name(std::move(name)), zip(zip) {
        for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); i++)
            if (const char* entry = zip_get_name(zip, zip_uint64_t(i), 0)) entries.emplace(entry, i);
        for (auto& [entry, index] : entries)
            if (entry.ends_with(".spriteatlas")) atlases.push_back(entry);
    }
    // Discarding closes the archive without writing anything back.
    ~Archive() { zip_discard(zip); }

    // A missing entry gives none silently, a damaged one gives none with an error in the log.
    std::optional<std::string> read(std::string_view entry) {
        auto found = entries.find(entry);
        if (found == entries.end()) return {};
        zip_stat_t about;
        zip_file_t* file = zip_fopen_index(zip, zip_uint64_t(found->second), 0);
        bool known = file && zip_stat_index(zip, zip_uint64_t(found->second), 0, &about) == 0;
        // The claimed size is capped before memory is taken for it. An entry that claims 300 MiB
        // gets room for 256 MiB, so the count read can't match the claim and it ends as damaged.
        std::string content(known ? std::min<std::size_t>(about.size, largest) : 0, '\0');
        bool whole = known && zip_fread(file, content.data(), content.size()) == zip_int64_t(about.size);
        char more;  // the check sum is looked at with the end
        // At a proper end this read gives 0; it gives 1 when the entry is longer than it claims,
        // and -1 when the check sum fails.
        if (whole && zip_fread(file, &more, 1) != 0) whole = false;
        if (file) zip_fclose(file);
        if (whole) return content;
        logError("{}: {} is damaged.", name, entry);
        return {};
    }

    static constexpr std::size_t largest = 256 << 20;  // a file that claims more is no asset
};

namespace {

using Read = std::function<std::optional<std::string>(std::string_view)>;

// Not owned: the constructor of a bundle adds it and the destructor takes it out, so the order is
// that of opening.
std::vector<Bundle*> openBundles;

// Assets of unloaded bundles that somebody still holds.
std::vector<std::unique_ptr<Asset>> survivors;

// How each kind of asset is named in an archive, when its suffix is left out, and how it is made of the
// bytes.
template <class T>
struct Kind;

template <>
struct Kind<Texture> {
    // Tried in this order: with both hero.png and hero.svg in the archive, "hero" means hero.png.
    static constexpr const char* suffixes[] = {".png", ".jpg", ".svg"};
    static auto make(std::string, std::string bytes, const Read&) { return Texture::decode(bytes); }
};
template <>
struct Kind<Atlas> {
    static constexpr const char* suffixes[] = {".spriteatlas"};
    // An atlas is two entries: ui.spriteatlas holds the description, and ui.pictures beside it the
    // pictures. Without the second one there is no atlas.
    static std::unique_ptr<Atlas> make(std::string entry, std::string json, const Read& read) {
        auto pictures = read(entry.substr(0, entry.rfind('.')) + ".pictures");
        return pictures ? Atlas::parse(json, std::move(*pictures)) : nullptr;
    }
};
template <>
struct Kind<TextAsset> {
    static constexpr const char* suffixes[] = {".json", ".txt", ".xml"};
    static auto make(std::string, std::string text, const Read&) {
        auto asset = std::make_unique<TextAsset>();
        asset->text = std::move(text);
        return asset;
    }
};
template <>
struct Kind<SoundClip> {
    static constexpr const char* suffixes[] = {".ogg", ".mp3", ".wav"};
    static auto make(std::string, std::string bytes, const Read&) {
        return SoundClip::decode(std::move(bytes));
    }
};
template <>
struct Kind<Font> {
    static constexpr const char* suffixes[] = {".ttf", ".otf"};
    static auto make(std::string, std::string bytes, const Read&) {
        auto font = std::make_unique<Font>();
        font->bytes = std::move(bytes);
        return font;
    }
};
template <>
struct Kind<Template> {
    static constexpr const char* suffixes[] = {".xml"};
    // The view keeps the entry name without its suffix for its messages, whatever name load gives
    // the asset later.
    static auto make(std::string entry, std::string xml, const Read&) {
        return Template::parse(entry.substr(0, entry.rfind('.')), xml);
    }
};

template <>
struct Kind<Sprite> : Kind<Texture> {};  // a picture on its own is one too

// The whole name of what may be asked for without its suffix; none when it is missing.
template <class T>
std::string_view entryOf(const auto& archive, std::string_view name) {
    // The exact name goes first, then each suffix in turn. The result points at the key in the
    // map, so it stays valid as long as the archive does.
    auto entry = archive.entries.find(name);
    for (std::string suffix : Kind<T>::suffixes)
        if (entry == archive.entries.end()) entry = archive.entries.find(std::string(name) + suffix);
    return entry == archive.entries.end() ? std::string_view() : entry->first;
}

// Read errors are logged by the archive, so only bytes that make no asset are reported here. The
// reader is passed on for kinds that need a second entry.
template <class T>
std::unique_ptr<T> decode(auto& archive, std::string_view entry) {
    auto read = [&](std::string_view entry) { return archive.read(entry); };
    auto bytes = read(entry);
    if (!bytes) return nullptr;
    auto asset = Kind<T>::make(std::string(entry), std::move(*bytes), read);
    if (!asset) logError("{}: {} can't be read.", archive.name, entry);
    return asset;
}

}  // namespace

std::unique_ptr<Bundle> Bundle::open(const Files::Path& file) {
    int error = 0;
    zip_t* zip = zip_open(file.c_str(), ZIP_RDONLY, &error);
    if (zip) return std::unique_ptr<Bundle>(new Bundle(std::make_unique<Archive>(file.string(), zip)));
    logError("{} is {}.", file.string(), error == ZIP_ER_NOENT ? "missing" : "no bundle");
    return nullptr;
}

Bundle::Bundle(std::unique_ptr<Archive> archive) : archive_(std::move(archive)) {
    openBundles.push_back(this);
    // Without sound output clips are left to load, which decodes each one when it is first asked
    // for.
    if (!Audio::isHeard()) return;
    std::vector<Audio::Undecoded> sounds;
    for (auto& [name, index] : archive_->entries) {
        auto bytes = name.ends_with(".ogg") ? archive_->read(name) : std::nullopt;
        if (!bytes) continue;
        auto clip = std::make_unique<SoundClip>();
        clip->name = name;
        // The thread keeps a plain pointer. Moving the owner into loaded_ leaves the clip at the
        // same address, and load finds it there instead of decoding it again.
        sounds.push_back({clip.get(), std::move(*bytes)});
        loaded_.emplace(name, std::move(clip));
    }
    if (!sounds.empty()) archive_->decodingSounds = Audio::decodeAside(std::move(sounds));
}

Bundle::~Bundle() {
    // Assigning an empty thread asks the old one to stop and waits for it, while the clips it
    // fills are still alive.
    archive_->decodingSounds = {};
    std::erase(openBundles, this);
}

std::vector<std::string> Bundle::names() const {
    std::vector<std::string> names;
    for (auto& [name, index] : archive_->entries) names.push_back(name);
    return names;
}

template <class T>
Ref<T> Bundle::load(std::string_view name) {
    const std::string_view entry = entryOf<T>(*archive_, name);
    if (entry.empty()) return nullptr;
    // One entry can have several assets, such as a texture and the sprite made of it, so the type
    // decides. The key is the whole entry name: "coin" and "coin.png" lead to the same asset.
    auto [first, last] = loaded_.equal_range(entry);
    for (auto known = first; known != last; ++known)
        if (auto* found = dynamic_cast<T*>(known->second.get())) return found;

    std::unique_ptr<T> asset;
    // A sprite takes its texture through load, so that both requests share one texture.
    if constexpr (!std::is_same_v<T, Sprite>) asset = decode<T>(*archive_, entry);
    else if (auto texture = load<Texture>(entry)) asset = Sprite::of(texture);
    if (!asset) return nullptr;
    asset->name = name;
    // Uses in the template, and the names in its settings, are looked up in this bundle first.
    if constexpr (std::is_same_v<T, Template>) asset->home = this;
    return static_cast<T*>(loaded_.emplace(entry, std::move(asset))->second.get());
}

// A picture of its own wins over one in an atlas. Atlases are loaded as the search reaches them,
// in order of name, and one that can't be read is passed over.
Ref<Sprite> Bundle::findSprite(std::string_view name) {
    if (auto picture = load<Sprite>(name)) return picture;
    for (const std::string& entry : archive_->atlases) {
        auto atlas = load<Atlas>(entry);
        if (auto sprite = atlas ? atlas->sprite(name) : nullptr) return sprite;
    }
    return nullptr;
}

void Bundle::unload(std::unique_ptr<Bundle> bundle, bool thorough) {
    // Assets have to move out before the bundle goes, as it destroys what it still owns, held or
    // not. That is what a thorough unload does.
    if (bundle && !thorough)
        for (auto& [name, asset] : bundle->loaded_) survivors.push_back(std::move(asset));
    bundle.reset();
    freeUnused();
}

// In rounds: a sprite holds its texture.
void Bundle::freeUnused() {
    // For a sprite that alone holds its texture, the first round frees the sprite, the second the
    // texture, and the third finds nothing and ends the loop.
    while (std::erase_if(survivors, [](auto& asset) { return !asset->isHeld(); }) > 0) {
    }
}

static Files::Path packageFolder;

void Resources::use(const Files::Path& package) { packageFolder = package; }

static Bundle* resources() {
    static std::map<Files::Path, std::unique_ptr<Bundle>> bundles;  // tests start the app more than once
    auto [found, fresh] = bundles.try_emplace(packageFolder);
    // A failed opening stays in the map as null, so it is neither tried nor logged again for that
    // folder.
    if (fresh) found->second = Bundle::open(packageFolder / "resources.ab");
    return found->second.get();
}

template <class T>
Ref<T> Resources::load(std::string_view path) {
    return resources() ? resources()->load<T>(path) : nullptr;
}

// The templates are defined in this source file, so a new kind of asset needs a line below as well
// as its Kind.
#define ASSET_KIND(T)                               \
    template Ref<T> Bundle::load(std::string_view); \
    template Ref<T> Resources::load(std::string_view)
ASSET_KIND(Texture);
ASSET_KIND(Sprite);
ASSET_KIND(Atlas);
ASSET_KIND(TextAsset);
ASSET_KIND(SoundClip);
ASSET_KIND(Font);
ASSET_KIND(Template);

namespace {

template <class T>
bool findAsset(std::string_view name, Ref<T>& value) {
    if (Bundle::asking && (value = Bundle::asking->load<T>(name))) return true;
    for (std::size_t i = openBundles.size(); i-- > 0;)  // the newest first
        if (auto found = openBundles[i]->load<T>(name)) return value = found, true;
    // The resources may not be open yet, and then are not in the list above; this opens them. When
    // nothing is found, the value ends up empty.
    return static_cast<bool>(value = Resources::load<T>(name));
}

// The asking bundle comes first, then the registered atlases, then the resources. An empty name
// means no sprite and starts no search.
Ref<Sprite> findSprite(std::string_view name) {
    if (name.empty()) return nullptr;
    if (auto own = Bundle::asking ? Bundle::asking->findSprite(name) : nullptr) return own;
    if (auto shared = AtlasRegistry::findOrNone(name)) return shared;
    if (auto builtIn = resources() ? resources()->findSprite(name) : nullptr) return builtIn;
    return AtlasRegistry::find(name);
}

}  // namespace

// Reads successfully even when no sprite is found, unlike the kinds below, so a template doesn't
// report it as unreadable.
bool readSetting(std::string_view name, Ref<Sprite>& value) { return value = findSprite(name), true; }
bool readSetting(std::string_view name, Ref<Atlas>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<Template>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<SoundClip>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<TextAsset>& value) { return findAsset(name, value); }
