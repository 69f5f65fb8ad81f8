/*
 * Passes each analytics call on to writeServiceCall under the service name "analytics", with its
 * arguments as JSON, and keeps nothing between calls.
 */
#include "services/analytics.h"

#include "services/sink.h"

void Analytics::start(double sessionTimeout) {
    writeServiceCall("analytics", "start", {{"sessionTimeout", sessionTimeout}});
}

void Analytics::logEvent(std::string_view name, const Json& parameters) {
    writeServiceCall("analytics", "logEvent", {{"name", name}, {"parameters", parameters}});
}

void Analytics::setUserProperty(std::string_view name, std::string_view value) {
    writeServiceCall("analytics", "setUserProperty", {{"name", name}, {"value", value}});
}
