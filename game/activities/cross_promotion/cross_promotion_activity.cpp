/*
 * Shows a poster for another app, at login or after a tap on the event's icon, and reports an
 * install that followed from it. A tap on the poster opens the app's page and stores the app and
 * the event under followedKey; a later login check looks for that app on the phone and clears the
 * key. How often the poster came up by itself is kept in local storage too, together with the day
 * it was counted on.
 */
#include "game/activities/cross_promotion/cross_promotion_activity.h"

#include <fmt/format.h>

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/analytics/log_manager.h"
#include "game/core/device_helper.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/ui/locale/locale_manager.h"
#include "services/phone.h"

// The poster of the other app, with the button that leads to it.
class CrossPromotionIntroduceController : public UIPopupBase {
public:
    void Open(const CrossPromotionActivity& promotion, bool byItself);

private:
    void onClick();

    ActivityRef<CrossPromotionActivity> activity;
};

namespace {

constexpr std::string_view followedKey =
    "CROSS_PROMOTION_APP";  // "app|event" of the last link that was followed

// Text that can't be read as a number gives 0, so damaged storage leads to a count or an id of 0.
int numberOrZero(std::string_view text) {
    int32_t number = 0;
    return readNumber(text, number) ? number : 0;
}

// Settles the last link that was followed. The key is deleted whether or not the app is found, so
// a followed link is looked at once and its install is logged at most once.
void reportInstall() {
    const std::string followed = LocalStorage::GetString(followedKey);
    const std::size_t bar = followed.find('|');
    if (bar == followed.npos) return;
    const std::string app = followed.substr(0, bar);
    // The stored id is already the one for this platform, as openPromotionUrl chose it, so it
    // serves for both arguments.
    if (Util::isAppInstalled(app, app))
        LogManager::Instance().logCrossPromotion("cp_install", numberOrZero(followed.substr(bar + 1)), "");
    LocalStorage::DeleteKey(followedKey);
}

}  // namespace

// Opens the poster if today's limit allows it, and lets the login go on after it has closed. The
// show is counted on opening, not on closing.
Flow<Then> checkCrossPromotion(CheckRun&) {
    Ref<UIBase> poster;
    const auto* promotion = ActivityManager::getOpen<CrossPromotionActivity>(ActivityType::CROSS_PROMOTION);
    if (promotion && promotion->canShowPromotion()) {
        poster = promotion->openIntroducePopup(true);
        promotion->addAutoShowCount();
    }
    // This must not depend on promotion: once the app is installed isOpen is false, so the event
    // is gone just when there is an install to report.
    reportInstall();
    co_await closed(poster);
    co_return Then::GoOn;
}

static const ActivityClass<CrossPromotionActivity> crossPromotionClass{ActivityType::CROSS_PROMOTION};
static const PopupCheck promotionAtLogin{LoginCheck::CrossPromotion, checkCrossPromotion};

Ref<UIBase> CrossPromotionActivity::openIntroducePopup(bool byItself) const {
    return openActivityScreen<CrossPromotionIntroduceController>(getIntroducePath(), *this, byItself);
}

void CrossPromotionActivity::openPromotionUrl() const {
    Phone::openUrl(appURL);
    LogManager::Instance().logCrossPromotion("cp_click", activityId, "");
    const bool isIphone = DeviceHelper::Instance().getPlatformType() == PlatformType::IOS;
    const std::string& app = isIphone ? iosBundleId : androidBundleId;
    // Replaces a link that hasn't been settled yet, so only the last one followed can be reported.
    LocalStorage::SetString(followedKey, fmt::format("{}|{}", app, activityId));
}

// The entry is "day:count". On day 500, "500:2" gives 2 and "499:2" gives none. The key uses
// androidBundleId on both platforms.
std::optional<int> CrossPromotionActivity::autoShowsToday() const {
    const std::string stored = LocalStorage::GetString(androidBundleId + "_promotionShow", "0:0");
    const std::size_t colon = stored.find(':');
    if (numberOrZero(stored.substr(0, colon)) != TimeUtil::getDayByTs(ServerClock::now()))
        return std::nullopt;
    // Without a colon the whole text was read as the day, which leaves no count.
    return colon == stored.npos ? 0 : numberOrZero(stored.substr(colon + 1));
}

// With a maxPopCount of 3, a stored count of 2 allows another show and a count of 3 doesn't. An
// entry of another day allows one without a look at the limit.
bool CrossPromotionActivity::canShowPromotion() const {
    const std::optional<int> shows = autoShowsToday();
    return !shows || *shows < maxPopCount;
}

// On a new day autoShowsToday has no value, so the count starts again at 1 and the old day is
// overwritten.
void CrossPromotionActivity::addAutoShowCount() const {
    LocalStorage::SetString(
        androidBundleId + "_promotionShow",
        fmt::format("{}:{}", TimeUtil::getDayByTs(ServerClock::now()), autoShowsToday().value_or(0) + 1));
}

void CrossPromotionActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    Keys key{Source(config)};
    key("appURL", appURL)("maxPopCount", maxPopCount)("androidBundleId", androidBundleId)("iosBundleId",
                                                                                          iosBundleId);
}

bool CrossPromotionActivity::isInstallApp() const {
    return Util::isAppInstalled(androidBundleId, iosBundleId);
}

// The answer stays for the life of this object, so an app installed meanwhile doesn't close the
// event under an open poster. onInit has to come first, since it reads the ids that the phone is
// asked about.
bool CrossPromotionActivity::isOpen() const {
    if (!isInstalled) isInstalled = isInstallApp();
    return !*isInstalled && ActivityBase::isOpen();
}

void CrossPromotionActivity::onEntranceClicked() {
    if (!checkAppVersion()) return;
    LogManager::Instance().logCrossPromotion("cp_icon_click", activityId, "");
    openIntroducePopup(false);
}

void CrossPromotionIntroduceController::Open(const CrossPromotionActivity& promotion, bool byItself) {
    UIPopupBase::Open();
    activity = promotion;
    auto& view = object().getOrAdd<CrossPromotionIntroduceHelper>();
    view.clickEvent.listen(*this, [this] { onClick(); });
    view.closeEvent.listen(*this, [this] { Close(); });
    view.btnLabel->setText(LocaleManager::L(EnumTextKey::download_now));
    LogManager::Instance().logCrossPromotion("cp_popup", promotion.getActivityId(),
                                             byItself ? "auto" : "click");
}

void CrossPromotionIntroduceController::onClick() {
    // A tap while the poster is already closing, or after the event has gone, opens no page and
    // logs no click.
    if (activity && !IsClosing()) activity->openPromotionUrl();
    Close();
}
