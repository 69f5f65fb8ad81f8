#pragma once

#include "game/data/records/item_type.h"
#include "game/hud/effects/panels/sliding_panel.h"
#include "game/hud/widgets/counting_label.h"

struct ItemChangeEventParam;

// A label that follows one of the player's counters, from the moment it is first shown.
class PanelCounter : public Component {
public:
    void started() override;

private:
    void OnRefreshItem(const ItemChangeEventParam& change);

    Setting<int> itemType{this, "itemType"};
    Field<CountingLabel> numText{this, "numText"};
};

// Coins, spins and gems in one row at the top.
class EffectCoinSpinGemController : public SlidingPanel {
public:
    EffectCoinSpinGemController() : SlidingPanel({{0, 200}, 2.8}) {}
    static EffectCoinSpinGemController* createEffectNode(Object& parent, bool showCoin);

    void setCustomEffectNode();  // flights land on its icons from now on
    void moveAnim(ItemType itemType);

private:
    Field<Object> coinRoot{this, "coinRoot"};
    Field<Object> coinNode{this, "coinNode"};
    Field<Object> spinNode{this, "spinNode"};
    Field<Object> gemNode{this, "gemNode"};
    bool _showCoin = true;
};

// The pets' food and experience, in the bottom left corner.
class EffectPetItemController : public SlidingPanel {
public:
    EffectPetItemController() : SlidingPanel({{-200, 0}, 2}) {}
    static EffectPetItemController* createEffectNode(Object& parent);
};

// One currency alone.
class EffectCoinController : public SlidingPanel {
public:
    EffectCoinController() : SlidingPanel({{-300, 0}, 2.5}) {}
    static EffectCoinController* createEffectNode(Object& parent);
};
class EffectGemController : public SlidingPanel {
public:
    EffectGemController() : SlidingPanel({{0, 200}, 2.5}) {}
    static EffectGemController* createEffectNode(Object& parent);
};
class EffectSpinController : public SlidingPanel {
public:
    EffectSpinController() : SlidingPanel({{250, 0}, 2.5}) {}
    static EffectSpinController* createEffectNode(Object& parent);
};
