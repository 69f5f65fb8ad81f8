/*
 * Loads bundles from the package or the download cache and hands out the templates, atlases,
 * sounds, fonts and tables inside them. Apart from a folder's manifest, bundles are opened by
 * LoadAssetsFromAB, which keeps one entry per sub path and counts its users. UnloadAssetBundle
 * takes one user away and drops the bundle with the last, so callers have to pair their loads with
 * unloads. Most loaders start from a BundleKind, which turns a name into a sub path and chooses
 * between package and cache. The table of bundles has no lock and belongs to one thread;
 * LoadAtlases sends only the decoding to others.
 */
#include "game/content/res_manager.h"

#include <fmt/format.h>

#include <future>

#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/content/bundle_kind.h"
#include "game/content/download/download_manager.h"
#include "game/core/release_order.h"

namespace {

const ReleasedAtRestart resourcesAtRestart{ReleaseStep::Resources, ResManager::Release};

std::string fileName(std::string_view path) { return Files::Path(path).filename(); }

// A sub path that isn't made of proper names gives an empty path here, and so counts as absent.
bool isInCache(std::string_view subPath) { return Files::exists(ResUtil::CacheFile(subPath)); }

std::string_view logged(bool value) { return value ? "True" : "False"; }

// A null bundle passes through without a log line, because the load that failed has already
// written one. No member of the manager is touched, which is what lets LoadAtlases run this on
// other threads.
Ref<Atlas> atlasOf(Bundle* bundle, std::string_view atlasName) {
    const Ref<Atlas> atlas = bundle ? bundle->load<Atlas>(fmt::format("{}.spriteatlas", atlasName)) : nullptr;
    if (bundle && !atlas) logError("[ResManager]Failed to load atlas:{}", atlasName);
    return atlas;
}

}  // namespace

void ResManager::Release() {
    // Asked first, so that a release with no manager ends here and doesn't go through Instance().
    if (!InstanceExists()) return;
    // The table is emptied before the first bundle goes, and user counts are ignored. Dependencies
    // needn't be followed, since they have entries of their own in the same table.
    for (auto& [subPath, info] : std::exchange(Instance()._loadedAssetBundles, {}))
        Bundle::unload(std::move(info.assetBundle), true);
    DestroySelf();
}

// Bundles and their users

Bundle* ResManager::LoadAssetsFromAB(const std::string& subPath, bool usePersistDataPath,
                                     bool checkDependency) {
    // A bundle that is already loaded gains a user whatever the two flags say, and stays the one
    // that was opened first. Its dependencies are not counted again: after two loads of a bundle
    // that needs UI/base.ab, it has two users and UI/base.ab has one from it.
    if (const auto loaded = _loadedAssetBundles.find(subPath); loaded != _loadedAssetBundles.end()) {
        ++loaded->second.referencedCount;
        return loaded->second.assetBundle.get();
    }
    const Files::Path file = usePersistDataPath ? ResUtil::CacheFile(subPath) : ResUtil::PackageFile(subPath);
    AssetBundleInfo info;
    // Dependencies come before the bundle itself, and if one is missing the bundle isn't opened at
    // all.
    const bool complete = !checkDependency || LoadDependencies(subPath, info.dependencies);
    if (complete && Files::exists(file)) info.assetBundle = Bundle::open(file);
    if (!info.assetBundle) {
        logError("[ResManager]Failed to load AssetBundle:{}", file.string());
        // Concerns a cached file that is there but yielded no bundle; for one that was never
        // downloaded there is no version to reset.
        if (usePersistDataPath && Files::exists(file)) DownloadManager::Instance().resetLocalVersion(subPath);
        // Gives back what this attempt took. The list holds just the dependencies that did load:
        // if the second of three fails, one is unloaded.
        for (const std::string& dependency : info.dependencies) UnloadAssetBundle(dependency);
        return nullptr;
    }
    logInfo("[ResManger]LoadAssets:{}", file.string());
    // The entry starts with one user, the caller. The bundle is held by pointer, so the returned
    // address stays good while other entries come and go, until the last user leaves.
    return _loadedAssetBundles.emplace(subPath, std::move(info)).first->second.assetBundle.get();
}

