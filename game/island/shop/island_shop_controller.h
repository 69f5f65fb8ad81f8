#pragma once

#include <string>

#include "engine/world/timer.h"
#include "game/island/player_island_manager.h"
#include "game/island/shop/island_shop_item.h"
#include "game/ui/ui_popup_base.h"

// The five buildings of the player's island with their prices, and the switch for building without this shop.
class IslandShopController : public UIPopupBase {
public:
    using OpenType = PlayerIslandManager::OpenType;

    void Open(Shared<TableIsland> islandTable, Ref<Atlas> atlas);
    void ShowOver() override;
    void Close() override;

    // For its rows
    const TableIsland& Table() const { return *_islandTable; }
    Ref<Sprite> IconOf(BuildingType type, int level) const;
    const std::string& ShowId() const { return _showId; }  // a new one whenever a button changes
    bool IsGuiding() const { return _guiding; }            // the first house isn't built yet

private:
    void Refresh();
    void refreshQuickBuild();
    void onClickQuickBuild();

    Field<Object> btnClose{this, "btnClose"};
    Fields<IslandShopItem> items{this, "items"};  // in the order of BuildingType
    Field<Object> background{this, "background"};
    Field<Object> quickBuildNode{this, "quickBuildNode"};
    Field<Object> onNode{this, "onNode"};
    Field<Object> offNode{this, "offNode"};
    Action closeTap{this, "Close", [this] { Close(); }};
    Action quickBuildTap{this, "onClickQuickBuild", [this] { onClickQuickBuild(); }};

    Shared<TableIsland> _islandTable;
    Ref<Atlas> _atlas;
    std::string _showId;
    bool _guiding = false;
    bool pointing = false;
    Timer _timer;
};

// Greets the player on a new island.
class IslandWelcomeController : public UIPanelBase {};
