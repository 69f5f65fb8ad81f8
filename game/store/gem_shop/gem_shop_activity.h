#pragma once

#include <string_view>

#include "game/activities/activity_base.h"

class GemShopMainController;

// Something to have for gems, or for a video.
struct GemProduct : Record<GemProduct, Missing::Blank> {
    Str id;
    Items items;
    int64_t price = 0;
    int32_t buyByAd = 0;

    void keys(Keys& key) {
        key("id", id)("items", items)("buyByAd", buyByAd);
        key.in("price")("itemCount", price);
    }
};

// An event that sells a short list of items, each a few times.
class GemShopActivity : public ActivityBase {
public:
    static GemShopActivity* getGemShopActivity();  // the open one
    Ref<GemShopMainController> showIntroducePopup(Callback callback = {}) const;

    const List<Shared<GemProduct>>& getGemProductList() const { return gemProductList; }
    int getBuyLimit(const std::string& productId) const;
    int getBuyCount(std::string_view productId) const;

    void onInit(const Json& config) override;
    void onJoinActivity() override;
    void onEntranceClicked() override;
    bool inRight() const override { return false; }
    bool showRedDot() const override { return true; }

private:
    Items getAllRewards() const override;

    std::map<std::string, int> productLimitDic;
    List<Shared<GemProduct>> gemProductList;
};
