#include "game/content/download/download_manager.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/content/res_util.h"
#include "game/core/constants.h"
#include "game/core/event_manager.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/island_data.h"
#include "game/data/records/item.h"
#include "game/data/records/profile.h"
#include "game/login/login_manager.h"
#include "game/ui/guide/guide_util.h"

namespace {

const ReleasedAtRestart downloadsAtRestart{ReleaseStep::Downloads, DownloadManager::release};

// A task's name is also that of its folder: empty when it can't be one.
std::string keyOf(std::string_view taskName) { return ResUtil::ContentPath("", taskName, ""); }

// Until cards or events are reached, a new player's content is what the app brought along.
bool checkDownloadOpen() {
    if (!GuideUtil::IsServerGuideFinish()) return false;
    if (KProfileManager::Instance().IslandId() >= ConfigManager::Instance().cardOpenIsland) return true;
    return std::ranges::any_of(ActivityManager::Instance().getActivityMap(), [](const auto& entry) {
        return entry.second->reachIsland() && entry.second->isMeetVersion();
    });
}

// The island's bundle and the pictures of the buildings that stand on it. An attack may bring each one level
// down.
std::vector<std::string> filesOfTarget(const std::string& island, const IslandData& data, bool isAttack) {
    constexpr std::string_view names[] = {"house", "statue", "nature", "pet", "vehicle"};
    std::vector<std::string> files{ResUtil::IslandPath(island, "_island.ab")};
    auto addPicture = [&](std::string_view building, int level, bool damaged) {
        const std::string folder = ResUtil::IslandPath(island, "_texture/");
        const auto picture = fmt::format("{}_{}{}{}", island, building, level, damaged ? "_damaged" : "");
        files.push_back(ResUtil::ContentPath(folder, picture, ".png"));
    };
    for (int type = 0; type < std::ssize(names); ++type) {
        const auto& building = data.GetBuildingData(static_cast<BuildingType>(type));
        if (building.Level < 1) continue;
        addPicture(names[type], building.Level, building.Damaged);
        const int levelAfterAttack = building.Damaged ? building.Level - 1 : building.Level;
        if (isAttack && levelAfterAttack >= 1) addPicture(names[type], levelAfterAttack, true);
    }
    return files;
}

}  // namespace

void DownloadManager::withCatalogue(Caller caller, bool newest, std::function<void()> next) {
    auto ready = [caller, next] {
        caller.progress(DownloaderTask::versionPercent);
        next();
    };
    if (_projectVersion && !newest) return ready();
    ProjectVersion::init(*this, [=, this](auto version, const std::string& error) {
        if (!version) return caller.end(DownloadResult::Error, error);
        _projectVersion = version;
        setRemoteVersionMd5(version->md5());
        ready();
    });
}

void DownloadManager::joinOrStart(const std::string& taskName, Caller caller,
                                  const std::function<void(DownloaderTask&)>& fill) {
    if (DownloaderTask* running = findTask(taskName)) return running->join(std::move(caller));
    if (keyOf(taskName).empty()) {
        logError("[DownloadManager] no content is called {}", taskName);
        return caller.end(DownloadResult::Error, DownloadHelper::failedText());
    }
    const auto task = std::make_shared<DownloaderTask>(taskName, std::vector{std::move(caller)});
    fill(*task);
    downloaderTaskMap.emplace(keyOf(taskName), task);
    task->start();
}

DownloaderTask* DownloadManager::findTask(std::string_view taskName) const {
    const auto found = downloaderTaskMap.find(keyOf(taskName));
    return found == downloaderTaskMap.end() ? nullptr : found->second.get();
}

void DownloadManager::removeTask(std::string_view taskName) {
    const auto removed = downloaderTaskMap.extract(keyOf(taskName));
    removed.mapped()->stop();
    App::post([task = removed.mapped()] {});  // freed with the next frame: this call may come from within it
}

void DownloadManager::release() {
    if (!InstanceExists()) return;
    for (const auto& [name, task] : Instance().downloaderTaskMap) task->stop();
    Release();
}

void DownloadManager::downloadAll(OnEnd onDownloadEnd, OnProgress onProgress, bool fromLogin) {
    logInfo("[DownloadManager] downloadAll -- ");
    const Caller caller{std::move(onDownloadEnd), std::move(onProgress)};
    if (!checkDownloadOpen()) {
        caller.progress(1);
        return caller.end(DownloadResult::Succeed);
    }
    withCatalogue(caller, fromLogin, [=, this] {
        joinOrStart("login", caller, [this](DownloaderTask& task) {
            const auto& profile = KProfileManager::Instance();
            task.add(commonFiles(catalogue()));
            task.add(cardFiles(catalogue()));
            auto addIsland = [&](std::string_view name) {
                task.addIsland(islandVersionFile(catalogue(), name), {.islandName = std::string(name)});
            };
            if (profile.Profile() && profile.Profile()->island) addIsland(profile.Profile()->island->name);
            if (profile.ReachedMaxIsland()) addIsland(Constants::COMMING_SOON_ISLAND_NAME);
        });
    });
}

void DownloadManager::checkUpdateInGame(OnEnd onDownloadEnd, OnProgress onProgress) {
    logInfo("checkUpdateInGame --- ");
    const Caller caller{std::move(onDownloadEnd), std::move(onProgress)};
    withCatalogue(caller, false, [=, this] {
        joinOrStart("common", caller, [this](DownloaderTask& task) {
            task.add(commonFiles(catalogue()));
            task.IsSilent = true;
        });
    });
}

