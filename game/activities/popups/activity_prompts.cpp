/*
 * Opens two small prompts through the UI manager and sends the player to the app's page in the
 * store. The update prompt logs the event's name when it opens, and its button logs the trip
 * before the page is opened. The loading prompt takes no arguments and logs nothing.
 */
#include "game/activities/popups/activity_prompts.h"

#include "engine/base/settings.h"
#include "game/activities/activity_base.h"
#include "game/analytics/log_manager.h"
#include "game/core/device_helper.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(UnknownActivityIntroduceController);
REGISTER_COMPONENT(ActivityLoadingIntroduceController);

Ref<UnknownActivityIntroduceController> UnknownActivityIntroduceController::createAndPopup(
    const ActivityBase& activity) {
    return UIManager::Instance().Open<UnknownActivityIntroduceController>(activity);
}

void UnknownActivityIntroduceController::Open(const ActivityBase& activity) {
    UIPopupBase::Open();
    LogManager::Instance().logActivityShow(activity.getActivityName());
}

void UnknownActivityIntroduceController::onClick() {
    LogManager::Instance().logGotoStore();
    openStorePage();
}

Ref<ActivityLoadingIntroduceController> ActivityLoadingIntroduceController::createAndPopup() {
    return UIManager::Instance().Open<ActivityLoadingIntroduceController>();
}

void openStorePage() {
    // Any platform other than iOS gets the Google Play link.
    const bool isIphone = DeviceHelper::Instance().getPlatformType() == PlatformType::IOS;
    Phone::openUrl(Options::text(isIphone ? "links.appstoreUrl" : "links.googleplayUrl"));
}
