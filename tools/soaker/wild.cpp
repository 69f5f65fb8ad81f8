#include "tools/soaker/wild.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "game/data/records/record.h"

namespace {

struct Member {
    Json* parent;
    std::string key;  // empty in a list
    Json* value;
    std::string path;
};

// Without the two keys whose change rightly ends the talk: no message is left, or the player is sent to the store.
void collectMembers(Json& json, const std::string& path, std::vector<Member>& all) {
    if (!json.is_structured()) return;
    for (auto& [key, value] : json.items()) {
        if (path.empty() && (key == "type" || key == "minAppVersion")) continue;
        all.push_back({&json, json.is_object() ? key : "", &value, path + "/" + key});
        collectMembers(value, path + "/" + key, all);
    }
}

std::string changeOneMember(Json& message, Dice& dice) {
    static constexpr std::int64_t numbers[] = {0, -1, 7, 99'999, INT32_MAX, INT32_MIN, INT64_MAX, INT64_MIN};
    std::vector<Member> members;
    collectMembers(message, "", members);
    // Long lists would else get nearly all of it.
    const auto depth = 1 + dice.below(5);
    std::erase_if(members, [=](const Member& one) { return std::ranges::count(one.path, '/') > depth; });
    if (members.empty()) return "";

    const Member chosen = dice.oneOf(members);
    Json& value = *chosen.value;
    const bool goes = !chosen.key.empty() && dice.oneIn(3);
    if (goes) chosen.parent->erase(chosen.key);
    else if (value.is_number()) value = dice.oneOf(numbers);
    else if (dice.oneIn(3)) value = nullptr;
    else value.clear();
    return fmt::format(" {} = {}", chosen.path, goes ? "missing" : writeJson(value));
}

}  // namespace

std::string makeWild(Json& message, Dice& dice) {
    std::string told = as<Str>(member(message, "type"));
    for (int changes = 1 + dice.below(3); changes > 0; --changes) told += changeOneMember(message, dice);
    return told;
}