// Adds to the caller's list as it goes, so that after a false the caller knows which users to take
// back.
bool ResManager::LoadDependencies(const std::string& subPath, std::vector<std::string>& loaded) {
    const Files::Path path(subPath);
    const Json& manifest = GetOrLoadBundleManifest(path.parent_path());
    // For Activity/summer.ab this reads the entry "summer.ab" in the manifest of Activity.
    // Dependencies are taken from the package and their own lists are not read, so an indirect
    // dependency has to be listed here too.
    for (const Str& dependency : as<List<Str>>(member(manifest, path.filename().string()))) {
        if (!LoadAssetsFromAB(dependency, false)) return false;
        loaded.push_back(dependency);
    }
    return true;
}

// A folder's manifest is a bundle with the folder's own name. It lists the bundles that each of the folder
// takes assets from: {"common.ab": ["UI/base.ab"]}
const Json& ResManager::GetOrLoadBundleManifest(const Files::Path& folder) {
    // The entry is made before the file is looked for. A folder without a readable manifest is
    // therefore remembered as well, and the disk isn't asked again.
    auto [known, isNew] = _loadedBundleManifests.try_emplace(folder);
    // The folder "UI" has its manifest at "UI/UI" in the package.
    const Files::Path file = ResUtil::PackageFile((folder / folder.filename()).string());
    if (isNew && Files::exists(file))
        if (auto bundle = Bundle::open(file)) {
            if (const auto list = bundle->load<TextAsset>("AssetBundleManifest.json"))
                known->second = parseJson(list->text);
            // The text has been parsed into the map by now, so the bundle can go at once. It never
            // enters the table of loaded bundles and has no users to count.
            Bundle::unload(std::move(bundle), true);
        }
    return known->second;
}

void ResManager::UnloadAssetBundle(std::string_view subPath, bool isThorough) {
    const auto loaded = _loadedAssetBundles.find(subPath);
    // Unloading something that isn't loaded does nothing, so it may follow a load that failed.
    if (loaded == _loadedAssetBundles.end()) return;
    // With two users the count falls to one and the bundle stays; with one it falls to zero and
    // the unloading below begins.
    if (const int left = --loaded->second.referencedCount; left > 0)
        return logInfo("[ResManager]asset: {} ref count:{}", subPath, left);
    // Taken out of the table before the dependencies are released, because those calls change the
    // same table. subPath is read again in the log line at the end, so it must not be a view of
    // the erased key.
    AssetBundleInfo info = std::move(loaded->second);
    _loadedAssetBundles.erase(loaded);
    for (const std::string& dependency : info.dependencies) UnloadAssetBundle(dependency, isThorough);
    Bundle::unload(std::move(info.assetBundle), isThorough);
    logInfo("[ResManager] unload asset: {} success", subPath);
}

// Setting the count to one makes the next unload the last, however many users there were. The
// dependencies still lose one user each, which is what this bundle had added to them.
void ResManager::UnloadForAll(const std::string& subPath) {
    if (const auto loaded = _loadedAssetBundles.find(subPath); loaded != _loadedAssetBundles.end()) {
        loaded->second.referencedCount = 1;
        UnloadAssetBundle(subPath);
    }
}

Bundle* ResManager::LoadBundle(const BundleKind& kind, std::string_view name) {
    Bundle* bundle = LoadAssetsFromAB(kind.subPath(name), kind.inCache);
    if (!bundle) logError("[ResManager]Failed to load asset bundle:{}", name);
    return bundle;
}

// Each call that gets the bundle adds a user to it, so the matching unload is needed once per call
// and not once per asset.
template <class T>
Ref<T> ResManager::Load(const BundleKind& kind, std::string_view name, const std::string& assetName) {
    Bundle* bundle = LoadBundle(kind, name);
    return bundle ? bundle->load<T>(assetName) : nullptr;
}

// Templates

