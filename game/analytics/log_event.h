#pragma once

#include <cstdint>
#include <string_view>
#include <type_traits>

#include "engine/base/json.h"
#include "game/data/records/record.h"

// What the player did, as a list of named fields: whole numbers, other numbers and texts. The names are those
// that the analytics service knows, so a log method names its arguments alike and writes
//   sendToServer("pet_select", FIELDS(pet_id, pet_level));
class LogEvent {
public:
    template <class... Values>
    static LogEvent of(std::string_view names, const Values&... values) {  // "pet_id, pet_level"
        LogEvent event;
        auto nextName = [&names] {
            const std::string_view name = names.substr(0, names.find(','));
            names.remove_prefix(std::min(names.size(), name.size() + 2));
            return name;
        };
        (event.add(nextName(), values), ...);
        return event;
    }

    // A missing text is left out.
    LogEvent& add(std::string_view name, const Str& text) {
        if (!text.missing()) parameters_[std::string(name)] = std::string(text);
        return *this;
    }
    template <class T>
    requires std::is_arithmetic_v<T> LogEvent& add(std::string_view name, T number) {
        parameters_[std::string(name)] = number;
        return *this;
    }

    const Json& toFirebaseParameters() const { return parameters_; }

private:
    Json parameters_ = Json::object();
};

#define FIELDS(...) LogEvent::of(#__VA_ARGS__, __VA_ARGS__)
