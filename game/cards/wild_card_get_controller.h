#pragma once

#include <functional>

// Shows a wild card that the player has won.
class WildCardGetController {
public:
    static void createAndPopup(std::function<void()> onClosed);
};