Ref<Template> ResManager::LoadPrefab(std::string_view assetName, std::string_view subPath,
                                     std::string_view prefabName, bool checkDependency,
                                     bool usePersistDataPath) {
    Bundle* bundle = LoadAssetsFromAB(std::string(subPath), usePersistDataPath, checkDependency);
    const Ref<Template> prefab = bundle ? bundle->load<Template>(prefabName) : nullptr;
    if (prefab) return prefab;
    // Only the plain packaged case goes to analytics as well; failures of cached bundles, or of
    // loads that check dependencies, stay in the local log.
    if (!checkDependency && !usePersistDataPath)
        LogManager::Instance().logError(
            fmt::format("{}_{}_{}", bundle ? "PrefabNull" : "ABNull", assetName, prefabName),
            bundle ? "prefab is null" : "ab is null");
    // The digit tells the two failures apart: 1 when there was no bundle, 2 when the bundle lacks
    // the template.
    logError("[ResManager]Failed to load asset{}:{}:{}", bundle ? 2 : 1, prefabName, assetName);
    return {};
}

// The bundle's file name, such as "summer.ab", serves as the asset name in the error lines.
// Dependencies are not checked on this way.
Ref<Template> ResManager::LoadPrefab(const BundleKind& kind, std::string_view name,
                                     std::string_view prefabName) {
    const std::string subPath = kind.subPath(name);
    return LoadPrefab(fileName(subPath), subPath, prefabName, false, kind.inCache);
}

Ref<Template> ResManager::LoadScenePrefab(std::string_view folder, std::string_view prefabName) {
    logInfo("$[ResManager] LoadScenePrefab (): {}", prefabName);
    return LoadPrefab(screenBundle, folder, prefabName);
}

Ref<Template> ResManager::LoadActivityPrefab(std::string_view activityName, std::string_view prefabName) {
    logInfo("$[ResManager] LoadActivityPrefab(): {}", activityName);
    return LoadPrefab(activityBundle, activityName, prefabName);
}

Ref<Template> ResManager::LoadItemToActivityPrefab(std::string_view activityName,
                                                   std::string_view prefabName) {
    logInfo("$[ResManager] LoadItemToActivityPrefab(): {}", activityName);
    return LoadPrefab(itemToActivityBundle, activityName, prefabName);
}

Ref<Template> ResManager::LoadSpecialOfferPrefab(std::string_view offerName, std::string_view prefabName) {
    logInfo("$[ResManager] LoadSpecialOfferPrefab(): {}", offerName);
    return LoadPrefab(offerBundle, offerName, prefabName);
}

Ref<Template> ResManager::loadShareAnimPrefab(std::string_view folder, std::string_view prefabName) {
    logInfo("$[ResManager] loadShareAnimPrefab (): {}/{}.prefab", folder, prefabName);
    return LoadPrefab(shareAnimBundle, folder, prefabName);
}

// "Activity/Summer/MainUI" is the template MainUI of Activity/summer.ab.
ResLoader ResManager::LoadUI(std::string_view uiSubPath) {
    const Files::Path path(uiSubPath);
    // The prefix alone decides the kind, and whatever matches neither of the two counts as a
    // screen.
    const BundleKind& kind = uiSubPath.starts_with("Activity/")       ? activityBundle
                             : uiSubPath.starts_with("SpecialOffer/") ? offerBundle
                                                                      : screenBundle;
    // Only the last folder before the template names the bundle: "UI/Common/NoticePopup" asks for
    // the screen bundle of "Common" and the template "NoticePopup". AssetName is filled in even
    // when the load fails, and is what UnloadAssetBundle takes later.
    ResLoader loader{.AssetName = kind.subPath(fileName(path.parent_path().string())),
                     .PrefabName = path.stem()};
    loader.PrefabObj =
        LoadPrefab(fileName(loader.AssetName), loader.AssetName, loader.PrefabName, false, kind.inCache);
    return loader;
}

