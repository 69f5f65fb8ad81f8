#include "game/content/download/downloader_task.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_util.h"
#include "game/net/http_constants.h"

void DownloaderTask::Caller::progress(float done) const {
    if (onProgress) onProgress(done);
}

DownloaderTask::DownloaderTask(std::string name, std::vector<Caller> callers,
                               std::shared_ptr<const ProjectVersion> catalogue)
    : taskName(std::move(name)),
      tempPath(ResUtil::ContentPath("", taskName, "_temp")),
      callers(std::move(callers)),
      catalogue(std::move(catalogue)) {}

void DownloaderTask::add(DownloadList wanted) {
    for (DownloadItem& item : wanted) {
        if (isCurrent(item)) continue;
        if (!ResUtil::IsContentPath(item.filePath))
            logError("[DownloaderTask] no content is called {}", item.filePath);
        else if (filePaths.insert(item.filePath).second) files.push_back(std::move(item));
    }
}

void DownloaderTask::addIsland(DownloadItem versionFile, IslandFiles wanted) {
    if (!versionFile.filePath.empty()) islands.push_back({std::move(versionFile), std::move(wanted)});
}

void DownloaderTask::stop() {
    inFlight.abort();
    endLife();
}

Files::Path DownloaderTask::tempFile(const DownloadItem& item) const {
    return ResUtil::CacheFile(tempPath + "/" + item.filePath);
}

bool DownloaderTask::isCurrent(const DownloadItem& item) {
    auto [record, isNew] = records.try_emplace(item.record);
    if (isNew) record->second = VersionRecord::load(ResUtil::CacheFile(item.record));
    return record->second.isSameMd5(item.group, item.filePath, item.md5);
}

Flow<> DownloaderTask::work() {
    for (const Island& island : islands) co_await checkIsland(island);
    std::ranges::stable_partition(files, isNeededToPlay);  // the player may be waiting for those
    totalCount = static_cast<int>(files.size());
    co_await fetch(files);
    if (!moveIntoCache())
        for (DownloadItem& item : files) miss(item, DownloadHelper::failedText());
    finish();
}

// An island lists its files in a version file of its own.
Flow<> DownloaderTask::checkIsland(const Island& island) {
    std::optional<VersionRecord> version;
    const Files::Path known = ResUtil::CacheFile(island.versionFile.filePath);
    if (isCurrent(island.versionFile) && Files::exists(known))
        version = VersionRecord::parse(Files::read(known).value_or(""));
    if (!version) {
        DownloadList list{island.versionFile};
        co_await fetch(list);
        if (list.empty()) co_return;
        const Files::Path fetched = tempFile(list.front());
        version = VersionRecord::parse(Files::read(fetched).value_or(""));
        if (!version) {
            Files::remove(fetched);
            co_return miss(list.front(), DownloadHelper::failedText());
        }
        files.push_back(list.front());
    }
    add(islandFiles(*version, island.wanted));
}

// Into the task's folder. What an earlier run has left there counts when it is what the server lists. What
// can't be had drops out of the list.
Flow<> DownloaderTask::fetch(DownloadList& list) {
    std::deque<DownloadItem*> waiting;
    for (DownloadItem& item : list) {
        if (!item.md5.empty() && ResUtil::Md5file(tempFile(item)) == item.md5) onFileDone();
        else waiting.push_back(&item);
    }
    for (bool online = true; online && !waiting.empty();) online = co_await fetchWaiting(waiting);
    for (DownloadItem* item : waiting) miss(*item, DownloadHelper::failedText());
    std::erase_if(list, [](const DownloadItem& item) { return item.md5.empty(); });
}

// One after the other, until all are there or one fails. False when the connection is down: one silent file may
// be that file's fault, two in a row are not.
Later<bool> DownloaderTask::fetchWaiting(std::deque<DownloadItem*>& waiting) {
    std::vector<DownloadHelper::File> requests;
    for (const DownloadItem* item : waiting)
        requests.push_back({HttpConstants::ResServerUrlBase() + item->filePath, tempFile(*item)});
    Later<bool> ended;
    inFlight = DownloadHelper::DownloadFiles(
        *this, requests,
        [=, this, &waiting, left = requests.size()](const WebReply& reply, const std::string& error) mutable {
            DownloadItem& item = *waiting.front();
            waiting.pop_front();
            if (take(item, reply, error)) onFileDone();
            else waiting.push_back(&item);
            const bool isLost = reply.error == WebError::Network || reply.error == WebError::Disk;
            const bool isDown = std::exchange(lastWasLost, isLost) && isLost;
            if (--left == 0 || !reply.ok()) ended.set(!isDown);
        });
    return ended;
}

// False when it has to be fetched once more: what differs from the catalogue is damaged, unless it comes the same
// way again. Then it is newer.
bool DownloaderTask::take(DownloadItem& item, const WebReply& reply, const std::string& error) {
    constexpr int notFound = 404;
    const bool isNowhere = item.md5.empty() && reply.status == notFound;
    if (!reply.ok() && !isNowhere) miss(item, error);
    if (!reply.ok()) return true;

    const std::string md5 = ResUtil::Md5file(tempFile(item));
    if (!item.md5.empty() && md5 != item.md5) {
        const auto [before, isFirst] = differing.emplace(item.filePath, md5);
        if (isFirst) return false;
        if (before->second != md5) return miss(item, DownloadHelper::failedText()), true;
    }
    item.md5 = md5;
    return true;
}

void DownloaderTask::miss(DownloadItem& item, const std::string& error) {
    if (outcome.error.empty()) outcome.error = error;
    outcome.missing.push_back(item);
    item.md5.clear();
}

void DownloaderTask::onFileDone() {
    if (totalCount == 0) return;  // of what the check itself needs
    ++downloadIndex;
    const float done = versionPercent + (1 - versionPercent) * downloadIndex / totalCount;
    for (const Caller& caller : std::vector(callers))
        if (isAlive()) caller.progress(std::min(done, 0.99f));
}

// While files move the records say nothing about them: killed here, the next start fetches them again.
bool DownloaderTask::moveIntoCache() {
    auto move = [this](const DownloadItem& item) {
        return Files::move(tempFile(item), ResUtil::CacheFile(item.filePath));
    };
    if (!(record(false) && std::ranges::all_of(files, move) && record(true))) return false;
    Files::remove(ResUtil::CacheFile(tempPath));
    return true;
}

// Other tasks write the same records: only this one's files change in them.
bool DownloaderTask::record(bool there) {
    Records changed;
    for (const DownloadItem& item : files) {
        auto [record, isNew] = changed.try_emplace(item.record);
        if (isNew) record->second = VersionRecord::load(ResUtil::CacheFile(item.record));
        if (there) record->second.set(item.group, item.filePath, item.md5);
        else record->second.remove(item.group, item.filePath);
    }
    return std::ranges::all_of(changed,
                               [](const auto& r) { return r.second.save(ResUtil::CacheFile(r.first)); });
}

// Any caller may stop the task with what it does on hearing from it.
void DownloaderTask::finish() {
    if (outcome.succeeded())
        for (const Caller& caller : std::vector(callers))
            if (isAlive()) caller.progress(1);
    if (!isAlive()) return;
    DownloadManager::Instance().removeTask(taskName);
    for (const Caller& caller : std::vector(callers)) caller.end.set(outcome);
    logInfo("[DownloaderTask] finish : {}{}", taskName, outcome.succeeded() ? "" : ", " + outcome.error);
}
