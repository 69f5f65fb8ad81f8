#include "game/activities/entrances/placeholder_entrances.h"

#include <fmt/format.h>

#include <algorithm>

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
    const bool waits = event && !event->isJoinActivity();
    if (!waits) timer.cancel();
    showIcon(waits && event->getLeftTime() > 0);
}

void ActivityLoadingEntranceController::startLoading(const ActivityBase& event) {
    isBegin = !event.isResExist();
    refreshProgress(isBegin ? 0 : 1);
    if (!isBegin) return;

    ExternDownloadItem files;
    files.addDownloadItem(event.getDownloadGroup(), event.getResPath());
    for (const Str& path : event.getBoxItemPaths()) files.addDownloadItem("Box", path);
    for (const Str& path : event.getItemToActivityPaths()) files.addDownloadItem("Extra", path);
    const auto join = [](DownloadResult, const std::string&) { ActivityManager::Instance().joinActivity(); };
    DownloadManager::Instance().checkSpecificUpdate(join, {}, files, event.getActivityName());
}

// The bar doesn't follow the download: it slows down on its way to an end that it never reaches.
void ActivityLoadingEntranceController::update(float seconds) {
    if (!isBegin) return;
    const float speed = currProgress < 0.5f   ? 0.08f
                        : currProgress > 0.9f ? 0.008f
                        : currProgress > 0.8f ? 0.02f
                                              : 0.04f;
    currProgress += speed * seconds;
    refreshProgress(currProgress);
}

void ActivityLoadingEntranceController::refreshProgress(float value) {
    progress->setFill(std::min(value, 0.99f));
    progressLabel->setText(fmt::format("{}%", std::min(static_cast<int>(value * 100), 99)));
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
    SetIsIconShow(runs);
}

void UnknownActivityEntranceController::onClick() {
    if (!canOpenActivity()) return;
    NoticeController::Show(LocaleManager::L(EnumTextKey::event_update_title),
                           LocaleManager::L(EnumTextKey::event_update_desc), openStorePage);
}
