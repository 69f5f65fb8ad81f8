/*
 * Decides what content to check and when, and keeps the running downloads in a map with one task
 * to a name. A request first makes sure of the catalogue in withCatalogue, then goes to
 * joinOrStart, which joins a running task or starts a new one filled from the download lists. The
 * answer comes back through the Later in the request's Caller. Background downloads go the same
 * way, but fetchQuietly repeats them with growing pauses. At login the caller waits just for what
 * is needed to play, and the rest follows behind.
 */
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
    // The guide comes first: until it is finished nothing is downloaded, whatever island or event
    // the player has reached.
    if (!GuideUtil::IsServerGuideFinish()) return false;
    if (KProfileManager::Instance().IslandId() >= ConfigManager::Instance().cardOpenIsland) return true;
    return std::ranges::any_of(ActivityManager::Instance().getActivityMap(), [](const auto& entry) {
        return entry.second->reachIsland() && entry.second->isMeetVersion();
    });
}

// The island's bundle and the pictures of the buildings that stand on it. An attack may bring each one level
// down.
std::vector<std::string> filesOfTarget(const std::string& island, const IslandData& data, bool isAttack) {
    // The order must match BuildingType, since the index is cast to it below.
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
        // With an attack, an intact house of level 3 needs the pictures "house_3" and
        // "house_3_damaged". One already damaged needs "house_3_damaged" and "house_2_damaged". A
        // damaged one of level 1 adds no second picture, as there is none for level 0.
        const int levelAfterAttack = building.Damaged ? building.Level - 1 : building.Level;
        if (isAttack && levelAfterAttack >= 1) addPicture(names[type], levelAfterAttack, true);
    }
    return files;
}

void tellThatFilesHaveCome() {
    EventManager::Instance().TriggerEvent(EventManager::Keys::InActivityDownloadOver);
}

}  // namespace

// Repeats fetch until it succeeds, with pauses of 5, 10, 20, 40, 80, 160 and then 300 seconds.
// Without isWanted it gives up at the fifth failure, after 75 seconds of pauses. With isWanted
// there is no limit to the tries, but it is asked after each pause and ends them by returning
// false.
Flow<bool> fetchQuietly(std::function<Later<DownloadEnd>()> fetch, std::function<bool()> isWanted) {
    constexpr double firstPause = 5, longestPause = 300;
    constexpr int fewTries = 5;
    double pause = firstPause;
    for (int tries = 1; !(co_await fetch()).succeeded(); ++tries) {
        if (!isWanted && tries == fewTries) co_return false;
        co_await seconds(pause);
        if (isWanted && !isWanted()) co_return false;
        pause = std::min(pause * 2, longestPause);
    }
    co_return true;
}

// Runs next once there is a catalogue: at once if one is held and newest isn't asked for,
// otherwise when ProjectVersion answers. So next may run before this call returns or well after
// it, and must own what it uses. If no catalogue comes, next isn't called, and the caller gets the
// error with an empty list of missing files.
void DownloadManager::withCatalogue(Caller caller, bool newest, std::function<void()> next) {
    auto ready = [caller, next] {
        caller.progress(DownloaderTask::versionPercent);
        next();
    };
    if (_projectVersion && !newest) return ready();
    ProjectVersion::init(*this, [=, this](auto version, const std::string& error) {
        if (!version) return caller.end.set({error, {}});
        _projectVersion = version;
        setRemoteVersionMd5(version->md5());
        ready();
    });
}

