#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

// JSON with its members in the order in which they were written.
using Json = nlohmann::ordered_json;
extern template class nlohmann::basic_json<nlohmann::ordered_map>;  // compiled once, in json.cpp

// Parses text; discarded (`is_discarded()`) when it is not JSON, nests deeper than 100 levels or has objects
// of more than some 10,000 members. Never throws.
Json parseJson(std::string_view text);

// Compact text; bytes that are no UTF-8 are replaced. Never throws.
std::string writeJson(const Json& json);

// What is not there reads as null, whatever `json` is: member(member(config, "ad"), "openIslandId").
inline const Json& member(const Json& json, std::string_view name) {
    static const Json none;
    const auto found = json.is_object() ? json.find(name) : json.end();
    return found == json.end() ? none : *found;
}
inline const Json& element(const Json& json, std::size_t index) {
    static const Json none;
    return json.is_array() && index < json.size() ? json[index] : none;
}
