#pragma once

#include <string>
#include <utility>
#include <vector>

using NamedBytes = std::pair<std::string, std::string>;

// A zip file in memory. The same entries give the same bytes on every machine and day.
std::string makeArchive(std::vector<NamedBytes> entries);
