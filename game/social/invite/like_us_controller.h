#pragma once

#include "game/ui/ui_popup_base.h"

// Asks the player to like the fan page; coming back from it pays.
class LikeUsController : public UIPopupBase {
public:
    void Open();

private:
    void like();

    Action onClickLikeUs{this, "onClickLikeUs", [this] { like(); }};
};
