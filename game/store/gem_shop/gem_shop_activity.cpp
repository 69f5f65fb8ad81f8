/*
 * Holds the goods and purchase limits of the gem shop event and opens its popup. The config brings
 * goods and limits as two separate lists, joined by product id, while the counts already bought
 * are read from the activity data on each call.
 */
#include "game/store/gem_shop/gem_shop_activity.h"

#include "game/activities/activity_screens.h"
#include "game/content/download/download_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/store/gem_shop/gem_shop_main_controller.h"
#include "game/ui/when_closed.h"

static const ActivityClass<GemShopActivity> gemShopClass{ActivityType::GEM_SHOP};

GemShopActivity* GemShopActivity::getGemShopActivity() {
    return ActivityManager::getOpen<GemShopActivity>(ActivityType::GEM_SHOP);
}

Ref<GemShopMainController> GemShopActivity::showIntroducePopup(Callback callback) const {
    const auto popup = openActivityScreen<GemShopMainController>(getIntroducePath(), *this);
    whenClosed(popup, std::move(callback));
    return popup;
}

// A product without a configured limit gets 0, which the popup shows as sold out, since a count of
// 0 already reaches it.
int GemShopActivity::getBuyLimit(const std::string& productId) const {
    const auto found = productLimitDic.find(productId);
    return found == productLimitDic.end() ? 0 : found->second;
}

int GemShopActivity::getBuyCount(std::string_view productId) const {
    return activityData ? as<int32_t>(member(activityData->buyCountsJson, productId)) : 0;
}

void GemShopActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    gemProductList = as<List<Shared<GemProduct>>>(member(config, "gemShopProducts"));
    // Cleared first, so limits from an earlier config don't outlive a new one. If an id appears
    // twice, the last limit wins.
    productLimitDic.clear();
    for (const Json& limit : as<List<Json>>(member(config, "gemShop")))
        productLimitDic[as<Str>(member(limit, "productId"))] = as<int32_t>(member(limit, "countLimit"));
}

void GemShopActivity::onJoinActivity() { DownloadManager::Instance().checkActivitySubResExist(*this); }

void GemShopActivity::onEntranceClicked() {
    if (checkAppVersion()) showIntroducePopup();
}

// Joins the items of all products in list order; equal items stay separate entries.
Items GemShopActivity::getAllRewards() const {
    Items all;
    for (const auto& product : gemProductList)
        all.insert(all.end(), product->items.begin(), product->items.end());
    return all;
}
