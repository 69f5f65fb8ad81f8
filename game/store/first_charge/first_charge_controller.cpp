/*
 * Shows the first purchase pack as a popup and as an icon with a countdown. Both take their end
 * time from the same helper, but the popup fixes it on opening and the icon on the first refresh
 * that finds the pack on offer. The icon refreshes each second and on guide, purchase and trigger
 * pack events, and its click opens the popup with the product the store names at that moment.
 */
#include "game/store/first_charge/first_charge_controller.h"

#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/hud/leaving.h"
#include "game/hud/widgets/countdown.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/store/prices.h"
#include "game/store/shelves/shop_look.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_path_helper.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(FirstChargeController);
REGISTER_COMPONENT(FirstChargeEntranceController);

static std::int64_t endOfTodaysOffer() {
    constexpr std::int64_t secondOffset = 300'000;
    return TimeUtil::getTomorrowTimestamp(ServerClock::now()) - secondOffset;
}

Ref<FirstChargeController> FirstChargeController::createAndPopup(const Shared<Product>& product,
                                                                 std::function<void()> callback) {
    // Without a product nothing opens, and the empty reference still goes to `whenClosed` along
    // with the callback.
    const Ref<FirstChargeController> popup =
        product ? UIManager::Instance().Open<FirstChargeController>(product) : nullptr;
    whenClosed(popup, std::move(callback));
    return popup;
}

void FirstChargeController::Open(const Shared<Product>& product) {
    UIPopupBase::Open();
    LogManager::Instance().logActivityShow("first_timer_pack");
    EventManager::Instance().AddListener(EventKeys::CloseFirstCharge, {this, &UIPopupBase::Close});
    // `end` is worked out once and captured, so every tick counts down to the same moment even if
    // the day changes while the popup is open.
    everySecond(*this, [this, end = endOfTodaysOffer()] {
        expireLabel->setText(
            LocaleManager::LFormat(EnumTextKey::common_expire_in, clockText(timeUntil(end))));
    });
    discountLabel->setText(percentMoreText(product->discountPercent));
    // `sell` comes first so that the product is in place when `strikeOut` works out the old price.
    buyButton->sell(product).strikeOut(*originLabel, product->discountPercent).hideAndClose(*this);
    for (const auto& item : product->items) RewardItemController::createRewardItem(*contentNode, item);
}

Ref<FirstChargeEntranceController> FirstChargeEntranceController::createActivityIcon() {
    UIPathHelper::setUIPath("FirstChargeEntranceController", "TopUI/firstChargeIcon");
    return UIManager::Instance().Open<FirstChargeEntranceController>();
}

void FirstChargeEntranceController::Open() {
    for (std::string_view event :
         {EventKeys::OnFinishGuide, EventKeys::OnPurchaseSuccess, EventKeys::CreateNewTriggerPack})
        EventManager::Instance().AddListener(event, {this, &FirstChargeEntranceController::refreshTime});
    timer = everySecond(*this, [this] { refreshTime(); });
}

void FirstChargeEntranceController::refreshTime() {
    const StoreManager& store = StoreManager::Instance();
    const Shared<Product> product = store.getFirstChargeProduct();
    const bool offered = product && store.isFirstChargeAvailable() && GuideUtil::IsServerGuideFinish();
    // Zero means not set yet. Later refreshes keep the first value, so the countdown doesn't jump.
    if (offered && expireTime == 0) expireTime = endOfTodaysOffer();
    // The object is switched on and off rather than closed, so a later event can bring the icon
    // back.
    object().setActive(offered && ServerClock::now() < expireTime);
    // Past this point `product` is known to be non-null, which the discount text needs.
    if (!offered) return;
    timeLabel->setText(clockText(timeUntil(expireTime)));
    discountLabel->setText("-" + LocaleManager::Percent(savingPercent(product->discountPercent)));
}

void FirstChargeEntranceController::onClick() {
    if (Leaving::islandAllows() && Leaving::slotAllows())
        FirstChargeController::createAndPopup(StoreManager::Instance().getFirstChargeProduct());
}
