#include <zip.h>

#include <algorithm>
#include <mutex>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/atlases.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/world/app.h"
#include "engine/world/background.h"

// The zip file. Also read by the background thread, even after its bundle is gone.
struct Bundle::Archive {
    std::string name;
    zip_t* zip;
    std::map<std::string, zip_int64_t, std::less<>> entries;
    std::vector<std::string> atlases;  // among the entries
    std::mutex lock;

    Archive(std::string name, zip_t* zip) : name(std::move(name)), zip(zip) {
        for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); i++)
            if (const char* entry = zip_get_name(zip, zip_uint64_t(i), 0)) entries.emplace(entry, i);
        for (auto& [entry, index] : entries)
            if (entry.ends_with(".spriteatlas")) atlases.push_back(entry);
    }
    ~Archive() { zip_discard(zip); }

    std::optional<std::string> read(std::string_view entry) {
        auto found = entries.find(entry);
        if (found == entries.end()) return {};
        std::lock_guard guard(lock);
        zip_stat_t about;
        zip_file_t* file = zip_fopen_index(zip, zip_uint64_t(found->second), 0);
        bool known = file && zip_stat_index(zip, zip_uint64_t(found->second), 0, &about) == 0;
        std::string content(known ? std::min<std::size_t>(about.size, largest) : 0, '\0');
        bool whole = known && zip_fread(file, content.data(), content.size()) == zip_int64_t(about.size);
        char more;  // the check sum is looked at with the end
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

std::vector<Bundle*> openBundles;

// Assets of unloaded bundles that somebody still holds.
std::vector<std::unique_ptr<Asset>> survivors;

// How each kind of asset is named in an archive, when its suffix is left out, and how it is made of the
// bytes.
template <class T>
struct Kind;

template <>
struct Kind<Texture> {
    static constexpr const char* suffixes[] = {".png", ".jpg", ".svg"};
    static auto make(std::string, std::string bytes, const Read&) { return Texture::decode(bytes); }
};
template <>
struct Kind<Atlas> {
    static constexpr const char* suffixes[] = {".spriteatlas"};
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
    static auto make(std::string entry, std::string xml, const Read&) {
        return Template::parse(entry.substr(0, entry.rfind('.')), xml);
    }
};

template <class T>
std::unique_ptr<T> decode(const std::string& bundle, const auto& entries, std::string_view name,
                          const Read& read) {
    auto entry = entries.find(name);
    for (std::string suffix : Kind<T>::suffixes)
        if (entry == entries.end()) entry = entries.find(std::string(name) + suffix);
    if (entry == entries.end()) return nullptr;
    auto bytes = read(entry->first);
    if (!bytes) return nullptr;
    auto asset = Kind<T>::make(entry->first, std::move(*bytes), read);
    if (asset) asset->name = name;
    else logError("{}: {} can't be read.", bundle, entry->first);
    return asset;
}

}  // namespace

std::unique_ptr<Bundle> Bundle::open(const Files::Path& file) {
    int error = 0;
    zip_t* zip = zip_open(file.c_str(), ZIP_RDONLY, &error);
    if (zip) return std::unique_ptr<Bundle>(new Bundle(std::make_shared<Archive>(file.string(), zip)));
    logError("{} is {}.", file.string(), error == ZIP_ER_NOENT ? "missing" : "no bundle");
    return nullptr;
}

Bundle::Bundle(std::shared_ptr<Archive> archive) : archive_(std::move(archive)) {
    openBundles.push_back(this);
}

Bundle::~Bundle() { std::erase(openBundles, this); }

std::vector<std::string> Bundle::names() const {
    std::vector<std::string> names;
    for (auto& [name, index] : archive_->entries) names.push_back(name);
    return names;
}

template <class T>
Ref<T> Bundle::loaded(std::string_view name) const {
    auto [first, last] = loaded_.equal_range(name);
    for (auto asset = first; asset != last; ++asset)
        if (auto* found = dynamic_cast<T*>(asset->second.get())) return found;
    return nullptr;
}

