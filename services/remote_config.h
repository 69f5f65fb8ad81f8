#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/base/entity.h"

// Values that the makers change without a new version of the game.
namespace RemoteConfig {

enum class Fetch { Success, Canceled, Throttled, Failed, Pending };

// Asks the service itself, whatever it answered before. After a success the new values count.
void fetch(const Owner& owner, std::function<void(Fetch)> answer);
const std::map<std::string, std::string>& values();

}  // namespace RemoteConfig
