/*
 * Declares the gem shop popup together with the views it binds. The view holders only name nodes
 * and events of the layout; the controller listens to them and keeps one record for each filled
 * cell.
 */
#pragma once

#include "game/activities/activity_manager.h"
#include "game/store/gem_shop/gem_shop_activity.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/view_holder.h"

class RewardItemController;

struct GemShopMainHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> gemLabel{this, "gemLabel"};
    // Its size caps how many products the popup can show.
    Fields<Object> cellList{this, "cellList"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};
};

struct GemShopCellItem : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Object> button{this, "button"};
    Field<Text> buttonLabel{this, "buttonLabel"};
    Field<Text> countLabel{this, "countLabel"};
    // Shares the cell with `button`; the product's `buyByAd` decides which of them is active.
    Field<Object> adButton{this, "adButton"};
    Field<Object> disableImage{this, "disableImage"};
    Event<> clickEvent{this, "onClickBuy"};
    Event<> clickAdEvent{this, "onClickAd"};
};

// The stall of the gem shop event.
class GemShopMainController : public UIPopupBase {
public:
    void Open(const GemShopActivity& activity);

private:
    // Ties a product to its view and reward picture, so a refresh can repaint the cell without
    // building it again.
    struct Cell {
        Shared<GemProduct> product;
        Ref<GemShopCellItem> view;
        Ref<RewardItemController> rewardItem;
    };

    void addCell(GemShopCellItem& view, const Shared<GemProduct>& product);
    void refreshCells();
    void refreshGems();
    void onClickBuy(const GemProduct& product);
    void onClickWatch(const GemProduct& product, const Object& button);
    void onVoyageOver() { Close(); }
    // Static, with the popup as a `Ref`, because a purchase may outlast the popup that began it.
    static void buyProduct(Ref<GemShopMainController> shop, std::string eventName, Str productId,
                           bool buyByAd);
    static Flow<> purchase(Ref<GemShopMainController> shop, std::string eventName, Str productId,
                           bool buyByAd);

    // Can become empty while the popup is open, so test it before each use.
    ActivityRef<GemShopActivity> _activity;
    std::string eventName;
    std::vector<Cell> cells;
};
