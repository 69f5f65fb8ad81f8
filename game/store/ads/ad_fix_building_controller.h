#pragma once

#include <functional>

#include "game/ui/ui_popup_base.h"

// Offers to pay a repair by an ad.
class AdFixBuildingController : public UIPopupBase {
public:
    using Callback = std::function<void(int useAd)>;  // 1: watched, 0: the player pays
    static void createAndPopup(Callback callback);
    void Open(Callback callback);

private:
    void onWatch();
    void answer(int useAd);

    Field<Object> watchButton{this, "watchButton"};
    Action watch{this, "onWatch", [this] { onWatch(); }};
    Action fix{this, "onFix", [this] { answer(0); }};
    Callback _callback;
};
