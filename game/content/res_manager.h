#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/json.h"
#include "engine/motion/flow.h"
#include "game/core/singleton.h"

struct BundleKind;

// The loaded template of a screen, and what releases it.
struct ResLoader {
    std::string AssetName;  // sub path of its bundle
    std::string PrefabName;
    Ref<Template> PrefabObj;
};

// Everything that comes out of bundles comes through here. A bundle is loaded once and counts its users; a
// failed load gives nothing and one line in the log.
class ResManager : public SingletonPersistent<ResManager> {
public:
    static constexpr std::string_view IslandFolderPath = "Island/";
    static constexpr std::string_view IslandMapIconFolderPath = "IslandMapIcon/";
    static constexpr std::string_view UIFolderPath = "UI/";
    static constexpr std::string_view ConfigFolderPath = "Config/";
    static constexpr std::string_view ActivityPath = "Activity/";
    static constexpr std::string_view SpecialOfferPath = "SpecialOffer/";
    static constexpr std::string_view CardPath = "Card/";
    static constexpr std::string_view BoxPath = "Box/";
    static constexpr std::string_view ExtraPath = "Extra/";
    static constexpr std::string_view AudioPath = "Audios/";
    static constexpr std::string_view ShareAnimPath = "ShareAnimation/";
    static constexpr std::string_view ABPattern = ".ab";

    // Prepares the content cache; the first start of a version copies the package's content into it.
    void Init(std::function<void()> initOK);
    static void Release();  // unloads every bundle with all that was taken from it

    // Screens: "UI/Common/NoticePopup", "Activity/Summer/MainUI"
    ResLoader LoadUI(std::string_view uiSubPath);
    void UnloadAssetBundle(std::string_view subPath, bool isThorough = true);  // one user less

    // Templates
    Ref<Template> LoadScenePrefab(std::string_view folder, std::string_view prefabName);
    Ref<Template> LoadActivityPrefab(std::string_view activityName, std::string_view prefabName);
    Ref<Template> LoadItemToActivityPrefab(std::string_view activityName, std::string_view prefabName);
    Ref<Template> LoadSpecialOfferPrefab(std::string_view offerName, std::string_view prefabName);
    Ref<Template> loadShareAnimPrefab(std::string_view folder, std::string_view prefabName);
    Ref<Template> LoadPrefab(std::string_view assetName, std::string_view subPath,
                             std::string_view prefabName, bool checkDependency, bool usePersistDataPath);

    // The view of an island or of its slot. A broken bundle is fetched again first, behind the waiting
    // spinner. The answer never comes inside this call; it is empty for a view that can't be had.
    void LoadIslandPrefab(std::string_view islandName, bool isSlot,
                          std::function<void(Ref<Template>)> action);
    void UnloadIslandBundle(std::string_view islandName);
    void UnloadSlotBundle(std::string_view islandName);

    // Templates that rewards share, loaded once
    Ref<Template> RewardItemPrefab();
    Ref<Template> RewardsBoomItemPrefab();
    Ref<Template> RewardBoxItemPrefab();
    Ref<Template> RewardLoadingPrefab();
    Ref<Template> RewardItemBigPrefab();
    Ref<Template> RewardItemFinalPrefab();
    Ref<Template> CardGainPrefab();

    // Pictures, sounds and fonts
    Ref<Atlas> LoadAtlas(std::string_view abName, std::string_view atlasName);
    std::vector<Ref<Atlas>> LoadAtlases(const std::vector<std::string_view>& names);  // all different
    Ref<Atlas> LoadActivitySpriteAtlas(std::string_view activityName, std::string_view atlasName);
    Ref<Atlas> LoadRandomBoxSpriteAtlas(int boxId);
    Ref<Atlas> LoadItemToActivitySpriteAtlas(std::string_view activityName);
    Ref<Atlas> LoadIslandIconAtlas(std::string_view islandName, std::string_view atlasName);
    Ref<Sprite> loadCardSprite(int cardId);
    void unloadCardSprite(int cardId);
    Ref<SoundClip> LoadAudioClip(std::string_view abName, std::string_view audioName);
    Ref<Font> LoadFont(std::string_view abName, std::string_view fontName);

    // Configuration: null when there is none
    Json LoadJsonConfig(std::string_view configName);  // the downloaded table, else the package's
    bool SaveJsonConfig(std::string_view configName, const Json& config);  // as if it had been downloaded
    bool DeleteAllConfigs();                                               // the downloaded ones
    Json LoadActivityConfig(std::string_view activityName, std::string_view configName);
    void unloadVotRes(std::string_view activityName);  // an event's bundle, however many use it

    // Whether downloaded content is there
    bool IsIslandPrefabExists(std::string_view islandName, bool isSlot);
    bool IsDownloadResExist(std::string_view subPath);
    bool IsSpecialOfferResExists(std::string_view offerName);

private:
    // Bundles and their users
    struct AssetBundleInfo {
        std::unique_ptr<Bundle> assetBundle;
        int referencedCount = 1;
        std::vector<std::string> dependencies;  // sub paths of the bundles that it has loaded with it
    };
    Bundle* LoadAssetsFromAB(const std::string& subPath, bool usePersistDataPath,
                             bool checkDependency = false);
    bool LoadDependencies(const std::string& subPath, std::vector<std::string>& loaded);
    const Json& GetOrLoadBundleManifest(const Files::Path& folder);
    void UnloadForAll(const std::string& subPath);

    Bundle* LoadBundle(const BundleKind& kind, std::string_view name);
    template <class T>
    Ref<T> Load(const BundleKind& kind, std::string_view name, const std::string& assetName);
    Ref<Template> LoadPrefab(const BundleKind& kind, std::string_view name, std::string_view prefabName);
    Ref<Template> SharedPrefab(std::string_view folder, std::string_view prefabName);

    // Islands that don't load: island_views.cpp
    Flow<> LoadIsland(std::string subPath, std::function<void(Ref<Template>)> action);
    Ref<Template> LoadView(const std::string& subPath);
    Flow<> Repair(std::string subPath);

    // The first start: cache_preparation.cpp
    Flow<> PrepareCache(std::function<void()> initOK);
    Flow<> CopyPackagedFiles();

    std::map<std::string, AssetBundleInfo, std::less<>> _loadedAssetBundles;  // by sub path
    std::map<std::string, Json> _loadedBundleManifests;                       // by folder
    std::map<std::string, Ref<Template>> _sharedPrefabs;
};
