#include "engine/base/json.h"

template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace {
// The parser itself would follow any depth, and it compares each name with all before it in its object.
bool isBeyondReason(std::string_view text) {
    constexpr std::size_t deepest = 100, mostComparisons = 50'000'000;  // one object of 10,000 members
    std::size_t members[deepest + 1] = {}, depth = 0, comparisons = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (quoted) {
            if (c == '\\') ++i;
            else if (c == '"') quoted = false;
        } else if (c == '"') quoted = true;
        else if (c == '[' || c == '{') {
            if (++depth > deepest) return true;
            members[depth] = 0;
        } else if (c == ']' || c == '}') {
            if (depth-- == 0) return true;
        } else if (c == ':' && (comparisons += members[depth]++) > mostComparisons) return true;
    }
    return false;
}
}  // namespace

Json parseJson(std::string_view text) {
    if (isBeyondReason(text)) return Json(Json::value_t::discarded);
    return Json::parse(text, nullptr, false);
}

std::string writeJson(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }
