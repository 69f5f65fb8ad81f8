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
#include "game/content/download/project_version.h"

// How a download has ended. What a failure means is for who asked to say.
struct DownloadEnd {
    std::string error;     // a text for the player; empty when everything is there
    DownloadList missing;  // none when already the catalogue couldn't be had

    bool succeeded() const { return error.empty(); }
};

// Brings content files up to the server's version: checks them against the records of the cache, fetches what
// differs into a folder of its own, then moves it into the cache. Killed at any moment it goes on from that
// folder, and the records never claim a file that isn't there. It tries once, and brings all that can be had.
class DownloaderTask : public Entity {
public:
    struct Caller {
        Later<DownloadEnd> end;
        std::function<void(float)> onProgress;

        void progress(float done) const;
    };

    DownloaderTask(std::string taskName, std::vector<Caller> callers,
                   std::shared_ptr<const ProjectVersion> catalogue);

    void add(DownloadList wanted);
    void addIsland(DownloadItem versionFile, IslandFiles wanted);
    void start() { run(*this, work()); }
    void
    stop();  // for good: its callers hear no more, and what it has fetched waits for the next of its name

    void join(Caller caller) { callers.push_back(std::move(caller)); }
    const std::vector<Caller>& getCallers() const { return callers; }
    bool isWholeIsland() const { return !islands.empty() && islands.front().wanted.whole; }
    bool isOf(const ProjectVersion& version) const { return catalogue->md5() == version.md5(); }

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
    Later<bool> fetchWaiting(std::deque<DownloadItem*>& waiting);
    bool take(DownloadItem& item, const WebReply& reply, const std::string& error);
    void miss(DownloadItem& item, const std::string& error);
    void finish();

    bool isCurrent(const DownloadItem& item);
    bool moveIntoCache();
    bool record(bool there);
    void onFileDone();
    Files::Path tempFile(const DownloadItem& item) const;

    std::string taskName;
    std::string tempPath;  // sub path of its folder
    std::vector<Caller> callers;
    std::shared_ptr<const ProjectVersion> catalogue;  // from which its files were chosen
    DownloadList files;                               // that are not current
    std::set<std::string> filePaths;  // of those: what two events share is fetched once
    std::vector<Island> islands;
    Records records;  // of the cache, as they were when the task began
    WebTask inFlight;
    bool lastWasLost = false;                     // the answer to the last request
    std::map<std::string, std::string> differing;  // the MD5 of files that came otherwise than listed
    DownloadEnd outcome;
    int downloadIndex = 0, totalCount = 0;
};
