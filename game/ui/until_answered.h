#pragma once

#include <string>

#include "game/data/on_the_way.h"
#include "game/net/request.h"
#include "game/ui/notice_controller.h"

// Goes on when the notice has closed, by its button or by the back key.
inline Later<bool> noticeRead(std::string text) {
    const Later<bool> read;
    if (const auto notice = NoticeController::Show("", std::move(text)))
        notice->onClosed.listen(nobody, [read] { read.set(true); });
    else read.set(false);
    return read;
}

// For what the server books once, however often it is asked. A request without an answer may have been booked, so the
// player is told of each time-out and the same one goes out again. The answer may be a refusal.
template <class Reply, class Ask>
Flow<Answer<Reply>> requestUntilAnswered(Ask ask, RequestOptions options = {.spinner = Spinner::WhenSlow}) {
    EarlyTotals totals;
    Answer<Reply> answer = co_await request<Reply>(ask, options);
    if (answer) co_return answer;
    while (!answer) {
        co_await noticeRead(answer.errorText());
        answer = co_await request<Reply>(ask, options);
    }
    if constexpr (requires { totals.takeOut(answer->items); })
        if (answer.succeeded()) totals.takeOut(answer->items);
    co_return answer;
}
