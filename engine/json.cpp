/*
 * Reads and writes JSON without exceptions, counting the nesting before the parser may recurse
 * into it.
 */
#include "engine/json.h"

template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace {
// Brackets outside of texts: the parser itself would follow any depth.
bool nestsTooDeep(std::string_view text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (quoted) {
            // Skips the escaped character, so that an escaped quote doesn't end the text.
            if (c == '\\') ++i;
            else if (c == '"') quoted = false;
        } else if (c == '"') quoted = true;
        else if (c == '[' || c == '{') {
            // The 101st open level is refused.
            if (++depth > 100) return true;
        } else if (c == ']' || c == '}') --depth;
    }
    return false;
}
}  // namespace

Json parseJson(std::string_view text) {
    if (nestsTooDeep(text)) return Json(Json::value_t::discarded);
    // No callback and no exceptions: bad text gives a discarded value.
    return Json::parse(text, nullptr, false);
}

std::string writeJson(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }
