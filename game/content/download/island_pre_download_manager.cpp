/*
 * Downloads the island after the player's current one in the background. The login hook only
 * registers the listener; each OnGoToNextIsland event then leads through CheckAndDownload to a new
 * routine in _download.
 */
#include "game/content/download/island_pre_download_manager.h"

#include "game/content/download/download_manager.h"
#include "game/core/event_manager.h"
#include "game/core/login_order.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"

namespace {
const ReleasedAtRestart islandPreDownloadAtRestart{ReleaseStep::IslandPreDownload,
                                                   IslandPreDownloadManager::Release};
const AtLogin islandPreDownloadAtLogin{LoginStep::IslandPreDownload,
                                       [](const S2CLogin&) { IslandPreDownloadManager::Instance().Init(); }};
}  // namespace

void IslandPreDownloadManager::Init() {
    // Init comes with every login; a second listener would run CheckAndDownload twice for each
    // event.
    if (std::exchange(_inited, true)) return;
    EventManager::Instance().AddListener(EventManager::Keys::OnGoToNextIsland,
                                         {this, &IslandPreDownloadManager::CheckAndDownload});
}

void IslandPreDownloadManager::CheckAndDownload() {
    const int next = KProfileManager::Instance().IslandId() + 1;
    // On island 1 next is 2 and it ends here; on island 2 it is 3 and goes on.
    if (next <= 2) return;  // a player on the first island may never need another
    const auto island = TableManager::GetIslandExtraById(next);
    if (!island || island->name.empty()) return;
    // The earlier routine would otherwise keep trying for its island, as its isWanted always says
    // yes.
    _download.stop();
    _download = run(*this, Download(island->name));
}

Flow<> IslandPreDownloadManager::Download(std::string island) {
    // Capturing by reference holds because island lives in the coroutine's frame until the wait
    // ends.
    co_await fetchQuietly(
        [&] { return DownloadManager::Instance().checkTargetIslandRes(island, true, nullptr, {}); },
        [] { return true; });
}
