#pragma once

#include <functional>

// Leads into the voyage, in place of the curtain.
class VoyageLoadingController {
public:
    static void startLoading(std::function<void()> callback);  // calls back when the voyage can show
};
