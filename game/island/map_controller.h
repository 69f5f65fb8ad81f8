#pragma once

// The map of all islands.
class MapController {
public:
    // In the background, so that the map has them when it opens.
    static void DownloadIslandMapIconsNearBy();
};
