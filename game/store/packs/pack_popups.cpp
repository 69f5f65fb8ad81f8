/*
 * Opens and fills the popups that sell a single pack. Special offers and trigger packs are both
 * reduced to the same Terms, so one poster serves them without knowing where a pack came from. The
 * terms are read once, at opening; only the time left is asked for again each second. The
 * achievement pack has its own popup, which counts down from the seconds it was given.
 */
#include "game/store/packs/pack_popups.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/store/packs/pack_activities.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(PackMainController);
REGISTER_COMPONENT(AchievementPackController);

// One row of up to three, else two rows.
static void heapUp(Items items, Object& rewardNode) {
    // The list is taken by value so that empty entries can be dropped here; a gap would otherwise
    // take up a cell.
    std::erase(items, nullptr);
    // Four items make two columns, so 2 + 2, and five make three, so 3 + 2. Anything beyond the
    // fifth is left out.
    const int count = std::min<int>(items.size(), 5), columns = count <= 3 ? count : count - 2;
    // 72 is half of the 144 between rows, so two rows lie evenly around the node's middle.
    const Vec2 firstRow(0, count <= 3 ? 0 : 72);
    for (int i = 0; i < count; ++i) {
        auto& cell = RewardItemBigController::createRewardItem(rewardNode, items[i]);
        cell.object().setScale(count == 1 ? 1.3f : count <= 3 ? 0.9f : 0.72f);
        cell.object().setPosition({firstRow + RewardGrid::cellAt(i, count, columns, {160, 144}), 0});
        cell.showIdleAnim(items[i]->itemType);
    }
}

int triggerPackSecondsLeft() {
    // The server clock is in milliseconds and the expiry in seconds. Clamping before the cast
    // keeps an expired window at 0 and a very distant one within an int.
    return static_cast<int>(std::clamp<int64_t>(
        StoreManager::Instance().getTriggerPackExpire() - ServerClock::now() / 1000, 0, INT32_MAX));
}

Ref<PackMainController> PackMainController::createAndPopup(const SpecialOfferActivity& offer) {
    const std::string& name = offer.getActivityName();
    const int index = offer.getCurrentIndex();
    const Terms terms{
        offer.getCurrentProduct(), offer.getBuyCount(index), offer.getBuyLimit(index),
        [event = ActivityRef<>(offer)] { return event ? event->getLeftTimeInStr() : leftTimeText(0); },
        name == "treasure_hunt_pack" ? 220 : 145};
    // An offer that is bought up has no current product, so it ends here before a screen is
    // opened.
    if (!terms.product) return nullptr;
    const auto popup = openActivityScreen<PackMainController>(offerViewPath(name, "PackPopup"), terms);
    if (popup) LogManager::Instance().logActivityShow(name);
    return popup;
}

Ref<PackMainController> PackMainController::createAndPopup(const Shared<TriggerProduct>& pack) {
    const Terms terms{pack, StoreManager::Instance().getTriggerPackBuyCount(pack->id), pack->countLimit,
                      [] { return TimeUtil::getLetterTime(triggerPackSecondsLeft(), true); }};
    return openActivityScreen<PackMainController>(offerViewPath(pack->packName, "PackPopup"), terms);
}

void PackMainController::Open(const Terms& terms) {
    using enum EnumTextKey;
    // 700 percent on top of the price itself is 800 percent, which makes the struck-out amount
    // eight times the price.
    constexpr int eightTimes = 700;  // percent more
    backAlpha = terms.maskAlpha;
    UIPopupBase::Open();
    buyButton->sell(terms.product).strikeOut(*originLabel, eightTimes).hideAndClose(*this);
    discountLabel->setText(
        LocaleManager::LFormat(common_count_more2, LocaleManager::Percent(terms.product->discountPercent)));
    availableLabel->object().setActive(terms.limit >= 1);
    availableLabel->setText(LocaleManager::LFormat(
        common_available,
        fmt::format("{}/{}", std::max(terms.limit, terms.bought) - terms.bought, terms.limit)));
    // The function is copied into the tick, since the terms are only borrowed for the length of
    // this call.
    everySecond(*this, [this, timeLeft = terms.timeLeft] {
        timeLabel->setText(LocaleManager::LFormat(goldentrade_ends_in, timeLeft()));
    });
    if (rewardNode) heapUp(terms.product->items, *rewardNode);
    else showAmounts(*terms.product);
    EventManager::Instance().AddListener(EventKeys::CloseFirstCharge, {this, &PackMainController::Close});
}

void PackMainController::showAmounts(const Product& product) {
    // Each label exists only in some templates, so an amount without one is passed over. Two items
    // of the same type aren't added up: the later one overwrites the earlier.
    for (const auto& item : product.items) {
        if (!item) continue;
        if (item->itemType == ItemType::Gem && gemLabel)
            gemLabel->setText(Util::toThreeParts(item->itemCount));
        if (item->itemType == ItemType::Spins && spinLabel)
            spinLabel->setText(Util::toThreeParts(item->itemCount));
        if (item->itemType == ItemType::Coin && coinLabel)
            coinLabel->setText(Util::formatNumber(item->itemCount));
    }
}

Ref<AchievementPackController> AchievementPackController::createAndPopup() {
    StoreManager& store = StoreManager::Instance();
    if (!store.IsAchievementPackAvailable()) return nullptr;
    return UIManager::Instance().Open<AchievementPackController>(store.AchievementPack,
                                                                 store.GetAchievementPackExpireTime());
}

void AchievementPackController::Open(const Shared<AchievementProduct>& pack, int64_t secondsLeft) {
    // Hidden until ShowOver decides whether the notice applies.
    noticeNode->setActive(false);
    UIPopupBase::Open();
    buyButton->sell(pack).hideAndClose(*this);
    islandLabel->setText(std::to_string(pack->islandId));
    // The percentage is what comes on top, hence the added 1: 700 percent more shows as X8.
    multiplierLabel->setText(fmt::format("X{}", pack->discountPercent / 100 + 1));
    heapUp(pack->items, *rewardNode);
    expireTime = secondsLeft;
    everySecond(*this, [this] {
        expireLabel->setText(LocaleManager::LFormat(
            EnumTextKey::common_expire_in, TimeUtil::second2String(std::max<int64_t>(expireTime, 0), false)));
        // The text is set before the count goes down, so a start of 2 shows 2, then 1, and the
        // tick that shows 1 also asks to close.
        if (--expireTime < 1) delayClose();
    });
}

void AchievementPackController::ShowOver() {
    UIPopupBase::ShowOver();
    if (!StoreManager::Instance().IsLastPopupAchievementPack()) return;
    noticeNode->setActive(true);
    UIUtil::popupAnim(*noticeNode);
}
