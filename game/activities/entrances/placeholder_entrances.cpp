#include "game/activities/entrances/placeholder_entrances.h"

#include "game/activities/activity_manager.h"
#include "game/activities/popups/activity_prompts.h"
#include "game/content/download/download_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ActivityLoadingEntranceController);
REGISTER_COMPONENT(UnknownActivityEntranceController);

Ref<ActivityLoadingEntranceController> ActivityLoadingEntranceController::createActivityIcon() {
    return UIManager::Instance().Open<ActivityLoadingEntranceController>();
}

void ActivityLoadingEntranceController::setActivity(int id) {
    ActivityEntranceBase::setActivity(id);
    if (const ActivityBase* event = activity()) startLoading(*event);
}

void ActivityLoadingEntranceController::refreshTime() {
    const ActivityBase* event = activity();
    // A running download keeps the icon even after the player has joined. Once neither reason
    // holds the timer is cancelled, so the icon doesn't come back by itself. Without an event
    // waits is false, which keeps the line below from dereferencing null.
    const bool waits = event && (!event->isJoinActivity() || fetching.isRunning());
    if (!waits) timer.cancel();
    showIcon(waits && event->getLeftTime() > 0);
}

void ActivityLoadingEntranceController::startLoading(const ActivityBase& event) {
    const bool isThere = event.isResExist();
    // Content that is already there shows as finished and starts no download.
    if (isThere) currProgress.finish();
    refreshProgress();
    if (isThere) return;

    ExternDownloadItem files;
    files.addDownloadItem(event.getDownloadGroup(), event.getResPath());
    for (const Str& path : event.getBoxItemPaths()) files.addDownloadItem("Box", path);
    for (const Str& path : event.getItemToActivityPaths()) files.addDownloadItem("Extra", path);
    fetching = run(*this, fetch(std::move(files), event.getActivityName()));
}

// Nobody waits for an event, so that is tried until it is over.
Flow<> ActivityLoadingEntranceController::fetch(ExternDownloadItem files, std::string taskName) {
    // files and taskName are parameters of this coroutine and live in its frame, so the lambda may
    // hold them by reference across the waits.
    co_await fetchQuietly([&] { return DownloadManager::Instance().checkSpecificUpdate(files, taskName); },
                          [this] { return activity() && activity()->getLeftTime() > 0; });
    ActivityManager::Instance().onContentArrived(activityId);
}

void ActivityLoadingEntranceController::update(float seconds) {
    currProgress.advance(seconds);
    refreshProgress();
}

void ActivityLoadingEntranceController::refreshProgress() {
    progress->setFill(currProgress.shown());
    progressLabel->setText(currProgress.text());
}

void ActivityLoadingEntranceController::onClick() {
    if (canOpenActivity()) NoticeController::Show("", LocaleManager::L(EnumTextKey::event_coming));
}

Ref<UnknownActivityEntranceController> UnknownActivityEntranceController::createActivityIcon() {
    return UIManager::Instance().Open<UnknownActivityEntranceController>();
}

void UnknownActivityEntranceController::refreshTime() {
    const bool runs = activity() && activity()->getLeftTime() > 0;
    object().setActive(runs);
    // Unlike the loading icon, this one uses SetIsIconShow, so its end also requests the events to
    // come.
    SetIsIconShow(runs);
}

void UnknownActivityEntranceController::onClick() {
    if (!canOpenActivity()) return;
    NoticeController::Show(LocaleManager::L(EnumTextKey::event_update_title),
                           LocaleManager::L(EnumTextKey::event_update_desc), openStorePage);
}
