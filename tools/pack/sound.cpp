#include "sound.h"

std::string makeSound(const std::string& recipe) { return recipe; }
