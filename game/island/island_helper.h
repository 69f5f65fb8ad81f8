#pragma once

// What several features ask about the player's island.
struct IslandHelper {
    static bool FirstBuildingBuilt();  // false only on the first island while nothing stands on it
};
