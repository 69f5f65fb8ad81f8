#pragma once

#include <string>

// The system's clipboard. Without a window it only keeps the text.
namespace Clipboard {
void set(const std::string& text);
std::string get();
}  // namespace Clipboard
