#pragma once

#include <string>
#include <string_view>

// The bare name of a class: "GameManager". Screens, managers and messages are found by it.
template <class T>
std::string typeName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    if (auto colon = text.rfind(':'); colon != text.npos) text.remove_prefix(colon + 1);
    return std::string(text);
}
