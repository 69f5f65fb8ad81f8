/*
 * Runs three season popups: pages to leaf through, an introduction that leads on to the album, and
 * a notice of expiry. Each is opened by the path of its template, and its Open wires the
 * template's events to the controller. In the paged one, arrows and swipes both end in refreshUI,
 * which keeps index, arrows and dots in step.
 */
#include "game/cards/season/season_notices.h"

#include "game/activities/activity_screens.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/cards/season/season_holders.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

void SeasonCardDesPopController::createAndPopup(const std::string& path) {
    openActivityScreen<SeasonCardDesPopController>(path);
}

SeasonCardDesPopHelper& SeasonCardDesPopController::view() const {
    return object().getOrAdd<SeasonCardDesPopHelper>();
}

void SeasonCardDesPopController::Open() {
    backAlpha = 200;
    UIPopupBase::Open();
    view().closeEvent.listen(*this, [this] { Close(); });
    view().leftEvent.listen(*this, [this] { turnTo(index - 1); });
    view().rightEvent.listen(*this, [this] { turnTo(index + 1); });
    // The pages must be in before refreshUI(0), which compares with PageCount to decide whether
    // the right arrow shows.
    for (const auto& page : view().infoNode) view().scrollView->AddPage(*page);
    view().scrollView->onPageChangeEnd.listen(*this, [this](int, int page) { refreshUI(page); });
    refreshUI(0);
}

void SeasonCardDesPopController::turnTo(int page) {
    // The arrows pass index - 1 or index + 1 unchecked, so -1 on the first page is stopped here.
    if (page < 0 || page >= view().scrollView->PageCount()) return;
    view().scrollView->ScrollToPage(page);
    // Updates index without waiting for the scroll to end, so a second quick tap counts on from
    // the target page.
    refreshUI(page);
}

void SeasonCardDesPopController::refreshUI(int page) {
    index = page;
    view().leftNode->setActive(page > 0);
    view().rightNode->setActive(page + 1 < view().scrollView->PageCount());
    for (int i = 0; i < std::ssize(view().dotList); ++i) view().dotList[i].setActive(i == page);
}

void SeasonIntroducePopController::createAndPopup(const std::string& path) {
    openActivityScreen<SeasonIntroducePopController>(path);
}

void SeasonIntroducePopController::Open() {
    UIPopupBase::Open();
    object().getOrAdd<SeasonCardIntroduceHelper>().closeEvent.listen(*this, [this] {
        // A further tap while the popup closes would otherwise open the album twice.
        if (IsClosing()) return;
        CardPackPopupController::createAndPopup();
        Close();
    });
}

void SeasonExpiredPopController::createAndPopup(const std::string& path, std::function<void()> callback) {
    whenClosed(openActivityScreen<SeasonExpiredPopController>(path), std::move(callback));
}

void SeasonExpiredPopController::Open() {
    UIPopupBase::Open();
    object().getOrAdd<SeasonExpiredPopHelper>().closeEvent.listen(*this, [this] { Close(); });
}
