#include "game/content/download/downloader_task.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/net/http_constants.h"

namespace {

constexpr int notFound = 404;
constexpr double silentPause = 5;  // seconds before a silent task tries again

void announce(bool abort) {
    downloadError param;
    (abort ? param.abort : param.resume) = true;
    EventManager::Instance().TriggerEvent(EventManager::Keys::DownloadingError, param);
}

}  // namespace

void DownloaderTask::Caller::end(DownloadResult result, const std::string& error) const {
    if (onEnd) onEnd(result, error);
}

void DownloaderTask::Caller::progress(float done) const {
    if (onProgress) onProgress(done);
}

DownloaderTask::DownloaderTask(std::string name, std::vector<Caller> callers)
    : taskName(std::move(name)),
      tempPath(ResUtil::ContentPath("", taskName, "_temp")),
      callers(std::move(callers)) {}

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
    totalCount = static_cast<int>(files.size());
    co_await fetch(files);
    while (isAlive() && !moveIntoCache()) {
        co_await waitAfter(DownloadHelper::failedText());
        co_await fetch(files);  // those that have left the task's folder
    }
    finish();
}

// An island lists its files in a version file of its own.
Flow<> DownloaderTask::checkIsland(const Island& island) {
    std::optional<VersionRecord> version;
    const Files::Path known = ResUtil::CacheFile(island.versionFile.filePath);
    if (isCurrent(island.versionFile) && Files::exists(known))
        version = VersionRecord::parse(Files::read(known).value_or(""));
    while (!version) {
        DownloadList list{island.versionFile};
        co_await fetch(list);
        if (list.empty()) co_return;  // the server knows no such island
        const Files::Path fetched = tempFile(list.front());
        version = VersionRecord::parse(Files::read(fetched).value_or(""));
        if (version) {
            files.push_back(list.front());
        } else {
            Files::remove(fetched);
            co_await waitAfter(DownloadHelper::failedText());
        }
    }
    add(islandFiles(*version, island.wanted));
}

// Into the task's folder. What an earlier run has left there counts when it is what the server lists. What
// the server neither lists nor has drops out of the list.
Flow<> DownloaderTask::fetch(DownloadList& list) {
    std::deque<DownloadItem*> waiting;
    for (DownloadItem& item : list) {
        if (!item.md5.empty() && ResUtil::Md5file(tempFile(item)) == item.md5) onFileDone();
        else waiting.push_back(&item);
    }
    while (!waiting.empty())
        if (const std::string error = co_await fetchWaiting(waiting); !error.empty())
            co_await waitAfter(error);
    std::erase_if(list, [](const DownloadItem& item) { return item.md5.empty(); });
}

// One after the other, until all are there or one fails.
Later<std::string> DownloaderTask::fetchWaiting(std::deque<DownloadItem*>& waiting) {
    std::vector<DownloadHelper::File> requests;
    for (const DownloadItem* item : waiting)
        requests.push_back({HttpConstants::ResServerUrlBase() + item->filePath, tempFile(*item)});
    Later<std::string> ended;
    inFlight = DownloadHelper::DownloadFiles(
        *this, requests, [=, this, &waiting](const WebReply& reply, const std::string& error) {
            DownloadItem& item = *waiting.front();
            const bool nowhere = item.md5.empty() && reply.status == notFound;
            if (!reply.ok() && !nowhere) return ended.set(error);
            item.md5 =
                reply.ok() ? ResUtil::Md5file(tempFile(item)) : "";  // what it is, not what it should be
            waiting.pop_front();
            onFileDone();
            if (!reply.ok() || waiting.empty()) ended.set("");
        });
    return ended;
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

Flow<> DownloaderTask::waitAfter(std::string error) {
    if (IsSilent) co_return co_await seconds(silentPause);
    announce(true);
    co_await askRetry(std::move(error));
    announce(false);
}

// Any caller may stop the task with what it does on hearing from it.
void DownloaderTask::finish() {
    for (const Caller& caller : std::vector(callers))
        if (isAlive()) caller.progress(1);
    if (!isAlive()) return;
    DownloadManager::Instance().removeTask(taskName);
    for (const Caller& caller : callers) caller.end(DownloadResult::Succeed);
    logInfo("[DownloaderTask] finish : {}", taskName);
}
