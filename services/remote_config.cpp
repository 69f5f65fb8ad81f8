/*
 * Fills one shared map from a setting and answers through the timer, so fetch() returns before its
 * answer is called.
 */
#include "services/remote_config.h"

#include "engine/base/json.h"
#include "engine/base/settings.h"
#include "engine/world/timer.h"
#include "services/sink.h"

namespace {
std::map<std::string, std::string> current;
}

// The values are those of the setting "services.remoteConfig"; without it the service can't be reached.
void RemoteConfig::fetch(const Owner& owner, std::function<void(Fetch)> answer) {
    writeServiceCall("remote_config", "fetch");
    after(owner, 0, [answer = std::move(answer)] {
        const Json& stored = Options::get("services.remoteConfig");
        if (!stored.is_object()) return answer(Fetch::Failed);
        // A failed fetch has returned by now and keeps the old values; a success drops the keys
        // that are no longer set. A number 3 is kept as the text "3".
        current.clear();
        for (const auto& [key, value] : stored.items())
            current[key] = value.is_string() ? value.get<std::string>() : writeJson(value);
        answer(Fetch::Success);
    });
}

const std::map<std::string, std::string>& RemoteConfig::values() { return current; }
