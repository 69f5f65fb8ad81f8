#pragma once

#include "engine/base/files.h"

// Leaves a file that holds these bytes already as it is. Throws std::runtime_error.
void writeFile(const Files::Path& file, const std::string& bytes);
