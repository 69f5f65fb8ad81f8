#pragma once

#include <functional>

#include "engine/motion/flow.h"

// Leads into the voyage, in place of the curtain: brings the content up to date and sees that the player has joined.
class VoyageLoadingController {
public:
    static void startLoading(
        std::function<void()> callback);  // calls back when the voyage can show, or never will

private:
    static Flow<> load(std::function<void()> callback);
    static Flow<bool> join();
};
