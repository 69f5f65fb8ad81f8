#pragma once

#include <functional>

#include "game/rewards/boxes/gift_box_opening.h"
#include "game/ui/ui_popup_base.h"

// A milestone's box flies from the bar to the middle, opens on a tap and goes on the next. It credits nothing.
class DailyBonusGiftBoxPopController : public UIPopupBase {
public:
    static Ref<DailyBonusGiftBoxPopController> createAndPopup(const Items& items, int boxIndex,
                                                              Vec3 position);
    void Open(const Items& items, int boxIndex, Vec3 position);

private:
    Flow<> present(Items items, Vec3 fromPos);

    Field<GiftBoxOpening> giftBox{this, "giftBox"};
};
