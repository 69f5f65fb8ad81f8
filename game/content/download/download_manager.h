#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/content/download/downloader_task.h"
#include "game/content/download/project_version.h"
#include "game/core/singleton.h"

class ActivityBase;
class IslandData;
struct Item;

// The one way content reaches the cache. Each request becomes a named task, which is joined by later ones for
// the same; it tries once. What a failure means is for who asked to say, and there are three answers:
//
//   co_await askRetry(end.error);                                 // the player can't play without it
//   if (!co_await askRetry(end.error, WayOut::Leave)) co_return;  // the player may turn back
//   co_await fetchQuietly(fetch);                                 // nobody waits
class DownloadManager : public Singleton<DownloadManager> {
public:
    using OnProgress = std::function<void(float)>;  // from 0 to 1

    // All that the player's progress needs, or of that only what can't come later. From the login the catalogue
    // is compared again. It succeeds when the game can go on: events, boxes and cards that are missing still are
    // fetched quietly.
    Later<DownloadEnd> downloadAll(OnProgress onProgress, bool fromLogin, bool onlyNeeded = false);
    Later<DownloadEnd> checkUpdateInGame();  // events, boxes and tables
    Later<DownloadEnd> checkSpecificUpdate(const ExternDownloadItem& downloadItem,
                                           const std::string& taskName, OnProgress onProgress = {});

    // An island before it is shown: whole, or of a target only what its buildings need.
    Later<DownloadEnd> checkTargetIslandRes(const std::string& islandName, bool whole,
                                            const IslandData* islandData, OnProgress onProgress,
                                            bool isAttack = false);
    // Files of an island that are there but don't load.
    Later<DownloadEnd> checkIslandABResOnLoadABError(const std::string& islandName,
                                                     std::vector<std::string> subFiles);
    void resetLocalVersion(const std::string& subPath);  // a bundle that doesn't load counts as outdated

    // What an event or a reward item shows besides, quietly. The event "InActivityDownloadOver" tells that it
    // has come.
    void checkActivitySubResExist(const ActivityBase& activity);
    void downloadItemResInGame(const Item& item, std::function<void()> callback);

    std::string getRemoteFileMd5(std::string_view group,
                                 std::string_view filePath);  // empty when not listed
    void setRemoteVersionMd5(const std::string& versionMd5);

    static void release();  // ends every task

private:
    friend class DownloaderTask;
    using Caller = DownloaderTask::Caller;
    using Fill = std::function<void(DownloaderTask&)>;

    void withCatalogue(Caller caller, bool newest, std::function<void()> next);
    const VersionRecord& catalogue() const { return _projectVersion->getFileList(); }
    Later<DownloadEnd> fetch(const std::string& taskName, Fill fill, OnProgress onProgress = {});

    void joinOrStart(const std::string& taskName, Caller caller, const Fill& fill, bool fetchesTheSame = true);
    Later<DownloadEnd> checkIsland(IslandFiles wanted, OnProgress onProgress);
    Flow<> goOnWithout(Later<DownloadEnd> all, Later<DownloadEnd> needed);
    Flow<> fetchRest(DownloadList missing);
    Flow<> fetchThenCall(ExternDownloadItem files, std::string taskName, std::function<void()> callback);
    DownloaderTask* findTask(std::string_view taskName) const;
    void removeTask(std::string_view taskName);

    std::shared_ptr<const ProjectVersion> _projectVersion;                     // none until the first request
    std::map<std::string, std::shared_ptr<DownloaderTask>> downloaderTaskMap;  // by name in lower case
    Routine restOfLogin;
};

// For what nobody waits for: tries again without a word, after longer and longer pauses, while it is wanted, or
// else a few times. False when it hasn't come.
Flow<bool> fetchQuietly(std::function<Later<DownloadEnd>()> fetch, std::function<bool()> isWanted = {});
