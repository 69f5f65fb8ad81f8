#pragma once

#include "game/store/buy_button.h"
#include "game/ui/ui_popup_base.h"

class SpecialOfferActivity;

// The poster of one pack, for special offers and trigger packs. A template with a `rewardNode` shows any items, five
// at most; one without has the pack's picture and labels for its amounts.
class PackMainController : public UIPopupBase {
public:
    // None without a product, or while the bundle is missing.
    static Ref<PackMainController> createAndPopup(const SpecialOfferActivity& offer);
    static Ref<PackMainController> createAndPopup(const Shared<TriggerProduct>& pack);

    struct Terms {
        Shared<Product> product;
        int bought = 0, limit = 0;  // without a limit below 1
        std::function<std::string()> timeLeft;
        int maskAlpha = 145;
    };
    void Open(const Terms& terms);

private:
    void showAmounts(const Product& product);

    Field<BuyButton> buyButton{this, "buyButton"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> originLabel{this, "originLabel"};
    Field<Text> discountLabel{this, "discountLabel"};
    Field<Text> availableLabel{this, "availableLabel"};
    OptionalField<Object> rewardNode{this, "rewardNode"};
    OptionalField<Text> spinLabel{this, "spinLabel"}, coinLabel{this, "coinLabel"},
        gemLabel{this, "gemLabel"};
};

// The pack of an island. It counts down by itself, and closes at the end.
class AchievementPackController : public UIPopupBase {
public:
    static Ref<AchievementPackController> createAndPopup();  // none unless the pack is on offer
    void Open(const Shared<AchievementProduct>& pack, int64_t secondsLeft);
    void ShowOver() override;

private:
    Field<BuyButton> buyButton{this, "buyButton"};
    Field<Text> islandLabel{this, "islandLabel"};
    Field<Text> expireLabel{this, "expireLabel"};
    Field<Text> multiplierLabel{this, "multiplierLabel"};
    Field<Object> noticeNode{this, "noticeNode"};
    Field<Object> rewardNode{this, "rewardNode"};

    int64_t expireTime = 0;
};

int triggerPackSecondsLeft();  // of its window
