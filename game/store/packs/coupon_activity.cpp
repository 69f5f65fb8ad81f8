/*
 * Carries a coupon from its poster through the gift box to the store. Closing the poster opens the
 * gift box while the coupon is still waiting; a click on the ticket there stores the activity id
 * on the device and opens the store. From then on `StoreCoupon` finds the coupon applied and hands
 * the store its percentage and product ids. The texts on the way are chosen by how many kinds of
 * goods the coupon covers.
 */
#include "game/store/packs/coupon_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/content/res_manager.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/product.h"
#include "game/social/gifts/gifts_controller.h"
#include "game/store/packs/store_coupon.h"
#include "game/store/store_controller.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

namespace {

const ActivityClass<CouponActivity> couponClass{ActivityType::COUPON};
constexpr std::string_view couponAppliedKey = "CouponAppliedId";

// Gems return early with their plain text; coins and all other types are wrapped in a colour tag,
// and any type other than gems or coins is named as spins.
std::string getItemDes(ItemType itemType) {
    using enum EnumTextKey;
    if (itemType == ItemType::Gem) return LocaleManager::L(reward_gems);
    const bool coins = itemType == ItemType::Coin;
    return fmt::format("<color=#{}>{}</color>", coins ? "FDDF37" : "93EC39",
                       LocaleManager::L(coins ? common_coins : common_spins));
}

std::string colouredPercent(int percent) {
    return fmt::format("<color=#FF327B>{}</color>", LocaleManager::Percent(percent));
}

// Returns null when the prefab can't be loaded, and callers then leave the coupon out of the list.
Object* placeCouponView(const CouponActivity& coupon, std::string_view name, Object& parent) {
    const Ref<Template> view = ResManager::Instance().LoadActivityPrefab(coupon.getActivityName(), name);
    return view ? &addRow(view, parent) : nullptr;
}

}  // namespace

// The poster. A coupon that is not applied yet leads on to the gift box.
class CouponIntroduceController : public IntroductionBase {
public:
    void Open(const CouponActivity& coupon);
    void Close() override;

private:
    Field<Text> timeLabel{this, "timeLabel"}, percentLabel{this, "percentLabel"},
        valueLabel{this, "valueLabel"}, contentLabel{this, "contentLabel"};
    Event<> clickEvent{this, "onClick"}, closeEvent{this, "onClose"};
};
REGISTER_COMPONENT(CouponIntroduceController);

void CouponIntroduceController::Open(const CouponActivity& coupon) {
    using enum EnumTextKey;
    begin(coupon, *timeLabel, clickEvent, closeEvent);
    const std::string percent = LocaleManager::Percent(coupon.getCouponPercent());
    percentLabel->setText(percent);
    // This text gets no lead, so the names start on a new line; the purchase text below gets the
    // percentage as its lead.
    valueLabel->setText(
        coupon.describe({coupon_popup_desc_more1, coupon_popup_desc_more2, coupon_popup_desc_more3}));
    contentLabel->setText(coupon.describe(
        {coupon_popup_desc_purchase1, coupon_popup_desc_purchase2, coupon_popup_desc_purchase3}, percent));
}

void CouponIntroduceController::Close() {
    // The check for closing must come before the base `Close`, so that a second call during
    // closing doesn't open the gift box again.
    if (!IsClosing() && CouponActivity::getWaitingCoupon()) GiftsController::createAndPopup();
    UIPopupBase::Close();
}

// The ticket at the head of the gift box.
class CouponGiftCellController : public Component {
public:
    void show(const CouponActivity& coupon);

private:
    void onClick();

    Field<Text> couponLabel{this, "couponLabel"}, couponExpireLabel{this, "couponExpireLabel"};
    Action click{this, "onClick", [this] { onClick(); }};
};
REGISTER_COMPONENT(CouponGiftCellController);

void CouponGiftCellController::show(const CouponActivity& coupon) {
    using enum EnumTextKey;
    couponLabel->setText(
        coupon.describe({coupon_gift_desc_more1, coupon_gift_desc_more2, coupon_gift_desc_more3},
                        colouredPercent(coupon.getCouponPercent())));
    showTimeLeft(*couponExpireLabel, coupon, common_expire_in);
}

void CouponGiftCellController::onClick() {
    // Asks for the coupon again instead of keeping the one shown, since it may have ended or been
    // applied since. The gift box closes either way.
    if (const CouponActivity* coupon = CouponActivity::getWaitingCoupon()) {
        coupon->applyCoupon();
        StoreController::createAndPopup();
    }
    UIManager::Instance().CloseUI<GiftsController>();
}

CouponActivity* CouponActivity::getOpenCoupon() {
    return ActivityManager::getOpen<CouponActivity>(ActivityType::COUPON);
}

