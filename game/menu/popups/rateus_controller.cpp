/*
 * Asks for a rating and passes the player on to the store's review. If the review can't be
 * requested or launched, the store page is opened instead. The review runs as a routine outside
 * the popup, which is closed at the end if it still exists.
 */
#include "game/menu/popups/rateus_controller.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/analytics/log_manager.h"
#include "game/core/routine_provider.h"
#include "game/data/local_storage.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"
#include "services/store_review.h"

REGISTER_COMPONENT(RateusController);

void RateusController::createAndPopup(std::function<void()> closeCallback) {
    if (!UIManager::Instance().Open<RateusController>(closeCallback) && closeCallback) closeCallback();
}

void RateusController::Open(std::function<void()> closeCallback) {
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    UIPopupBase::Open();
    LogManager::Instance().logRateShow();
}

void RateusController::decline(std::string_view how) {
    LogManager::Instance().logRateClose(how);
    Close();
}

void RateusController::onRateApp() {
    // Only the first press counts; the flag is never reset.
    if (std::exchange(rating_, true)) return;
    LogManager::Instance().logRateClick();
    // Stored before the review begins, so the player isn't asked again even if it fails.
    LocalStorage::SetInt("isRatedUs", 1);
    RoutineProvider::StartRoutine("review", Review(this));
}

// Turns a step that reports through a callback into one that can be awaited. An empty text means
// success.
static Later<std::string> reviewStep(void (*step)(StoreReview::Done)) {
    Later<std::string> error;
    step([error](std::string text) { error.set(std::move(text)); });
    return error;
}

Flow<> RateusController::Review(Ref<RateusController> popup) {
    std::string error = co_await reviewStep(StoreReview::request);
    // Launching makes sense only after a request that succeeded.
    if (error.empty()) error = co_await reviewStep(StoreReview::launch);
    if (error.empty()) {
        logInfo("open review over !");
    } else {
        logInfo("requestFlowOperation:{}", error);
        Phone::openUrl(Options::text(Phone::isIos() ? "links.appstoreUrl" : "links.googleplayUrl"));
    }
    if (popup) popup->Close();
}
