#include <fmt/format.h>

#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"

static void reportError(std::string_view type, std::string_view message, std::string_view key) {
    LogManager::Instance().logError(type, message, key);
}

// The views of islands are the largest part of the content, and the only one without which the game can't go
// on: what doesn't load is fetched again.

void ResManager::LoadIslandPrefab(std::string_view islandName, bool isSlot,
                                  std::function<void(Ref<Template>)> action) {
    logInfo("$[ResManager] LoadIslandPrefab(): {}, isSlot={}", islandName, isSlot ? "True" : "False");
    run(*this,
        LoadIsland(ResUtil::IslandPath(islandName, isSlot ? "_slot.ab" : "_island.ab"), std::move(action)));
}

void ResManager::UnloadIslandBundle(std::string_view islandName) {
    UnloadAssetBundle(ResUtil::IslandPath(islandName, "_island.ab"));
}

void ResManager::UnloadSlotBundle(std::string_view islandName) {
    UnloadAssetBundle(ResUtil::IslandPath(islandName, "_slot.ab"));
}

Flow<> ResManager::LoadIsland(std::string subPath, std::function<void(Ref<Template>)> action) {
    co_await nextFrame();                       // never answers inside the call
    if (subPath.empty()) co_return action({});  // of a name that no island can have
    const std::string bundleName = Files::Path(subPath).filename();
    for (bool repaired = false;; repaired = true) {
        const Ref<Template> view = LoadView(subPath);
        if (view) {
            action(view);
            if (repaired) reportError("FixABError", "[ResManager] Fix Success " + subPath, bundleName);
            co_return;
        }

        const std::string_view kind =
            Files::exists(ResUtil::CacheFile(subPath)) ? "DownloadAB_Broken" : "DownloadAB_Missing";
        logError("{} [ResManager] Failed to load AssetBundle : {} , {} ", kind, subPath, bundleName);
        reportError(kind, "[ResManager] Failed to load AssetBundle " + subPath, bundleName);
        if (repaired) co_return action({});
        co_await Repair(subPath);
    }
}

// The template that is called like its bundle. None when the bundle is missing or broken, or lacks it.
Ref<Template> ResManager::LoadView(const std::string& subPath) {
    const std::string bundleName = Files::Path(subPath).filename(), prefabName = Files::Path(subPath).stem();
    const Ref<Bundle> bundle = LoadAssetsFromAB(subPath, true);
    if (!bundle) return nullptr;
    if (const Ref<Template> view = bundle->load<Template>(prefabName)) return view;

    const std::string line = fmt::format("[ResManager]Failed to load asset:{}:{}", prefabName, bundleName);
    logError("{}", line);
    reportError(ErrorLogType::LOAD_AB_ERROR, "LoadPrefabAsync : " + line, bundleName);
    UnloadForAll(subPath);
    return nullptr;
}

// Fetches the file anew, if it can be had.
Flow<> ResManager::Repair(std::string subPath) {
    WaitingHold spinner;
    spinner.take();
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.resetLocalVersion(subPath);
    co_await downloads.checkIslandABResOnLoadABError(Files::Path(subPath).parent_path().filename(),
                                                     {subPath});
}
