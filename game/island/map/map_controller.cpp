/*
 * Runs the map popup: it builds the list of entries, supplies their data and icons, and moves the
 * sea behind them. Open prepares the list and the scroll view before the popup shows, since the
 * cells ask for their data while they are being set up. After a finished island ShowOver starts
 * the voyage, which closes the map at its end. Icons are cached twice, as files on disk and as
 * decoded sprites in mapTextureDic.
 */
#include "game/island/map/map_controller.h"

#include <cmath>

#include "game/analytics/log_manager.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/core/routine_provider.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/island/map/map_item.h"
#include "game/net/http_constants.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(MapController);

static std::string mapIconPath(const std::string& islandName) {
    return ResUtil::ContentPath(ResManager::IslandMapIconFolderPath, "map_item_icon_" + islandName, ".png");
}

void MapController::DownloadIslandMapIconsNearBy() {
    constexpr int ahead = 3;
    const std::int64_t current = KProfileManager::Instance().IslandId();
    for (const auto& island : TableManager::GetIslandExtras()) {
        // With the player on island 5, the icons of 5 to 8 are looked at.
        if (!island || island->id < current || island->id > current + ahead) continue;
        const std::string path = mapIconPath(island->name);
        if (path.empty()) continue;
        const Files::Path file = ResUtil::CacheFile(path);
        const std::string md5 = ResUtil::Md5file(file);
        // An icon is fetched when its file is missing or differs from the server's. The empty hash
        // needs its own test, since the remote one could be empty too and the two would match.
        if (md5.empty() || md5 != DownloadManager::Instance().getRemoteFileMd5("IslandMapIcon", path))
            DownloadHelper::DownloadFile(RoutineProvider::Instance(),
                                         HttpConstants::ResServerUrlBase() + path, file);
    }
}

void MapController::Open(bool isFromMenu, std::function<void()> onShowOver) {
    _isFromMenu = isFromMenu;
    _onShowOver = std::move(onShowOver);
    _islandExtras = TableManager::GetIslandExtras();
    const auto& comingSoon = _islandExtras.emplace_back(std::make_shared<TableIslandExtra>());
    // The size already includes this entry, so after 40 islands it gets id 41. The list belongs to
    // the map, and the table's own isn't extended.
    comingSoon->id = static_cast<int>(_islandExtras.size());
    comingSoon->displayName = LocaleManager::L(EnumTextKey::map_coming_soon);
    LogManager::Instance().logMapShow(isFromMenu ? "menu" : "island_complete");

    if (!isFromMenu) {
        // Kept in a member because a local Hold would end with this method, long before the voyage
        // does.
        sailing = UIManager::Instance().LockTouches();
        btnClose->setActive(false);
        scrollView->object().setPosition({0, cellTemplate->size().y / 2, 0});  // both ends of the voyage show
    }
    scrollView->Init(static_cast<int>(_islandExtras.size()), ShowingItemNum, *cellTemplate,
                     GetCurrIslandIdx());
    // Read after Init has placed the content, so that the first lateUpdate doesn't take that
    // placement for a movement.
    _prevScrollContentPosY = scrollView->content->position().y;
    UIPopupBase::Open();
}

int MapController::GetCurrIslandIdx() const {
    const KProfileManager& player = KProfileManager::Instance();
    // Ids count from 1 and entries from 0: island 5 is entry 4. A player past the last island
    // stands on the coming soon entry. An id of 0 or less gives -1, for which GetData returns null
    // and the scroll view starts at entry 0.
    return player.ReachedMaxIsland() ? static_cast<int>(_islandExtras.size()) - 1
                                     : std::max(player.IslandId(), 0) - 1;
}

Shared<TableIslandExtra> MapController::GetData(int idx) const {
    return idx >= 0 && idx < std::ssize(_islandExtras) ? _islandExtras[idx] : nullptr;
}

void MapController::ShowOver() {
    UIPopupBase::ShowOver();
    // Emptied before the call, so that it runs at most once.
    if (const auto onShowOver = std::exchange(_onShowOver, {})) onShowOver();
    if (!_isFromMenu) run(*this, AnimateGoToNextIsland());
}

Flow<> MapController::AnimateGoToNextIsland() {
    co_await seconds(1);
    if (MapItem* item = scrollView->GetCell(GetCurrIslandIdx())) {
        co_await item->AnimateGoToNextIsland();
        co_await seconds(1);
    }
    Close();
}

// The sea follows the islands, but for a jump.
void MapController::lateUpdate(float) {
    const float y = scrollView->content->position().y;
    // The stored position is renewed even when the sea stays put, so a jump is skipped once and
    // not measured again in the next frame.
    const float moved = y - std::exchange(_prevScrollContentPosY, y);
    // The remainder keeps the sea within half its height of the middle: at a height of 1000, 520
    // becomes -480, which looks the same because the picture repeats.
    if (moved != 0 && std::abs(moved) < 500)
        bg->setPosition({0, std::remainder(bg->position().y + moved, bg->size().y), 0});
}

// Looks in memory, then on disk, then asks the server up to twice. Only an entry in mapTextureDic
// counts as success, so a cached file that can't be decoded is downloaded again.
Flow<Ref<Sprite>> MapController::GetIcon(std::string islandName) {
    constexpr int DOWNLOAD_RETRY_LIMIT = 2;
    const std::string path = mapIconPath(islandName);
    if (path.empty()) co_return nullptr;
    const Files::Path file = ResUtil::CacheFile(path);
    if (!mapTextureDic.contains(path) && Files::exists(file))
        setMapItemTexture(path, Texture::decode(Files::read(file).value_or("")));

    for (int attempt = 0; attempt < DOWNLOAD_RETRY_LIMIT && !mapTextureDic.contains(path); ++attempt) {
        const Later<bool> ended;
        DownloadHelper::DownloadImage(*this, HttpConstants::ResServerUrlBase() + path, file,
                                      [=, this](DownloadResult, std::unique_ptr<Texture> texture) {
                                          setMapItemTexture(path, std::move(texture));
                                          // Set after a failure too, or the flow would wait
                                          // forever and never reach its second attempt.
                                          ended.set(true);
                                      });
        co_await ended;
    }
    const auto icon = mapTextureDic.find(path);
    co_return icon == mapTextureDic.end() ? nullptr : icon->second.sprite.get();
}

void MapController::setMapItemTexture(const std::string& path, std::unique_ptr<Texture> texture) {
    if (!texture) return;
    auto sprite = Sprite::of(*texture);
    // Two cells may load the same icon at once. try_emplace keeps the first, whose sprite may
    // already be on show, and the second is discarded.
    mapTextureDic.try_emplace(path, std::move(texture), std::move(sprite));
}
