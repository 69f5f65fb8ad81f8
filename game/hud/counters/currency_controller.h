#pragma once

#include "engine/widgets/widgets.h"
#include "game/hud/widgets/counting_label.h"

struct ItemChangeEventParam;

// The coin counter: it follows the player's coins, and leads into the store.
class CurrencyController : public Component {
public:
    void RefreshCoin(bool animate);
    void SetCanClick(bool canClick);
    void OnClick();

    Field<Object> CoinImageHolder{this, "CoinImageHolder"};  // the icon, which coins fly to

    void started() override;

private:
    void OnItemChanged(const ItemChangeEventParam& change);

    Field<Object> moreImage{this, "moreImage"};
    Field<CountingLabel> numText{this, "numText"};
    Action tap{this, "OnClick", [this] { OnClick(); }};
    bool _canClick = true;
};
