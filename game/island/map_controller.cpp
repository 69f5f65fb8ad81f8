/*
 * Fetches the map icons of the current island and the next few into the cache, going by checksums
 * so that an icon already up to date isn't loaded again.
 */
#include "game/island/map_controller.h"

#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/core/routine_provider.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/net/http_constants.h"

void MapController::DownloadIslandMapIconsNearBy() {
    constexpr int ahead = 3;
    const std::int64_t current = KProfileManager::Instance().IslandId();
    for (const auto& island : TableManager::GetIslandExtras()) {
        // On island 5 the ids 5 to 8 pass, four in all; null entries are skipped.
        if (!island || island->id < current || island->id > current + ahead) continue;
        const std::string path = ResUtil::ContentPath(ResManager::IslandMapIconFolderPath,
                                                      "map_item_icon_" + island->name, ".png");
        if (path.empty()) continue;
        const Files::Path file = ResUtil::CacheFile(path);
        const std::string md5 = ResUtil::Md5file(file);
        // An empty checksum counts as out of date, even if the remote one were empty too.
        if (md5.empty() || md5 != DownloadManager::Instance().getRemoteFileMd5("IslandMapIcon", path))
            DownloadHelper::DownloadFile(RoutineProvider::Instance(),
                                         HttpConstants::ResServerUrlBase() + path, file);
    }
}
