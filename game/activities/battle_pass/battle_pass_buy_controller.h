#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/store/buy_button.h"
#include "game/ui/ui_popup_base.h"

class BattlePassIntroduceController;

struct s2cProtoParam;

// Sells the pass, with all that its track holds summed up by kind.
class BattlePassBuyController : public UIPopupBase {
public:
    static void createAndPopup(const BattlePassActivity& pass, BattlePassIntroduceController& mainScreen);
    void Open(const BattlePassActivity& pass, BattlePassIntroduceController& mainScreen);

    static Items summarize(const Items& rewards);  // new items: the ten kinds that count most

private:
    void showSummary(const BattlePassActivity& pass);
    void refreshPrice();
    void onPurchaseReply(const s2cProtoParam& handed);

    Field<Text> timeLabel{this, "timeLabel"};
    Field<LayoutGroup> layoutGroup{this, "rewardNode"};
    Field<BuyButton> buyButton{this, "buyButton"};
    Field<Image> titleImage{this, "titleImage"}, tipImage{this, "tipImage"};
    Setting<Ref<Template>> itemView{this, "itemView"};

    ActivityRef<BattlePassActivity> _activity;
    Ref<BattlePassIntroduceController> _controller;
};

// One kind of reward in that summary.
class BattlePassCommonItemController : public Component {
public:
    void setItem(const Item& item, const BattlePassActivity& pass);

private:
    Field<Image> rewardImage{this, "rewardImage"};
    Field<Text> rewardLabel{this, "rewardLabel"};
};
