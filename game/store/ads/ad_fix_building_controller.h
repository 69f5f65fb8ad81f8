#pragma once

#include <functional>

// Offers to pay a repair by an ad.
class AdFixBuildingController {
public:
    static void createAndPopup(std::function<void(int useAd)> callback);  // 1: watched, 0: the player pays
};