// A task that runs is joined when it fetches the same by the same catalogue. Otherwise it gives way to a new one,
// which answers for both.
void DownloadManager::joinOrStart(const std::string& taskName, Caller caller, const Fill& fill,
                                  bool fetchesTheSame) {
    if (keyOf(taskName).empty()) {
        logError("[DownloadManager] no content is called {}", taskName);
        return caller.end.set({DownloadHelper::failedText(), {}});
    }
    std::vector callers{std::move(caller)};
    if (DownloaderTask* running = findTask(taskName)) {
        if (fetchesTheSame && running->isOf(*_projectVersion)) return running->join(callers.front());
        // The callers must be copied before the old task is removed. They go in front of the new
        // one and are answered by the new task.
        callers.insert(callers.begin(), running->getCallers().begin(), running->getCallers().end());
        removeTask(taskName);
    }
    const auto task = std::make_shared<DownloaderTask>(taskName, std::move(callers), _projectVersion);
    fill(*task);
    // The old entry has to be gone by now, since emplace doesn't replace one under the same key.
    // The task is entered before it starts, so that whatever its start sets off can find it.
    downloaderTaskMap.emplace(keyOf(taskName), task);
    task->start();
}

Later<DownloadEnd> DownloadManager::fetch(const std::string& taskName, Fill fill, OnProgress onProgress) {
    const Caller caller{{}, std::move(onProgress)};
    withCatalogue(caller, false, [=, this] { joinOrStart(taskName, caller, fill); });
    // The copies of caller share one answer: what the task sets on its copy reaches whoever waits
    // for this one.
    return caller.end;
}

// The pointer is good only as long as the task stays in the map; removeTask ends that.
DownloaderTask* DownloadManager::findTask(std::string_view taskName) const {
    const auto found = downloaderTaskMap.find(keyOf(taskName));
    return found == downloaderTaskMap.end() ? nullptr : found->second.get();
}

// The task must be in the map, as an empty node has nothing mapped; joinOrStart looks it up first.
void DownloadManager::removeTask(std::string_view taskName) {
    const auto removed = downloaderTaskMap.extract(keyOf(taskName));
    removed.mapped()->stop();
    App::post([task = removed.mapped()] {});  // freed with the next frame: this call may come from within it
}

void DownloadManager::release() {
    if (!InstanceExists()) return;
    // Tasks are shared, so letting go of the map needn't end them, and each is stopped by hand
    // before the instance goes.
    for (const auto& [name, task] : Instance().downloaderTaskMap) task->stop();
    Release();
}

Later<DownloadEnd> DownloadManager::downloadAll(OnProgress onProgress, bool fromLogin, bool onlyNeeded) {
    logInfo("[DownloadManager] downloadAll -- ");
    const Caller caller{{}, std::move(onProgress)};
    // A player who needs no downloads yet is answered at once with full progress and success, and
    // no catalogue is asked for.
    if (!checkDownloadOpen()) {
        caller.progress(1);
        caller.end.set({});
        return caller.end;
    }
    // Filled only once the catalogue is there, so island and profile are read as they are at that
    // moment.
    const Fill fill = [=, this](DownloaderTask& task) {
        const auto& profile = KProfileManager::Instance();
        for (DownloadList files : {commonFiles(catalogue()), cardFiles(catalogue())}) {
            if (onlyNeeded) std::erase_if(files, std::not_fn(isNeededToPlay));
            task.add(std::move(files));
        }
        auto addIsland = [&](std::string_view name) {
            task.addIsland(islandVersionFile(catalogue(), name), {.islandName = std::string(name)});
        };
        if (profile.Profile() && profile.Profile()->island) addIsland(profile.Profile()->island->name);
        // On the last island the one that announces what is coming is fetched as well.
        if (profile.ReachedMaxIsland()) addIsland(Constants::COMMING_SOON_ISLAND_NAME);
    };
    // At login the catalogue is asked for anew, even if one is held.
    withCatalogue(caller, fromLogin, [=, this] {
        // Never one that runs: the player may have reached another island since.
        joinOrStart(onlyNeeded ? "needed" : "login", caller, fill, false);
    });
    // Two answers: caller.end tells how the whole download went, while needed is the one the
    // caller waits for and may report success with files still missing.
    const Later<DownloadEnd> needed;
    run(*this, goOnWithout(caller.end, needed));
    return needed;
}

