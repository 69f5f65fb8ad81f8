#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/data/on_the_way.h"
#include "game/data/records/reward.h"
#include "game/ui/ui_popup_base.h"

// Shows what a purchase has brought. With Collect it counts as done for the rest of the game, and the goods fly.
class StoreRewardController : public UIPopupBase {
public:
    static void createAndPopup(const Items& items, const std::string& productId,
                               std::function<void()> closeCallback, const Rewards& rewards);
    void Open(Items items, std::string productId, Rewards rewards);

private:
    void onClickCollect();

    Field<Object> contentNode{this, "contentNode"};
    Action clickCollect{this, "onClickCollect", [this] { onClickCollect(); }};

    Items storeItems;
    Rewards storeRewards;
    std::shared_ptr<OnTheWay> booked;
    std::string productId;
    bool isFirstProduct = false;
    bool onceFlag = false;
};
