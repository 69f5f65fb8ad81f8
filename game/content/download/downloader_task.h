#pragma once

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "game/content/download/download_helper.h"
#include "game/content/download/download_list.h"

// Brings content files up to the server's version: checks them against the records of the cache, fetches what
// differs into a folder of its own, then moves it into the cache. Killed at any moment it goes on from that
// folder, and the records never claim a file that isn't there. Failed steps are tried again, so that it ends
// with its last file only.
class DownloaderTask : public Entity {
public:
    struct Caller {
        std::function<void(DownloadResult, const std::string& error)> onEnd;
        std::function<void(float)> onProgress;

        void end(DownloadResult result, const std::string& error = {}) const;
        void progress(float done) const;
    };

    DownloaderTask(std::string taskName, std::vector<Caller> callers);

    void add(DownloadList wanted);
    void addIsland(DownloadItem versionFile, IslandFiles wanted);
    void start() { run(*this, work()); }
    void
    stop();  // for good: its callers hear no more, and what it has fetched waits for the next of its name

    void join(Caller caller) { callers.push_back(std::move(caller)); }
    const std::vector<Caller>& getCallers() const { return callers; }
    bool isWholeIsland() const { return !islands.empty() && islands.front().wanted.whole; }

    bool IsSilent = false;  // the player doesn't hear of failures

    static constexpr float versionPercent = 0.1f;  // of the progress, for the catalogue

private:
    struct Island {
        DownloadItem versionFile;
        IslandFiles wanted;
    };
    using Records = std::map<std::string, VersionRecord>;

    Flow<> work();
    Flow<> checkIsland(const Island& island);
    Flow<> fetch(DownloadList& list);
    Later<std::string> fetchWaiting(std::deque<DownloadItem*>& waiting);
    Flow<> waitAfter(std::string error);
    void finish();

    bool isCurrent(const DownloadItem& item);
    bool moveIntoCache();
    bool record(bool there);
    void onFileDone();
    Files::Path tempFile(const DownloadItem& item) const;

    std::string taskName;
    std::string tempPath;  // sub path of its folder
    std::vector<Caller> callers;
    DownloadList files;               // that are not current
    std::set<std::string> filePaths;  // of those: what two events share is fetched once
    std::vector<Island> islands;
    Records records;  // of the cache, as they were when the task began
    WebTask inFlight;
    int downloadIndex = 0, totalCount = 0;
};