CouponActivity* CouponActivity::getWaitingCoupon() {
    CouponActivity* coupon = getOpenCoupon();
    return coupon && !coupon->isApplied() ? coupon : nullptr;
}

void CouponActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    Keys{Source(config)}("couponPercent", couponPercent)("couponCountLimit", couponCountLimit);
    couponProducts.clear();
    for (const Json& group : as<List<Json>>(member(config, "couponProducts"))) {
        const int store = as<int>(member(group, "subStoreType"));
        // Store types other than coins and gems count as spins.
        const ItemType type = store == Product::Coins  ? ItemType::Coin
                              : store == Product::Gems ? ItemType::Gem
                                                       : ItemType::Spins;
        // Keeps one entry per item type, because `describe` takes the number of entries as the
        // number of kinds. A second group of the same type replaces the ids of the first but keeps
        // its place in the order.
        const auto known =
            std::ranges::find(couponProducts, type, [](const auto& entry) { return entry.first; });
        (known != couponProducts.end() ? *known : couponProducts.emplace_back()) = {
            type, as<List<Str>>(member(group, "products"))};
    }
}

// Closes by time or by use: with a limit of 3 it is open at 2 purchases and closed at 3. The base
// check runs first, before the activity data is read.
bool CouponActivity::isOpen() const {
    return ActivityBase::isOpen() && getLeftTime() > 0 && activityData->buyCount < couponCountLimit;
}

Ref<UIBase> CouponActivity::openIntroducePopup() const { return introduce<CouponIntroduceController>(*this); }

void CouponActivity::createGiftCell(Object& parent) const {
    if (Object* cell = placeCouponView(*this, "CouponGiftCell", parent))
        cell->getOrAdd<CouponGiftCellController>().show(*this);
}

// One key holds a single activity id, so applying another coupon replaces the earlier one, and a
// new event with a new id starts out unapplied.
bool CouponActivity::isApplied() const { return LocalStorage::GetInt(couponAppliedKey) == activityId; }

void CouponActivity::applyCoupon() const { LocalStorage::SetInt(couponAppliedKey, activityId); }

// An item type the coupon doesn't cover gives an empty list, which later keeps the banner out of
// that store list.
std::vector<std::string> CouponActivity::getCouponProducts(ItemType itemType) const {
    for (const auto& [type, ids] : couponProducts)
        if (type == itemType) return {ids.begin(), ids.end()};
    return {};
}

std::string CouponActivity::describe(std::initializer_list<EnumTextKey> texts,
                                     const std::string& lead) const {
    const std::size_t kinds = couponProducts.size();
    // With no goods, or more kinds than texts, there is no fitting text and the result is empty.
    if (kinds < 1 || kinds > texts.size()) return "";
    const auto name = [&](std::size_t i) { return i < kinds ? getItemDes(couponProducts[i].first) : ""; };
    // Two kinds pick `texts[1]`; `name(2)` is then empty, so the same call serves one, two or
    // three kinds.
    const EnumTextKey text = texts.begin()[kinds - 1];
    return lead.empty() ? LocaleManager::LFormat(text, "\n" + name(0), name(1), name(2))
                        : LocaleManager::LFormat(text, lead, name(0), name(1), name(2));
}

// In the store

static CouponActivity* appliedCoupon() {
    CouponActivity* coupon = CouponActivity::getOpenCoupon();
    return coupon && coupon->isApplied() ? coupon : nullptr;
}

bool StoreCoupon::isOn() { return appliedCoupon() != nullptr; }

// Without an applied coupon only the item type is set, so the store can use the result without a
// special case.
StoreCoupon StoreCoupon::of(ItemType itemType) {
    const CouponActivity* coupon = appliedCoupon();
    if (!coupon) return {.itemType = itemType};
    return {itemType, coupon->getCouponPercent(), coupon->getCouponProducts(itemType)};
}

void StoreCoupon::createCouponView(Object& listContent) const {
    using enum EnumTextKey;
    const CouponActivity* coupon = CouponActivity::getOpenCoupon();
    // `of` fills `productIds` only from an applied coupon, so a coupon still waiting in the gift
    // box shows no banner here.
    const Object* banner =
        coupon && !productIds.empty() ? placeCouponView(*coupon, "CouponCell", listContent) : nullptr;
    const EnumTextKey text = itemType == ItemType::Coin  ? coupon_store_coin
                             : itemType == ItemType::Gem ? coupon_store_gem
                                                         : coupon_store_spin;
    // Either the banner or a text inside it may be absent; the label is then simply not written.
    if (Text* label = banner ? banner->inChildren<Text>() : nullptr)
        label->setText(LocaleManager::LFormat(text, colouredPercent(percent)));
}
