#pragma once

#include <memory>

#include "engine/motion/flow.h"

struct Item;

// Shows an egg that a raid has dug up.
class RaidEggGetController {
public:
    static Flow<> createAndPopup(std::shared_ptr<Item> egg, int bet);  // ends when the popup has closed
};
