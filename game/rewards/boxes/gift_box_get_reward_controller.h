#pragma once

#include <functional>

#include "engine/motion/flow.h"
#include "game/data/records/item.h"
#include "game/rewards/boxes/gift_box_opening.h"
#include "game/ui/ui_popup_base.h"

// A gift box that was won: it bounces in, opens by itself and shows what it held. It credits nothing.
class GiftBoxGetRewardController : public UIPopupBase {
public:
    // Calls back once, when the popup is gone.
    static void createAndpopup(Shared<Item> box, Vec3 startWorldPos, std::function<void()> callback);
    void Open(const Item& box);

private:
    Flow<> present(Items items);

    Field<GiftBoxOpening> giftBox{this, "giftBox"};
};
