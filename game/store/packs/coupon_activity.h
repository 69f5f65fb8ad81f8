#pragma once

#include <utility>
#include <vector>

#include "game/activities/activity_base.h"
#include "game/ui/locale/text_key.h"

class Object;
class UIBase;

// More goods for the same money, for a few purchases. The player applies it in the gift box, and from then on the
// store shows it; only the phone knows of that.
class CouponActivity : public ActivityBase {
public:
    static CouponActivity* getOpenCoupon();
    static CouponActivity* getWaitingCoupon();  // open, and not applied

    void onInit(const Json& config) override;
    bool isOpen() const override;
    bool inRight() const override { return false; }
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override { openIntroducePopup(); }
    Ref<UIBase> openIntroducePopup() const;  // the gift box follows it
    void createGiftCell(Object& parent) const;

    bool isApplied() const;
    void applyCoupon() const;
    int getCouponPercent() const { return couponPercent; }
    std::vector<std::string> getCouponProducts(ItemType itemType) const;

    // Of three texts for one, two and three kinds of goods, the one that fits: `lead` first, then their names.
    // Without a lead the names begin a new line.
    std::string describe(std::initializer_list<EnumTextKey> texts, const std::string& lead = "") const;

private:
    std::vector<std::pair<ItemType, List<Str>>> couponProducts;
    int32_t couponPercent = 0, couponCountLimit = 0;
};
