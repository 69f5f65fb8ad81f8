#include <sstream>

#include "engine/base/log.h"
#include "game/content/download/download_helper.h"
#include "game/content/download/version_record.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"
#include "game/core/constants.h"
#include "game/data/local_storage.h"

// The content cache at the start of the game: it exists, and holds at least what the app has brought along.

namespace {

// One sub path a line. What follows a "|" is for the tools that write the list.
std::vector<std::string> packagedFiles() {
    std::vector<std::string> files;
    const auto list = Resources::load<TextAsset>("CopyingFileList");
    std::istringstream lines(list ? list->text : "");
    for (std::string line; std::getline(lines, line);) {
        line.resize(std::min(line.find_first_of("|\r"), line.size()));
        if (ResUtil::IsContentPath(line)) files.push_back(line);
    }
    return files;
}

bool copyIntoCache(const std::string& subPath) {
    const auto bytes = Files::read(ResUtil::PackageFile(subPath));
    const bool copied = bytes && Files::write(ResUtil::CacheFile(subPath), *bytes);
    if (copied) logInfo("Write to: {}", ResUtil::CacheFile(subPath).string());
    else logError("Copy Android Streaming files error: {}", subPath);
    return copied;
}

// The copied files have replaced what the record knew under their names.
bool mergeLocalVersion() {
    const Files::Path local = ResUtil::CacheFile("Version/local.version");
    VersionRecord record = VersionRecord::load(local);
    record.merge(VersionRecord::load(ResUtil::CacheFile("Version/inapp_local.version")));
    return record.save(local);
}

// Earlier versions of the game kept their content beside the cache.
void ClearOldResDir() {
    if (LocalStorage::GetInt(LocalStorage::Key::ClearOldRes, -1, false) >= 1) return;
    const Files::Path data = Files::Path(ResUtil::PersistDataPath()).parent_path().parent_path();
    if (Files::exists(data / "Island"))
        for (auto folder : {"Island", "IslandMapIcon", "Config", "Activity", "SpecialOffer", "Card"})
            Files::remove(data / folder);
    LocalStorage::SetInt(LocalStorage::Key::ClearOldRes, Constants::AppVersion, false);
}

}  // namespace

void ResManager::Init(std::function<void()> initOK) { run(*this, PrepareCache(std::move(initOK))); }

Flow<> ResManager::PrepareCache(std::function<void()> initOK) {
    Files::createFolders(ResUtil::PersistDataPath());
    ClearOldResDir();
    if (LocalStorage::GetInt(LocalStorage::Key::CopiedResVersion, -1, false) < Constants::AppVersion) {
        logInfo("Copying island res.");
        co_await CopyPackagedFiles();
        logInfo("[ResManager] 111 Init Finished!");
        while (!mergeLocalVersion()) co_await askRetry(DownloadHelper::failedText());
        LocalStorage::SetInt(LocalStorage::Key::CopiedResVersion, Constants::AppVersion, false);
    } else {
        logInfo("[ResManager] 333 Init Finished!");
    }
    initOK();
}

Flow<> ResManager::CopyPackagedFiles() {
    constexpr int inOneFrame = 10;  // so that the screen stays alive
    int copied = 0;
    for (const std::string& subPath : packagedFiles()) {
        while (!copyIntoCache(subPath)) co_await askRetry(DownloadHelper::failedText());
        if (++copied % inOneFrame == 0) co_await nextFrame();
    }
}
