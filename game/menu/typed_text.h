#pragma once

#include <string>

#include "engine/widgets/widgets.h"

// What the player has written into a field, without the blanks around it.
inline std::string typedText(const TextInput& field) {
    constexpr const char* blanks = " \t\r\n";
    const std::string& text = field.text();
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}
