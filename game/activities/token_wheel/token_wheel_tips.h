#pragma once

#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

// Explains the token wheel's levels, beside the label that shows them.
class TokenWheelInfoPopController : public UITipsBase {
public:
    void Open(Vec3 position);
};

// Tells a player without tokens where to get some.
class TokenWheelTipPopController : public UIPopupBase {
public:
    void Open();
};
