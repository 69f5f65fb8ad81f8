#pragma once

#include <functional>
#include <string>

#include "engine/base/entity.h"

// Whether analytics, crash reports, remote configuration and push messages can run on this phone. The status
// is a word for the log.
void checkServices(const Owner& owner, std::function<void(bool available, std::string status)> answer);