// Templates are remembered by prefabName alone, so a name may not be used in two folders. A failed
// load leaves the slot empty and the next call tries again. A remembered template adds no further
// user to its bundle.
Ref<Template> ResManager::SharedPrefab(std::string_view folder, std::string_view prefabName) {
    Ref<Template>& prefab = _sharedPrefabs[std::string(prefabName)];
    if (!prefab) prefab = LoadScenePrefab(folder, prefabName);
    return prefab;
}

// Six of these templates lie in "Common", so once all are loaded that bundle has six users from
// here, one for each template.
Ref<Template> ResManager::RewardItemPrefab() { return SharedPrefab("Common", "RewardItem"); }
Ref<Template> ResManager::RewardsBoomItemPrefab() { return SharedPrefab("Common", "RewardsBoomItem"); }
Ref<Template> ResManager::RewardBoxItemPrefab() { return SharedPrefab("Common", "RewardBoxItem"); }
Ref<Template> ResManager::RewardLoadingPrefab() { return SharedPrefab("Common", "LoadingNode"); }
Ref<Template> ResManager::RewardItemBigPrefab() { return SharedPrefab("Common", "RewardItemBig"); }
Ref<Template> ResManager::RewardItemFinalPrefab() { return SharedPrefab("Common", "RewardItemFinal"); }
Ref<Template> ResManager::CardGainPrefab() { return SharedPrefab("Card", "CardItemGain"); }

// Pictures, sounds and fonts

Ref<Atlas> ResManager::LoadAtlas(std::string_view abName, std::string_view atlasName) {
    return atlasOf(LoadBundle(atlasBundle, abName), atlasName);
}

// Decoded side by side: the first picture of the game waits for them.
std::vector<Ref<Atlas>> ResManager::LoadAtlases(const std::vector<std::string_view>& names) {
    std::vector<std::future<Ref<Atlas>>> decoding;
    // LoadBundle is an argument and so runs on the calling thread, one name after another; just
    // atlasOf runs elsewhere. Equal names would put two threads on the same bundle, which is why
    // they have to differ.
    for (const std::string_view name : names)
        decoding.push_back(std::async(std::launch::async, atlasOf, LoadBundle(atlasBundle, name), name));
    std::vector<Ref<Atlas>> atlases;
    // Waits in the order of the names, so the result lines up with them, and an atlas that
    // couldn't be had leaves an empty place.
    for (auto& atlas : decoding) atlases.push_back(atlas.get());
    return atlases;
}

Ref<Atlas> ResManager::LoadActivitySpriteAtlas(std::string_view activityName, std::string_view atlasName) {
    return Load<Atlas>(activityBundle, activityName, fmt::format("{}.spriteatlas", atlasName));
}

// Box 7 has the bundle named "7" and in it "box_7.spriteatlas".
Ref<Atlas> ResManager::LoadRandomBoxSpriteAtlas(int boxId) {
    return Load<Atlas>(boxBundle, std::to_string(boxId), fmt::format("box_{}.spriteatlas", boxId));
}

Ref<Atlas> ResManager::LoadItemToActivitySpriteAtlas(std::string_view activityName) {
    return Load<Atlas>(itemToActivityBundle, activityName, fmt::format("{}.spriteatlas", activityName));
}

Ref<Atlas> ResManager::LoadIslandIconAtlas(std::string_view islandName, std::string_view atlasName) {
    // The slot bundle lies in the island's own folder, as in Island/bali/bali_slot.ab, so its path
    // comes from IslandPath and not from a kind.
    Bundle* bundle = LoadAssetsFromAB(ResUtil::IslandPath(islandName, "_slot.ab"), true);
    if (!bundle) logError("[ResManager]Failed to load asset bundle:{}_slot", islandName);
    return atlasOf(bundle, atlasName);
}

// A hundred ids share a bundle: card 1234 is "card_1234.png" in the bundle named "12", together
// with 1200 to 1299.
Ref<Sprite> ResManager::loadCardSprite(int cardId) {
    return Load<Sprite>(cardBundle, std::to_string(cardId / 100), fmt::format("card_{}.png", cardId));
}

