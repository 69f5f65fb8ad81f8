#pragma once

#include <string_view>

#include "engine/base/json.h"

// The outside service that counts what players do.
namespace Analytics {

void start(double sessionTimeout);  // seconds away after which a new session begins
void logEvent(std::string_view name, const Json& parameters = Json::object());
void setUserProperty(std::string_view name, std::string_view value);

// The service's own names for what a purchase was worth.
constexpr std::string_view currencyParameter = "currency";
constexpr std::string_view valueParameter = "value";

}  // namespace Analytics
