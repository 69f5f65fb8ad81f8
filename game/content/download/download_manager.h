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

// The one way content reaches the cache. Each request becomes a named task; a request for a task that runs
// joins it. Progress goes from 0 to 1. A request ends with `Succeed`, or with an error when the catalogue
// can't be had.
class DownloadManager : public Singleton<DownloadManager> {
public:
    using OnEnd = std::function<void(DownloadResult, const std::string& error)>;
    using OnProgress = std::function<void(float)>;

    // All that the player's progress needs. From the login the catalogue is compared again.
    void downloadAll(OnEnd onDownloadEnd, OnProgress onProgress, bool fromLogin);
    // Events, boxes and tables, without troubling the player.
    void checkUpdateInGame(OnEnd onDownloadEnd, OnProgress onProgress);
    void checkSpecificUpdate(OnEnd onDownloadEnd, OnProgress onProgress,
                             const ExternDownloadItem& downloadItem, const std::string& taskName);

    // An island before it is shown: whole, or of a target only what its buildings need.
    void checkTargetIslandRes(int islandId, const std::string& islandName, bool whole,
                              const IslandData* islandData, OnEnd onDownloadEnd, OnProgress onProgress,
                              bool silent = false, bool isAttack = false);
    // Files of an island that are there but don't load.
    void checkIslandABResOnLoadABError(const std::string& islandName, std::vector<std::string> subFiles,
                                       OnEnd onDownloadEnd, OnProgress onProgress);
    void resetLocalVersion(const std::string& subPath);  // one of them counts as outdated

    // What an event or a reward item shows besides. The event "InActivityDownloadOver" tells that it has
    // come.
    void checkActivitySubResExist(const ActivityBase& activity);
    void downloadItemResInGame(const Item& item, std::function<void()> callback);

    std::string getRemoteFileMd5(std::string_view group,
                                 std::string_view filePath);  // empty when not listed
    void setRemoteVersionMd5(const std::string& versionMd5);

    static void release();  // ends every task

private:
    friend class DownloaderTask;
    using Caller = DownloaderTask::Caller;

    void withCatalogue(Caller caller, bool newest, std::function<void()> next);
    const VersionRecord& catalogue() const { return _projectVersion->getFileList(); }

    void joinOrStart(const std::string& taskName, Caller caller,
                     const std::function<void(DownloaderTask&)>& fill);
    void checkIsland(IslandFiles wanted, Caller caller, bool silent);
    DownloaderTask* findTask(std::string_view taskName) const;
    void removeTask(std::string_view taskName);

    std::shared_ptr<const ProjectVersion> _projectVersion;                     // none until the first request
    std::map<std::string, std::shared_ptr<DownloaderTask>> downloaderTaskMap;  // by name in lower case
};