template <class T>
T* Bundle::keep(std::string_view name, std::unique_ptr<T> asset) {
    if constexpr (std::is_same_v<T, Template>) asset->home = this;
    return static_cast<T*>(loaded_.emplace(name, std::move(asset))->second.get());
}

template <class T>
Ref<T> Bundle::load(std::string_view name) {
    if (auto known = loaded<T>(name)) return known;
    std::unique_ptr<T> asset;
    if constexpr (std::is_same_v<T, Sprite>) {  // a picture on its own is a sprite too
        if (auto texture = load<Texture>(name)) (asset = Sprite::of(texture))->name = name;
    } else {
        auto read = [this](std::string_view entry) { return archive_->read(entry); };
        asset = decode<T>(archive_->name, archive_->entries, name, read);
    }
    return asset ? keep(name, std::move(asset)) : nullptr;
}

Ref<Sprite> Bundle::findSprite(std::string_view name) {
    if (auto picture = load<Sprite>(name)) return picture;
    for (const std::string& entry : archive_->atlases) {
        auto atlas = load<Atlas>(entry);
        if (auto sprite = atlas ? atlas->sprite(name) : nullptr) return sprite;
    }
    return nullptr;
}

template <class T>
void Bundle::loadLater(const Owner& owner, std::string_view name, std::function<void(Ref<T>)> answer) {
    using Decoded = std::conditional_t<std::is_same_v<T, Sprite>, Texture, T>;
    auto asset = std::make_shared<std::unique_ptr<Decoded>>();
    bool known = static_cast<bool>(loaded<Decoded>(name));
    auto work = [=, archive = archive_, name = std::string(name)] {
        auto read = [&](std::string_view entry) { return archive->read(entry); };
        if (!known) *asset = decode<Decoded>(archive->name, archive->entries, name, read);
    };
    auto done = [=, bundle = Ref<Bundle>(this), line = Lifeline(owner), name = std::string(name)] {
        if (bundle && *asset && !bundle->loaded<Decoded>(name)) bundle->keep(name, std::move(*asset));
        bool there = bundle && bundle->loaded<Decoded>(name);
        if (line.holds()) answer(there ? bundle->load<T>(name) : nullptr);
    };
    Background::run(work, done);
}

void Bundle::unload(std::unique_ptr<Bundle> bundle, bool thorough) {
    if (bundle && !thorough)
        for (auto& [name, asset] : bundle->loaded_) survivors.push_back(std::move(asset));
    bundle.reset();
    freeUnused();
}

// In rounds: a sprite holds its texture.
void Bundle::freeUnused() {
    while (std::erase_if(survivors, [](auto& asset) { return !asset->isHeld(); }) > 0) {
    }
}

template <class T>
Ref<T> Resources::load(std::string_view path) {
    static std::map<std::string, std::unique_ptr<Bundle>>
        bundles;  // by folder: tests start the app more than once
    auto [found, fresh] = bundles.try_emplace(App::options().assets);
    if (fresh) found->second = Bundle::open(Files::Path(App::options().assets) / "resources.ab");
    return found->second ? found->second->load<T>(path) : nullptr;
}

#define ASSET_KIND(T)                                                                             \
    template Ref<T> Bundle::load(std::string_view);                                               \
    template void Bundle::loadLater(const Owner&, std::string_view, std::function<void(Ref<T>)>); \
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
    return static_cast<bool>(value = Resources::load<T>(name));
}

Ref<Sprite> findSprite(std::string_view name) {
    if (name.empty()) return nullptr;
    if (auto own = Bundle::asking ? Bundle::asking->findSprite(name) : nullptr) return own;
    if (auto shared = AtlasRegistry::findOrNone(name)) return shared;
    for (std::size_t i = openBundles.size(); i-- > 0;)
        if (auto other = openBundles[i]->findSprite(name)) return other;
    return AtlasRegistry::find(name);
}

}  // namespace

bool readSetting(std::string_view name, Ref<Sprite>& value) { return value = findSprite(name), true; }
bool readSetting(std::string_view name, Ref<Atlas>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<Template>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<SoundClip>& value) { return findAsset(name, value); }
bool readSetting(std::string_view name, Ref<TextAsset>& value) { return findAsset(name, value); }
