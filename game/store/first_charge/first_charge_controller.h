#pragma once

#include <functional>

#include "game/activities/entrances/activity_entrance_base.h"
#include "game/store/buy_button.h"
#include "game/ui/ui_popup_base.h"

// The poster of the pack for a player who has never paid. Its countdown begins anew each day.
class FirstChargeController : public UIPopupBase {
public:
    static Ref<FirstChargeController> createAndPopup(const Shared<Product>& product,
                                                     std::function<void()> callback = {});
    void Open(const Shared<Product>& product);

private:
    Field<Object> contentNode{this, "contentNode"};
    Field<Text> expireLabel{this, "expireLabel"};
    Field<Text> discountLabel{this, "discountLabel"};
    Field<Text> originLabel{this, "originLabel"};
    Field<BuyButton> buyButton{this, "buyButton"};
};

// Its icon in the top bar, which shows itself while the pack is on offer.
class FirstChargeEntranceController : public ActivityEntranceBase {
public:
    static Ref<FirstChargeEntranceController> createActivityIcon();
    void Open();

private:
    void refreshTime() override;
    void onClick();

    Field<Text> discountLabel{this, "discountLabel"};
    Field<Text> timeLabel{this, "timeLabel"};
    Action click{this, "onClick", [this] { onClick(); }};
    std::int64_t expireTime = 0;  // set when it first shows
};
