#pragma once

#include <string_view>

// Takes the first character off a text that isn't empty. Bytes that are no UTF-8 read as U+FFFD, one by one.
inline char32_t takeCharacter(std::string_view& text) {
    auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    std::size_t length = byte(0) < 0x80 ? 1 : byte(0) >= 0xf0 ? 4 : byte(0) >= 0xe0 ? 3 : 2;
    char32_t character = length == 1 ? byte(0) : byte(0) & (0x7f >> length);
    bool valid = length == 1 || (byte(0) >= 0xc2 && byte(0) < 0xf5 && length <= text.size());
    for (std::size_t i = 1; valid && i < length; i++) {
        valid = (byte(i) & 0xc0) == 0x80;
        character = character << 6 | (byte(i) & 0x3f);
    }
    text.remove_prefix(valid ? length : 1);
    return valid ? character : 0xfffd;
}

inline std::size_t countCharacters(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); count++) takeCharacter(text);
    return count;
}
