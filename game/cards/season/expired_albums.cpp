/*
 * Lists the past seasons: asks the server for them, adds a row for each, and lets each row fetch
 * its own files. One answer brings a config per season and a map of the collections, from which a
 * row builds its own SeasonCardActivity. A row whose files are on the device goes straight to
 * showAlbum, and the others get there through load. A tap on the finished banner opens that
 * season's album as an expired one.
 */
#include "game/cards/season/expired_albums.h"

#include <algorithm>

#include "game/cards/card_screens.h"
#include "game/cards/season/season_album.h"
#include "game/cards/season/season_card_activity.h"
#include "game/content/download/download_list.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/net/messages/cards.h"
#include "game/net/request.h"
#include "game/ui/list_rows.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(SeasonCardAlbumItem);
REGISTER_COMPONENT(SeasonCardAlbumController);

void SeasonCardAlbumController::createAndPopup() { UIManager::Instance().Open<SeasonCardAlbumController>(); }

void SeasonCardAlbumController::Open() {
    backAlpha = 225;
    UIPopupBase::Open();
    run(*this, requestExpriredSeason());
}

Flow<> SeasonCardAlbumController::requestExpriredSeason() {
    const C2SGetExpiredSeasonalAlbums ask;
    Answer<S2CGetExpiredSeasonalAlbums> answer;
    // Without an answer the player is asked whether to try again; a no closes the popup and ends
    // the flow. An answer that came but reports a failure leaves the loop.
    while (!(answer = co_await request<S2CGetExpiredSeasonalAlbums>(ask, {.spinner = Spinner::WhenSlow})))
        if (!co_await NoticeController::Ask(answer.errorText())) co_return Close();
    // The flow goes on after this notice, so the list, or emptyNode, still shows what the answer
    // holds.
    if (!answer.succeeded()) NoticeController::Show("", answer.errorText());

    emptyNode->setActive(answer->seasonalAlbums.empty());
    for (const Json& config : answer->seasonalAlbums)
        addRow(seasonAlbumItemPrefab, *scrollView->content)
            .getOrAdd<SeasonCardAlbumItem>()
            .init(config, answer->seasonalCardDataMap);
}

void SeasonCardAlbumItem::init(const Json& seasonalConfig,
                               const Map<std::string, Shared<SeasonCardData>>& collections) {
    seasonCardActivity = std::make_shared<SeasonCardActivity>();
    SeasonCardActivity& season = *seasonCardActivity;
    season.onInit(seasonalConfig);
    const auto held = collections.find(season.getActivityName());
    // A season without a collection gets the default one. With none set, getCardCount would count
    // by the player's profile instead.
    season.setSeasonCardData(held != collections.end() && held->second ? held->second
                                                                       : SeasonCardData::defaultData());

    const auto isThere = [](const std::string& path) {
        return ResManager::Instance().IsDownloadResExist(path);
    };
    // The bundle alone is not enough: if even one card path is absent, the row goes through the
    // download.
    if (isThere(season.getResPath()) && std::ranges::all_of(season.getCardPaths(), isThere)) showAlbum();
    else startLoading();
}

// What fails shows in the row, which may be tapped for another try.
Flow<> SeasonCardAlbumItem::load() {
    loadingNode->setActive(true);
    failedNode->setActive(false);
    const SeasonCardActivity& season = *seasonCardActivity;
    ExternDownloadItem files;
    files.addDownloadItem(season.getDownloadGroup(), season.getResPath());
    for (const Str& path : season.getCardPaths()) files.addDownloadItem("Card", path);
    // No result is read here. showAlbum judges by whether the banner's prefab loads, and turns on
    // failedNode if it doesn't.
    co_await DownloadManager::Instance().checkSpecificUpdate(files, season.getActivityName());
    showAlbum();
}

void SeasonCardAlbumItem::showAlbum() {
    const Shared<SeasonCardActivity> season = seasonCardActivity;
    const auto prefab = ResManager::Instance().LoadActivityPrefab(season->getActivityName(), "ExpiredBanner");
    loadingNode->setActive(false);
    failedNode->setActive(!prefab);
    if (!prefab) return;

    auto& banner = addRow(prefab, *bannerNode).getOrAdd<SeasonExpiredBannerHelper>();
    CardScreens::showProgress(*banner.progress, *banner.progressLabel, season->countHeldCards(),
                              std::ssize(season->getCards()));
    // The listener holds its own share of the season, so the album it opens doesn't depend on the
    // row's member.
    banner.clickEvent.listen(banner, [season] { SeasonCardPackPopController::createAndPopup(season, true); });
}
