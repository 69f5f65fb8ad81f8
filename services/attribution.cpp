/*
 * Writes attribution calls to the service sink and reports each tracked milestone to the callback
 * that start was given.
 */
#include "services/attribution.h"

#include "engine/base/settings.h"
#include "services/sink.h"

namespace {
std::function<void(std::string_view)> tell;
}

void Attribution::start(std::string_view appToken, std::function<void(std::string_view)> report) {
    tell = std::move(report);
    writeServiceCall("attribution", "start", {{"appToken", appToken}});
}

void Attribution::track(const Milestone& milestone) {
    Json call = {{"token", milestone.token}};
    // Revenue and currency are sent only along with a transaction id; other milestones carry just
    // their token.
    if (!milestone.transactionId.empty())
        call.update({{"revenue", milestone.revenue},
                     {"currency", milestone.currency},
                     {"transactionId", milestone.transactionId}});
    writeServiceCall("attribution", "track", call);
    // Before start there is no callback: the call is still written, but not reported.
    if (tell) tell("event tracked: " + milestone.token);
}

std::string Attribution::deviceId() { return Options::text("services.attributionId"); }
