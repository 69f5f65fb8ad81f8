#pragma once

#include <string>

// A clip of one line of the sound table, as Ogg Vorbis.
std::string makeSound(const std::string& recipe);
