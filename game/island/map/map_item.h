#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"

// One entry of the map: an island with its name, the route that leads to it, and perhaps the player's ship.
class MapItem : public Component {
public:
    void Refresh(int index);
    int Index() const { return _index; }
    bool HasShip() const { return shipImage->isActive(); }
    Tween AnimateGoToNextIsland();

private:
    void ShowBadge(int islandId);
    Flow<> RefreshIcon(std::string islandName, bool locked);

    Field<Object> islandNode{this, "islandNode"};  // these two stand as for an island on the right
    Field<Object> routeNode{this, "routeNode"};
    Field<Image> iconImage{this, "iconImage"};
    Field<Object> lockImage{this, "lockImage"};
    Field<Text> nameText{this, "nameText"};
    Field<Object> pathImage{this, "pathImage"};
    Field<Object> shipImage{this, "shipImage"};
    Field<Object> shipFrom{this, "shipFrom"};
    Field<Object> shipTo{this, "shipTo"};
    Field<Object> shipNormal{this, "shipNormal"};
    Field<Image> comingSoonImage{this, "comingSoonImage"};
    Field<Image> badgeImage{this, "badgeImage"};
    Setting<Ref<Atlas>> mapAtlas{this, "mapAtlas"};

    int _index = -1;
    Routine loading;
};
