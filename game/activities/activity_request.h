#pragma once

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/analytics/log_manager.h"
#include "game/ui/until_answered.h"

// The requests of events. A refusal is reported under the request's `shortName`.

inline void reportRefusal(const std::string& activityName, const std::string& shortName, const S2C& reply) {
    if (!reply.Succeed())
        LogManager::Instance().logError("ActivityError_" + activityName,
                                        fmt::format("{} : {}", shortName, reply.errorCode));
}

// Asks until the server answers, with a notice after each time-out. Telling of a refusal is left to the caller.
template <class Reply, class Ask>
Flow<Answer<Reply>> requestForActivity(Ask ask, std::string activityName, std::string shortName) {
    const Answer<Reply> answer = co_await requestUntilAnswered<Reply>(ask);
    reportRefusal(activityName, shortName, *answer.reply);
    co_return answer;
}

// Asks once. The player has read of any failure when it answers.
template <class Reply, class Ask>
Flow<Answer<Reply>> requestOnceForActivity(Ask ask, std::string activityName, std::string shortName) {
    const Answer<Reply> answer = co_await request<Reply>(ask, {.spinner = Spinner::WhenSlow});
    if (answer) reportRefusal(activityName, shortName, *answer.reply);
    if (!answer.succeeded()) co_await noticeRead(answer.errorText());
    co_return answer;
}
