#pragma once

#include "game/island/island_manager_base.h"

// The player's own island, below the slot machine.
class PlayerIslandManager : public IslandManagerBase {
public:
    static constexpr int islandOffset = -15;  // its height in the world

    void Show();  // the island, or after the last one that which is coming soon

    enum class OpenType { ShopEntry, Building, Menu };  // what has opened the shop
    void ShowShop(OpenType openType);

    // Whether the player may swipe away: nothing can be built yet, and no tutorial holds them.
    bool IsBuildIng() const { return false; }
    bool swiperEnable() const { return true; }
};
