/*
 * Shows the celebration of a finished island while the next one is downloaded and loaded behind
 * it. createAndPopup leads the way: it opens the popup, waits until it is fully shown, runs the
 * download, which ends in loading the island, and then waits for the popup to close. Download and
 * loading take a popup that may be null, so they run to the end without one. The button appears
 * only once loading has succeeded.
 */
#include "game/island/player/island_finish_controller.h"

#include <fmt/format.h>

#include "game/activities/activity_manager.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/download/download_manager.h"
#include "game/content/screen_calls.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/top_ui_controller.h"
#include "game/social/share.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(IslandFinishController);

Flow<> IslandFinishController::createAndPopup(int islandId) {
    Hold lock = UIManager::Instance().LockTouches();
    if (auto* bar = TopUIController::Current()) bar->showEdgeNode(false, true);
    co_await seconds(1);
    lock.release();

    const auto popup = UIManager::Instance().Open<IslandFinishController>(islandId);
    if (!popup) {
        // The waiting screen stays until the island is loaded, since no popup covers the work.
        lock = UIManager::Instance().ShowWaiting();
        co_await islandLevelUpDownload(nullptr);
        co_return;
    }
    // Taken before the first wait, because the popup may be gone when the flow comes back; these
    // can still be waited for.
    const Later<bool> shownOver = popup->shownOver, closing = popup->closing;
    co_await shownOver;
    co_await islandLevelUpDownload(popup);
    co_await closing;
}

void IslandFinishController::Open(int id) {
    islandId = id;
    logicCanCloseFlag = false;
    backAlpha = 0;  // it brings its own night
    buttonNode->setActive(false);
    progressBar->Begin();
    LogManager::Instance().logShareShow("island_complete");
    UIPopupBase::Open();
}

void IslandFinishController::ShowOver() {
    UIPopupBase::ShowOver();
    fireworksObj->setActive(true);
    _fireworksSoundId = AudioManager::Instance().playEffectSound("island_finish_fireworks");
    shownOver.set(true);
}

Flow<> IslandFinishController::islandLevelUpDownload(Ref<IslandFinishController> popup) {
    // A failed download is tried again after askRetry; there is no way out but success.
    while (true) {
        if (popup) popup->progressBar->Begin();
        const auto showProgress = [popup](float progress) {
            if (popup) popup->progressBar->setProgress(progress);
        };
        const DownloadEnd end = co_await DownloadManager::Instance().downloadAll(showProgress, false);
        if (end.succeeded()) break;
        co_await askRetry(end.error);
    }
    if (popup) popup->progressBar->End();
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewActivity);
    ActivityManager::Instance().joinActivity();
    ActivityManager::Instance().clearLevelUpDownloadReward();
    co_await LoadIsland(popup);
}

Flow<> IslandFinishController::LoadIsland(Ref<IslandFinishController> popup) {
    while (true) {
        const bool loaded = co_await GameManager::Instance().LoadIslandAndSlot(false);
        if (popup) popup->OnFinishLoading(loaded);
        if (loaded) co_return;
        co_await askRetry(DownloadHelper::failedText());
        if (popup) popup->OnRetryLoading();
    }
}

void IslandFinishController::OnFinishLoading(bool succeeded) {
    progressBar->End();
    progressBar->SetActive(false);
    // After a failure the button stays hidden and the fireworks are off until OnRetryLoading.
    buttonNode->setActive(succeeded);
    fireworksObj->setActive(succeeded);
}

void IslandFinishController::OnRetryLoading() {
    progressBar->SetActive(true);
    progressBar->Begin();
    fireworksObj->setActive(true);
}

Flow<> IslandFinishController::onShare() {
    co_await share(ShareTopic::Finish);
    onNext();
}

void IslandFinishController::onNext() {
    // Sharing and the next button both end here, so a second call must not close the popup again.
    if (IsClosing()) return;
    const KProfileManager& player = KProfileManager::Instance();
    if (islandId == 2 || islandId == 3)
        LogManager::Instance().LogNewbie(
            fmt::format("lv{}", islandId),
            fmt::format("attack:{},raid:{}", player.AttackWeapon(), player.RaidWeapon()));
    Close();
}

void IslandFinishController::Close() {
    UIPopupBase::Close();
    AudioManager::Instance().stopAudio(_fireworksSoundId);
    // Frees createAndPopup if the popup closes before it was fully shown; otherwise the download
    // would never start.
    shownOver.set(false);
    closing.set(true);
}
