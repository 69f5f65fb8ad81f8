#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// The phone's own dialog, over everything that the game shows. One is shown at a time: it covers an earlier one,
// or replaces it when their titles are the same. Pressing a button closes it.
namespace Alert {

struct Button {
    std::string title;
    std::function<void()> pressed;
};
void show(std::string title, std::string message, std::vector<Button> buttons);

// Here it is a view of the app's own, and tests can press its buttons.
bool isShown();
void press(std::string_view button);

}  // namespace Alert
