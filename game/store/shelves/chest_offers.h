#pragma once

#include "engine/world/timer.h"
#include "game/store/shelves/store_shelves.h"
#include "game/ui/ui_popup_base.h"

struct commonParam;

// The two buttons of a card chest, in its cell and in its popup: one for coins, or one for a video a day.
class CardChestOffer : public Component {
public:
    void offer(Shared<ChestProduct> chest, bool adView);
    Signal<> onChosen;  // the player pays, or has watched

private:
    void refreshAd();
    void OnWatchCardPackAd(const commonParam&) { refreshAd(); }
    void onClickBuy();
    void onClickWatch();

    Field<Object> payButton{this, "payButton"};
    Field<Text> priceLabel{this, "priceLabel"};
    Field<Button> adButton{this, "adButton"};
    Field<Object> freeNode{this, "freeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Action clickBuy{this, "onClickBuy", [this] { onClickBuy(); }};
    Action clickWatch{this, "onClickWatch", [this] { onClickWatch(); }};
    Shared<ChestProduct> _product;
};

// A chest on a shelf, with its name and the button of its information.
class ChestCell : public Component {
public:
    Field<Object> infoNode{this, "infoNode"};

protected:
    void show(Shared<ChestProduct> chest, std::string_view section);
    virtual void OnInfo() = 0;
    Shared<ChestProduct> _product;

private:
    Field<Image> image{this, "productImage"};
    Field<Text> titleLabel{this, "titleLabel"};
    Action info{this, "OnInfo", [this] { OnInfo(); }};
};

class StoreChestCellController : public ChestCell {
public:
    static constexpr auto kind = StoreShelves::CardChest;
    void setProductData(const Shared<ChestProduct>& chest, bool adView);

private:
    void OnInfo() override;

    Field<CardChestOffer> buttons{this, "buttons"};
    Field<Object> cardsBoomNode{this, "cardsBoomNode"};
    bool _adView = false;
};

class StoreEquipChestCellController : public ChestCell {
public:
    static constexpr auto kind = StoreShelves::EquipChest;
    void setProductData(const Shared<ChestProduct>& chest);
    void onGuideInfo();

private:
    void OnInfo() override;
    void onClickBuy();

    Field<Text> priceLabel{this, "priceLabel"};
    Action clickBuy{this, "onClickBuy", [this] { onClickBuy(); }};
};

// How many cards a chest holds, and how many stars they have.
class StoreChestInfoController : public UIPopupBase {
public:
    void Open(const Shared<ChestProduct>& chest, bool adView);

private:
    Field<Image> titleChestImage{this, "titleChestImage"};
    Field<Text> titleText{this, "title"};
    Fields<Object> stars1{this, "stars1"};
    Fields<Object> stars2{this, "stars2"};
    Field<Text> cardCountText{this, "cardCountText"};
    Field<Object> cardsBoomNode{this, "cardsBoomNode"};
    Field<Text> cardsBoomLabel{this, "cardsBoomLabel"};
    Field<CardChestOffer> buttons{this, "buttons"};
};

// Which equipment a chest can hold on the player's island.
class StoreEquipChestInfoController : public UIPopupBase {
public:
    void Open(const Shared<ChestProduct>& chest, bool showGuide);
    void ShowOver() override;

private:
    void OnBuy();
    void showGuide();

    Field<Image> titleChestImage{this, "titleChestImage"};
    Field<Text> titleLabel{this, "title"};
    Field<Text> priceLabel{this, "priceLabel"};
    Field<Text> countLabel{this, "countLabel"};
    Fields<Image> equipIconList{this, "equipIcon"};
    Field<LayoutGroup> gridLayoutGroup{this, "gridLayoutGroup"};
    Action buy{this, "OnBuy", [this] { OnBuy(); }};
    Shared<ChestProduct> _product;
    bool _showGuide = false;
};