void DownloadManager::checkSpecificUpdate(OnEnd onDownloadEnd, OnProgress onProgress,
                                          const ExternDownloadItem& downloadItem,
                                          const std::string& taskName) {
    logInfo("checkSpecificUpdate --- ");
    const Caller caller{std::move(onDownloadEnd), std::move(onProgress)};
    withCatalogue(caller, false, [=, this] {
        joinOrStart(taskName, caller,
                    [&](DownloaderTask& task) { task.add(namedFiles(catalogue(), downloadItem)); });
    });
}

// Islands

void DownloadManager::checkTargetIslandRes(int /*islandId*/, const std::string& islandName, bool whole,
                                           const IslandData* islandData, OnEnd onDownloadEnd,
                                           OnProgress onProgress, bool silent, bool isAttack) {
    logInfo("[DownloadManager] download island -- {}", islandName);
    IslandFiles wanted{.islandName = islandName, .whole = whole || !islandData};
    if (!wanted.whole) wanted.subFiles = filesOfTarget(islandName, *islandData, isAttack);
    const Caller caller{std::move(onDownloadEnd), std::move(onProgress)};
    withCatalogue(caller, false, [=, this] { checkIsland(wanted, caller, silent); });
}

void DownloadManager::checkIslandABResOnLoadABError(const std::string& islandName,
                                                    std::vector<std::string> subFiles, OnEnd onDownloadEnd,
                                                    OnProgress onProgress) {
    logInfo("[DownloadManager] download island -- {}", islandName);
    const IslandFiles wanted{islandName, false, std::move(subFiles), true};
    const Caller caller{std::move(onDownloadEnd), std::move(onProgress)};
    withCatalogue(caller, false, [=, this] { checkIsland(wanted, caller, false); });
}

void DownloadManager::checkIsland(IslandFiles wanted, Caller caller, bool silent) {
    std::vector<Caller> others;
    if (DownloaderTask* running = findTask(wanted.islandName)) {
        // A task that runs has already decided that the broken files are fine.
        if (running->isWholeIsland() && !wanted.repair) {
            running->IsSilent = silent;
            return running->join(std::move(caller));
        }
        // Two parts of an island that are wanted at once: all of it is fetched, for both.
        others = running->getCallers();
        wanted.whole = true;
        removeTask(wanted.islandName);
    }
    joinOrStart(wanted.islandName, std::move(caller), [&](DownloaderTask& task) {
        for (Caller& other : others) task.join(std::move(other));
        task.IsSilent = silent;
        task.addIsland(islandVersionFile(catalogue(), wanted.islandName), wanted);
    });
}

void DownloadManager::resetLocalVersion(const std::string& subPath) {
    constexpr std::string_view outdated = "errorToReset";
    const std::string island = Files::Path(subPath).parent_path().filename();
    const Files::Path ofIsland = ResUtil::CacheFile(ResUtil::IslandPath(island, "_local.version"));
    VersionRecord files = VersionRecord::load(ofIsland);
    files.set(VersionRecord::noGroup, subPath, outdated);
    files.save(ofIsland);
    const Files::Path ofAll = ResUtil::CacheFile("Version/local.version");
    VersionRecord all = VersionRecord::load(ofAll);
    all.set("Island", ResUtil::IslandPath(island, ".version"), outdated);
    all.save(ofAll);
}

// What an event or a reward item shows besides

void DownloadManager::checkActivitySubResExist(const ActivityBase& activity) {
    logInfo("checkActivitySubResExist --- activityID : {}", activity.getActivityId());
    ExternDownloadItem bundles;
    for (const Str& path : activity.getBoxItemPaths()) bundles.addDownloadItem("Box", path);
    for (const Str& path : activity.getItemToActivityPaths()) bundles.addDownloadItem("Extra", path);
    withCatalogue({}, false, [=, this] {
        const auto local = VersionRecord::load(ResUtil::CacheFile("Version/local.version"));
        const bool current =
            std::ranges::all_of(namedFiles(catalogue(), bundles), [&](const DownloadItem& item) {
                return !catalogue().hasGroup(item.group) ||
                       local.isSameMd5(item.group, item.filePath, item.md5);
            });
        if (current) return;
        checkUpdateInGame(
            [](DownloadResult, const std::string&) {
                EventManager::Instance().TriggerEvent(EventManager::Keys::InActivityDownloadOver);
            },
            {});
    });
}

void DownloadManager::downloadItemResInGame(const Item& item, std::function<void()> callback) {
    const DownloadItem bundle = bundleOf(VersionRecord(), item);
    if (bundle.filePath.empty()) return;
    ExternDownloadItem files;
    files.addDownloadItem(bundle.group, bundle.filePath);
    auto onEnd = [callback](DownloadResult, const std::string&) {
        if (callback) callback();
    };
    checkSpecificUpdate(onEnd, {}, files, fmt::format("{}_{}", itemKind(item.itemType).name, item.itemId));
}

std::string DownloadManager::getRemoteFileMd5(std::string_view group, std::string_view filePath) {
    if (!_projectVersion)
        _projectVersion = ProjectVersion::readFromLocal();  // a start that had nothing to check
    return _projectVersion ? catalogue().md5(group, filePath) : "";
}

void DownloadManager::setRemoteVersionMd5(const std::string& versionMd5) {
    if (!versionMd5.empty()) LoginManager::Instance().projectVersionMd5 = versionMd5;
}