Flow<> DownloadManager::goOnWithout(Later<DownloadEnd> all, Later<DownloadEnd> needed) {
    const DownloadEnd end = co_await all;
    // An empty list means that nothing is missing, or that it failed before files could be named,
    // as without a catalogue. Both are passed on as they are. So is an end that lacks a table or
    // an island file; if just a box is missing, say, the player goes on and the box is fetched
    // behind.
    if (end.missing.empty() || std::ranges::any_of(end.missing, isNeededToPlay)) co_return needed.set(end);
    // The rest of an earlier login is stopped first, so that two don't fetch side by side.
    restOfLogin.stop();
    restOfLogin = run(*this, fetchRest(end.missing));
    needed.set({});
}

// Events ask for their own bundles, until they are over.
Flow<> DownloadManager::fetchRest(DownloadList missing) {
    std::erase_if(missing, [](const DownloadItem& item) {
        return item.group == "Activity" || item.group == "SpecialOffer";
    });
    const auto fetchMissing = [&] {
        // The list is copied into the fill, which may run later, when the catalogue has come.
        return fetch("rest", [missing](DownloaderTask& task) { task.add(missing); });
    };
    // Always wanted, so the tries don't run out: it goes on until the files are there or
    // restOfLogin is stopped.
    co_await fetchQuietly(fetchMissing, [] { return true; });
    tellThatFilesHaveCome();
}

Later<DownloadEnd> DownloadManager::checkUpdateInGame() {
    logInfo("checkUpdateInGame --- ");
    return fetch("common", [this](DownloaderTask& task) { task.add(commonFiles(catalogue())); });
}

Later<DownloadEnd> DownloadManager::checkSpecificUpdate(const ExternDownloadItem& downloadItem,
                                                        const std::string& taskName, OnProgress onProgress) {
    logInfo("checkSpecificUpdate --- ");
    const auto fill = [=, this](DownloaderTask& task) { task.add(namedFiles(catalogue(), downloadItem)); };
    return fetch(taskName, fill, std::move(onProgress));
}

// Islands

Later<DownloadEnd> DownloadManager::checkTargetIslandRes(const std::string& islandName, bool whole,
                                                         const IslandData* islandData, OnProgress onProgress,
                                                         bool isAttack) {
    // Without the island's data its buildings can't be named, so the whole island is fetched.
    IslandFiles wanted{.islandName = islandName, .whole = whole || !islandData};
    if (!wanted.whole) wanted.subFiles = filesOfTarget(islandName, *islandData, isAttack);
    return checkIsland(std::move(wanted), std::move(onProgress));
}

Later<DownloadEnd> DownloadManager::checkIslandABResOnLoadABError(const std::string& islandName,
                                                                  std::vector<std::string> subFiles) {
    // The last value marks a repair: the player's own bundle isn't spared then, and no running
    // task is joined.
    return checkIsland({islandName, false, std::move(subFiles), true}, {});
}

// A task that runs has already decided that broken files are fine. Of two parts of an island that are wanted at
// once all of it is fetched, for both.
Later<DownloadEnd> DownloadManager::checkIsland(IslandFiles wanted, OnProgress onProgress) {
    logInfo("[DownloadManager] download island -- {}", wanted.islandName);
    const Caller caller{{}, std::move(onProgress)};
    withCatalogue(caller, false, [=, this]() mutable {
        // Looked up only now, as tasks may have come or gone during the wait for the catalogue.
        const DownloaderTask* running = findTask(wanted.islandName);
        const bool fetchesTheSame = running && running->isWholeIsland() && !wanted.repair;
        // If the running task isn't joined, the new one takes over its callers and must cover
        // their files too. When an attack's pictures are being fetched and a second request wants
        // others, the new task fetches the whole island and answers both.
        wanted.whole |= running != nullptr;
        const auto fill = [&](DownloaderTask& task) {
            task.addIsland(islandVersionFile(catalogue(), wanted.islandName), wanted);
        };
        joinOrStart(wanted.islandName, caller, fill, fetchesTheSame);
    });
    return caller.end;
}

