#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "archive.h"

// One thing to make: what it is made from, and how. Two parts with the same recipe give the same bytes.
struct Part {
    std::string recipe;
    std::function<std::vector<NamedBytes>()> make;
};

// A file of the packed content. A bundle (.ab) holds all that its parts make; any other file is what its one
// part makes.
struct Output {
    std::string path;  // below the output folder
    std::vector<Part> parts;
    std::string note;  // follows its MD5 in the catalogue: the island that unlocks a card set
};

struct Plan {
    std::vector<Output> outputs;
    std::vector<std::string> seeds;  // files of the content server that the app's package brings along
};

// Runs pack.lua of the assets folder, which says what there is to make. Throws std::runtime_error.
Plan readPlan(const std::filesystem::path& assets);
