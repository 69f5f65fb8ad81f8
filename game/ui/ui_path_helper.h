#pragma once

#include <string>
#include <string_view>

// Which view template belongs to which screen class.
namespace UIPathHelper {

std::string GetUIPath(std::string_view screenClass);  // empty when the class has none

// From now on: events and offers name the templates that came with their content just before they open them.
void setUIPath(std::string_view screenClass, std::string path);

}  // namespace UIPathHelper
