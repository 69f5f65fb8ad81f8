#pragma once

#include "game/ui/ui_popup_base.h"
#include "game/ui/view_holder.h"

struct TargetShootingTipPopHelper : ViewHolder {
    Event<> closeEvent{this, "onClose"};
};

struct TargetShootingInfoPopHelper : ViewHolder {
    Fields<Object> tipNodeList{this, "tipNodeList"};
    Event<> closeEvent{this, "onClose"};
};

// Says where tokens are won, to a player who has none.
class TargetShootingTipPopController : public UIPopupBase {
public:
    void Open();
};

// The rules, one after the other; a tap closes them once all stand.
class TargetShootingInfoPopController : public UIPopupBase {
public:
    void Open();

private:
    Flow<> showTips();
};
