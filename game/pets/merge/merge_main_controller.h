#pragma once

#include <functional>

// The screen of the merge board.
class MergeMainController {
public:
    static void createAndPopup(std::function<void()> closeCallback = {});
};