// Takes one user from the bundle of that hundred, so it belongs to one earlier loadCardSprite, and
// the other cards keep the bundle alive.
void ResManager::unloadCardSprite(int cardId) {
    UnloadAssetBundle(cardBundle.subPath(std::to_string(cardId / 100)));
}

Ref<SoundClip> ResManager::LoadAudioClip(std::string_view abName, std::string_view audioName) {
    return Load<SoundClip>(audioBundle, abName, fmt::format("{}.ogg", audioName));
}

Ref<Font> ResManager::LoadFont(std::string_view abName, std::string_view fontName) {
    return Load<Font>(screenBundle, abName, fmt::format("{}.ttf", fontName));
}

// Configuration

Json ResManager::LoadJsonConfig(std::string_view configName) {
    const std::string subPath = ResUtil::ConfigPath(configName);
    if (const Files::Path file = ResUtil::CacheFile(subPath); Files::exists(file)) {
        Json config = parseJson(Files::read(file).value_or(""));
        logInfo("[ResManager] LoadJsonConfig(): load json from persistent path: {}", subPath);
        if (!config.is_discarded()) return config;  // for a damaged one the built-in one stands in
    }
    // Reached when the cache has no such table or a damaged one. Each time adds a user to the
    // configs bundle.
    const auto builtIn = Load<TextAsset>(configBundle, "configs", fmt::format("{}.json", configName));
    logInfo(
        "[ResManager] LoadJsonConfig(): load json ab from streaming path, ab=Config/configs.ab, "
        "configName={}",
        configName);
    Json config = builtIn ? parseJson(builtIn->text) : Json();
    return config.is_discarded() ? Json() : config;
}

bool ResManager::SaveJsonConfig(std::string_view configName, const Json& config) {
    const Files::Path file = ResUtil::CacheFile(ResUtil::ConfigPath(configName));
    // Null means "no table" to LoadJsonConfig, so it is never written. An empty path comes from a
    // name that ConfigPath refused.
    if (config.is_null() || file.empty()) return false;
    const std::string text = writeJson(config);
    logInfo("[ResManager] SaveJsonConfig(): configName={}, txt={}", configName, text);
    return Files::write(file, text);
}

// Names the folder itself and not a table in it; "Config" is a sub path of one part, which
// CacheFile accepts.
bool ResManager::DeleteAllConfigs() { return Files::remove(ResUtil::CacheFile("Config")); }

Json ResManager::LoadActivityConfig(std::string_view activityName, std::string_view configName) {
    Bundle* bundle = LoadBundle(activityBundle, activityName);
    // Null tells that the bundle is missing. When the bundle is there but the text is absent or
    // damaged, the answer is an empty object.
    if (!bundle) return {};
    const auto text = bundle->load<TextAsset>(configName);
    Json config = text ? parseJson(text->text) : Json::object();
    return config.is_discarded() ? Json::object() : config;
}

void ResManager::unloadVotRes(std::string_view activityName) {
    UnloadForAll(activityBundle.subPath(activityName));
}

// Whether downloaded content is there

bool ResManager::IsIslandPrefabExists(std::string_view islandName, bool isSlot) {
    // Asks only whether the file lies in the cache; whether it opens shows when it is loaded.
    const bool exist = isInCache(ResUtil::IslandPath(islandName, isSlot ? "_slot.ab" : "_island.ab"));
    logInfo("[ResManager] IsIslandPrefabExists(): {}, isSlot={}, exist={}", islandName, logged(isSlot),
            logged(exist));
    return exist;
}

bool ResManager::IsDownloadResExist(std::string_view subPath) {
    const bool exist = isInCache(subPath);
    logInfo("[ResManager] IsDownloadResExist(): {}, exist={}", subPath, logged(exist));
    return exist;
}

bool ResManager::IsSpecialOfferResExists(std::string_view offerName) {
    const bool exist = isInCache(offerBundle.subPath(offerName));
    logInfo("[ResManager] IsSpecialOfferResExists(): {}, exist={}", offerName, logged(exist));
    return exist;
}
