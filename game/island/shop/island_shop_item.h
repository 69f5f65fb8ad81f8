#pragma once

#include <cstdint>
#include <optional>

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/island_data.h"

class IslandShopController;

// The star of one level.
class IslandShopItemStar : public Component {
public:
    void Show() { fg->setActive(true); }
    void Hide() { fg->setActive(false); }

private:
    Field<Object> fg{this, "fg"};
};

// A building in the shop: how it looks and will look, its stars, and what the next level or the repair costs.
class IslandShopItem : public Component {
public:
    enum class BtnState { None = -1, FixQueued = 1, Fix, BuyQueued, Buy };

    void Init(BuildingType type, IslandShopController& shop);
    void Refresh();  // draws only when something has changed
    BtnState GetBuyBtnState() const { return _btnState; }

private:
    // All that the row's picture depends on.
    struct Shown {
        int level;
        bool damaged, queued;
        int discount;  // percent
        bool operator==(const Shown&) const = default;
    };

    void RefreshIcons(const Shown& now);
    void RefreshStars(const Shown& now);
    void RefreshBuyButton(const Shown& now, bool completed);
    void RefreshPrice(const Shown& now, bool completed);
    void OnClickBuy();
    Flow<> OnClickFix();

    Field<Image> currImage{this, "currImage"};
    Field<Image> nextImage{this, "nextImage"};
    Field<Object> arrowObj{this, "arrowObj"};
    Field<Object> completedObj{this, "completedObj"};
    Field<Button> btnBuy{this, "btnBuy"};
    Field<Button> btnFix{this, "btnFix"};
    Field<Text> priceText{this, "priceText"};
    Field<Image> starLineImage{this, "starLineImage"};
    Fields<IslandShopItemStar> stars{this, "stars"};
    Field<Object> islandManiaNode{this, "islandManiaNode"};
    Field<Text> discountLabel{this, "discountLabel"};
    Field<Text> originPriceLabel{this, "originPriceLabel"};
    Field<Object> discardLine{this, "discardLine"};
    Action buyTap{this, "OnClickBuy", [this] { OnClickBuy(); }};
    Action fixTap{this, "OnClickFix", [this] { run(*this, OnClickFix()); }};

    Ref<IslandShopController> _parentCtrl;
    BuildingType _buildingType = BuildingType::None;
    int _maxLevel = 0;
    bool heldBack = false;  // by the tutorial
    BtnState _btnState = BtnState::None;
    std::optional<Shown> shown;
};