void DownloadManager::resetLocalVersion(const std::string& subPath) {
    // Stands in the record where an MD5 belongs and equals none, so the file no longer passes for
    // current.
    constexpr std::string_view outdated = "errorToReset";
    const auto reset = [&](const std::string& record, std::string_view group, std::string_view filePath) {
        VersionRecord files = VersionRecord::load(ResUtil::CacheFile(record));
        files.set(group, filePath, outdated);
        files.save(ResUtil::CacheFile(record));
    };
    const Files::Path path(subPath);
    const std::string group = path.begin()->string(), island = path.parent_path().filename();
    // The first folder of the path is its group. A file of an island is marked in the island's own
    // record, and the island's version file in the common one, so that both count as outdated.
    if (group != "Island") return reset("Version/local.version", group, subPath);
    reset(ResUtil::IslandPath(island, "_local.version"), VersionRecord::noGroup, subPath);
    reset("Version/local.version", group, ResUtil::IslandPath(island, ".version"));
}

// What an event or a reward item shows besides

void DownloadManager::checkActivitySubResExist(const ActivityBase& activity) {
    logInfo("checkActivitySubResExist --- activityID : {}", activity.getActivityId());
    ExternDownloadItem bundles;
    for (const Str& path : activity.getBoxItemPaths()) bundles.addDownloadItem("Box", path);
    for (const Str& path : activity.getItemToActivityPaths()) bundles.addDownloadItem("Extra", path);
    withCatalogue({}, false, [=, this, task = fmt::format("prizes_{}", activity.getActivityId())] {
        const auto local = VersionRecord::load(ResUtil::CacheFile("Version/local.version"));
        const bool current =
            std::ranges::all_of(namedFiles(catalogue(), bundles), [&](const DownloadItem& item) {
                // A group that the catalogue lacks counts as current, so it doesn't start a
                // download by itself. If everything is current, no event is triggered.
                return !catalogue().hasGroup(item.group) ||
                       local.isSameMd5(item.group, item.filePath, item.md5);
            });
        if (!current) run(*this, fetchThenCall(bundles, task, tellThatFilesHaveCome));
    });
}

void DownloadManager::downloadItemResInGame(const Item& item, std::function<void()> callback) {
    // An empty record will do, since only group and path are used; the MD5 is looked up by
    // namedFiles once the real catalogue is there. For an item without a bundle the function ends
    // here, and callback isn't called.
    const DownloadItem bundle = bundleOf(VersionRecord(), item);
    if (bundle.filePath.empty()) return;
    ExternDownloadItem files;
    files.addDownloadItem(bundle.group, bundle.filePath);
    const std::string task = fmt::format("{}_{}", itemKind(item.itemType).name, item.itemId);
    run(*this, fetchThenCall(files, task, std::move(callback)));
}

Flow<> DownloadManager::fetchThenCall(ExternDownloadItem files, std::string taskName,
                                      std::function<void()> callback) {
    // There is no isWanted here, so after five failures it gives up. The callback is called in
    // either case and can't tell which it was.
    co_await fetchQuietly([&] { return checkSpecificUpdate(files, taskName); });
    if (callback) callback();
}

std::string DownloadManager::getRemoteFileMd5(std::string_view group, std::string_view filePath) {
    // Happens when downloadAll ended early, for instance. The local version read here then also
    // serves withCatalogue, until a newest one is asked for.
    if (!_projectVersion)
        _projectVersion = ProjectVersion::readFromLocal();  // a start that had nothing to check
    return _projectVersion ? catalogue().md5(group, filePath) : "";
}

void DownloadManager::setRemoteVersionMd5(const std::string& versionMd5) {
    // An empty MD5 leaves the value that LoginManager already has.
    if (!versionMd5.empty()) LoginManager::Instance().projectVersionMd5 = versionMd5;
}
