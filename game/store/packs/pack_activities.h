#pragma once

#include "game/activities/activity_base.h"
#include "game/data/records/pack_rules.h"
#include "game/store/store_manager.h"

class UIBase;

// An event that sells a row of packs, each up to a limit. The server counts, and says which one is on sale.
class PackActivity : public ActivityBase {
public:
    bool isOpen() const override;
    bool inRight() const override { return false; }
    void onJoinActivity() override;

    StoreManager::Products getProductList() const;  // empty until every position has its product
    int getCurrentIndex() const;                    // past the last pack when that is bought up
    Shared<Product> getCurrentProduct() const;
    int getBuyCount(int index) const;
    int getBuyLimit(int index) const;
    bool isComplete(int index) const { return getBuyCount(index) >= getBuyLimit(index); }
    bool isAvaliable() const;
    bool sells(std::string_view productId) const;

protected:
    struct Position : Record<Position, Missing::Blank> {
        Str productId;
        int32_t countLimit = 0;
        void keys(Keys& key) { key("productId", productId)("countLimit", countLimit); }
    };

    virtual const StoreManager::ProductMap& catalogue() const = 0;
    virtual int indexOf(const ActivityData& record) const = 0;
    Items getAllRewards() const override;

    List<Shared<Position>> positions;
};

// One pack at a time, on a poster with a countdown. Its bundle lies among the offers.
class SpecialOfferActivity : public PackActivity {
public:
    static bool offer(std::string_view name);  // opens that offer, if it is open

    void onInit(const Json& config) override;
    bool isOpen() const override;
    std::string getResPath() const override;
    std::string getDownloadGroup() const override { return "SpecialOffer"; }
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    void onEntranceClicked() override;
    Ref<UIBase> showPack() const;

private:
    const StoreManager::ProductMap& catalogue() const override;
    int indexOf(const ActivityData& record) const override;
};

// A ladder of paid and free tiers, or a choice of one pack.
class MultiTiersPackActivity : public PackActivity {
public:
    using MultiTierSubType = ::MultiTierSubType;

    static void debugSetTierIndex(int index);  // of all open ones; the game hears of it with its next login

    void onInit(const Json& config) override;
    void onEntranceClicked() override;
    Ref<UIBase> showIntroducePopup() const;  // none for an unknown subtype
    bool flips() const { return flipsPacks(subType); }

private:
    const StoreManager::ProductMap& catalogue() const override;
    int indexOf(const ActivityData& record) const override;

    MultiTierSubType subType{};
};

std::string offerViewPath(std::string_view offerName,
                          std::string_view view);  // empty while its bundle is missing
