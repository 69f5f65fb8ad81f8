#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

// JSON with its members in the order in which they were written.
using Json = nlohmann::ordered_json;

// Parses text; discarded (`is_discarded()`) when it is not JSON or nests deeper than 100 levels. Never throws.
Json parseJson(std::string_view text);

// Compact text; bytes that are no UTF-8 are replaced. Never throws.
std::string writeJson(const Json& json);
