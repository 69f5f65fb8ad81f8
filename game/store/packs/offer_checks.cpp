// When the offers show by themselves.

#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/content/screen_calls.h"
#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/top_ui_controller.h"
#include "game/store/packs/coupon_activity.h"
#include "game/store/packs/pack_popups.h"
#include "game/store/packs/tier_popup.h"
#include "game/ui/ui_manager.h"

namespace {

// By their ids: a relogin may come while one of them shows.
template <class Pack>
std::vector<ActivityRef<Pack>> packEvents() {
    std::vector<ActivityRef<Pack>> all;
    // Packs that don't meet the version check are left out. The list is complete before the first
    // popup opens, so the loops don't walk the live activities while they wait.
    for (const Pack* pack : ActivityManager::getAll<Pack>())
        if (pack->isMeetVersion()) all.emplace_back(*pack);
    return all;
}

}  // namespace

// Each check in this table answers `GoOn`, whether or not it showed something.
Flow<Then> checkCoupon(CheckRun&) {
    if (const CouponActivity* coupon = CouponActivity::getWaitingCoupon())
        co_await closed(coupon->openIntroducePopup());
    co_return Then::GoOn;
}

Flow<Then> checkSpecialOffer(CheckRun& run) {
    for (const auto& offer : packEvents<SpecialOfferActivity>()) {
        // Tested again on every turn, because the offer may have ended or disappeared while the
        // previous popup was open.
        const Ref<UIBase> popup = offer && offer->isOpen() ? offer->showPack() : nullptr;
        // Once true the flag stays true, even if a later offer shows nothing.
        run.hasShowSpecialOffer = run.hasShowSpecialOffer || popup;
        co_await closed(popup);
    }
    co_return Then::GoOn;
}

Flow<Then> checkMultiTiersPack(CheckRun&) {
    for (const auto& pack : packEvents<MultiTiersPackActivity>())
        if (pack && pack->isAvaliable()) co_await closed(pack->showIntroducePopup());
    co_return Then::GoOn;
}

Flow<Then> CheckAchievementPack(CheckRun&) {
    // The window is opened before the popup is asked for, so a pack that has just become due can
    // show in this same run.
    StoreManager::Instance().openWindowIfDue();
    co_await closed(AchievementPackController::createAndPopup());
    co_return Then::GoOn;
}

Flow<Then> CheckNewAchievementPack(CheckRun& run) {
    StoreManager& store = StoreManager::Instance();
    store.openWindowIfDue();
    // A player on island 4 gets nothing from a pack for island 5; on island 5 or above the check
    // goes on. Availability comes first, as the pack is read right after it.
    if (!store.IsAchievementPackAvailable() ||
        KProfileManager::Instance().IslandId() < store.AchievementPack->islandId)
        co_return Then::GoOn;
    if (const auto bar = TopUIController::Current()) bar->createPackIcon();
    co_return co_await CheckAchievementPack(run);
}

static Flow<DownloadEnd> fetchTriggerPack(std::string packName) {
    // Held until the flow ends, so the waiting sign covers the whole download.
    const Hold spinner = UIManager::Instance().ShowWaiting();
    ExternDownloadItem bundle;
    bundle.addDownloadItem("SpecialOffer", ResUtil::ContentPath(ResManager::SpecialOfferPath, packName));
    co_return co_await DownloadManager::Instance().checkSpecificUpdate(bundle, "triggerPack");
}

Flow<Then> checkTriggerStore(CheckRun&) {
    const Shared<TriggerProduct> pack = StoreManager::Instance().getTriggerProduct(true);
    if (!pack || StoreManager::Instance().isBoughtUp(*pack)) co_return Then::GoOn;
    // Repeats the download until it succeeds. If the player declines the retry, the check ends
    // with neither event nor popup.
    for (DownloadEnd end; !(end = co_await fetchTriggerPack(pack->packName)).succeeded();)
        if (!co_await askRetry(end.error, WayOut::Leave)) co_return Then::GoOn;
    // Sent only once the bundle is there and before the popup opens; the first charge icon also
    // refreshes on it.
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewTriggerPack);
    co_await closed(PackMainController::createAndPopup(pack));
    co_return Then::GoOn;
}

// The achievement pack has two entries: login shows it directly, while a new island checks the
// island and adds the icon first.
static const PopupCheck offerChecks[] = {
    {LoginCheck::Coupon, checkCoupon},
    {LoginCheck::SpecialOffer, checkSpecialOffer},
    {LoginCheck::MultiTiersPack, checkMultiTiersPack},
    {LoginCheck::AchievementPack, CheckAchievementPack},
    {NewIslandCheck::AchievementPack, CheckNewAchievementPack},
    {LackSpinCheck::TriggerStore, checkTriggerStore},
};
