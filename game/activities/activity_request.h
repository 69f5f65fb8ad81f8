#pragma once

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/analytics/log_manager.h"
#include "game/ui/until_answered.h"

// Asks for an event until the server answers, with a notice after each time-out. A refusal is reported under the
// request's `shortName`; telling the player of it is left to the caller.
template <class Reply, class Ask>
Flow<Answer<Reply>> requestForActivity(Ask ask, std::string activityName, std::string shortName) {
    const Answer<Reply> answer = co_await requestUntilAnswered<Reply>(ask);
    if (!answer.succeeded())
        LogManager::Instance().logError("ActivityError_" + activityName,
                                        fmt::format("{} : {}", shortName, answer->errorCode));
    co_return answer;
}
