#pragma once

#include <functional>
#include <string>

#include "engine/motion/flow.h"
#include "game/net/net_manager.h"

// How every feature asks the server. A request ends exactly once, never within the call, and silently with
// its owner; its spinner ends with it. The reply may come as a response or as a push.
//
//   request<S2CGetGifts>(*this, C2SGetGifts(), [this](const Answer<S2CGetGifts>& answer) {
//       if (answer.succeeded()) show(answer->gifts);
//   });
//
//   auto answer = co_await request<S2CClaimGifts>(claim, {.spinner = Spinner::WhenSlow});
//   if (!answer.succeeded()) NoticeController::Show("", answer.errorText());

enum class Spinner { None, AtOnce, WhenSlow };

struct RequestOptions {
    Spinner spinner = Spinner::None;
    double timeout = 10;  // seconds of game time
};

// How a request ended: with a reply, which may carry an error code, or without one. A reply that is of
// another class or not `usable` counts as a time-out.
template <class R>
struct Answer {
    Shared<R> reply;
    NetManager::TimeoutReason reason = NetManager::TimeoutReason::Timeout;  // why there is no reply

    explicit operator bool() const { return reply != nullptr; }  // the server has answered, well or not
    R* operator->() const { return reply.get(); }

    bool succeeded() const { return reply && reply->Succeed(); }
    std::string errorText() const { return reply ? reply->showErrorMsg() : NetManager::timeOutText(reason); }
};

// For a flow. The request goes out with the call.
Flow<Answer<S2C>> request(const C2S& c2s, std::string s2cName, RequestOptions options = {});

template <class R>
Flow<Answer<R>> request(const C2S& c2s, RequestOptions options = {}) {
    return [](Flow<Answer<S2C>> any) -> Flow<Answer<R>> {
        Answer<S2C> answer = co_await any;
        co_return {std::static_pointer_cast<R>(answer.reply), answer.reason};
    }(request(c2s, R::Type(), options));
}

// With a callback. Stopping the routine gives the request up.
template <class R>
Routine request(const Owner& owner, const C2S& c2s, std::function<void(const Answer<R>&)> done,
                RequestOptions options = {}) {
    return run(owner, [](Flow<Answer<R>> answer, std::function<void(const Answer<R>&)> done) -> Flow<> {
        const Answer<R> outcome = co_await answer;
        if (done) done(outcome);
    }(request<R>(c2s, options), std::move(done)));
}

// What the server sends unasked, for as long as the owner lives. A push that answers a request is none of that.
template <class R>
void onPush(const Owner& owner, std::function<void(const R&)> handler) {
    NetManager::Instance().RegisterS2C(R::Type(), owner,
                                       [handler](Shared<S2C> push) { handler(static_cast<R&>(*push)); });
}
