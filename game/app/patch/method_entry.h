#pragma once

#include <cstddef>

#include "game/app/patch/signature.h"

namespace [[gnu::visibility("hidden")]] Patching {

// The compiler leaves 12 bytes of nothing at the entry of every method of the game (see CMakeLists.txt). A
// patched method jumps from there into a closure; its original starts right behind.
constexpr std::size_t roomAtEntry = 12;

std::byte* findMethod(
    const Signature& wanted);  // among the game's own dynamic symbols; none when it isn't there

bool hasRoom(const std::byte* entry);
bool writeJump(std::byte* entry, const void* target);  // false where code can't be written
void clearRoom(std::byte* entry);

}  // namespace gnu::visibility("hidden")]]Patching
