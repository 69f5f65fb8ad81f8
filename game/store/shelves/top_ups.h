#pragma once

#include <functional>

#include "game/store/buy_button.h"
#include "game/ui/ui_popup_base.h"

// Offers one product to a player who has run short. The opener's callback runs when it has gone, bought or not.
class TopUpPopup : public UIPopupBase {
protected:
    void offer(const Shared<Product>& product);

    Field<BuyButton> buyButton{this, "buyButton"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Image> moneyImage{this, "moneyImage"};
};

// A discount product of coins, spins, pet food or pet XP.
class ReplenishController : public TopUpPopup {
public:
    static Ref<ReplenishController> createAndPopup(const Shared<Product>& product,
                                                   std::function<void()> callback = {});
    void Open(const Shared<Product>& product);

private:
    Field<Text> titleLabel{this, "title"};
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Object> tipBack{this, "tipBack"};
};

class ReplenishGemController : public TopUpPopup {
public:
    static Ref<ReplenishGemController> createAndPopup(const Shared<Product>& product,
                                                      std::function<void()> callback = {});
    void Open(const Shared<Product>& product);
};
