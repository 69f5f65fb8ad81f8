/*
 * Sends a request and makes a flow of the callback that ends it. The callback sets `outcome`, on
 * which `waitFor` waits while it holds the spinner.
 */
#include "game/net/request.h"

#include "engine/base/log.h"
#include "game/ui/ui_manager.h"

namespace {

constexpr double WAITSECOND = 2;  // from here on an answer is slow

// Holds the spinner for one request.
class Waiting : public Entity {
public:
    explicit Waiting(const RequestOptions& options) {
        if (options.spinner == Spinner::AtOnce) show();
        // With a time-out of 2 seconds or less, a `WhenSlow` spinner never shows.
        if (options.spinner == Spinner::WhenSlow && options.timeout > WAITSECOND)
            after(*this, WAITSECOND, [this] { show(); });
    }

private:
    void show() {
        if (UIManager::InstanceExists()) spinner_ = UIManager::Instance().ShowWaiting();
    }

    Hold spinner_;
};

// The parameters are taken by value because the flow outlives the call that started it.
Flow<Answer<S2C>> waitFor(Later<Answer<S2C>> outcome, std::string s2cName, RequestOptions options) {
    Waiting waiting(options);
    Answer<S2C> answer = co_await outcome;
    if (answer && (answer->type() != s2cName || !answer->usable())) {
        logWarning("[NetManager] Waited for {}, but this {} can't be used", s2cName, answer->type());
        // Only after the log line, which still needs the reply. An empty answer has `Timeout` as
        // its reason.
        answer = {};
    }
    co_return answer;
}

}  // namespace

Flow<Answer<S2C>> request(const C2S& c2s, std::string s2cName, RequestOptions options) {
    Later<Answer<S2C>> outcome;
    NetManager::Instance().Send(c2s, s2cName, options.timeout,
                                [outcome](Shared<S2C> reply, NetManager::TimeoutReason reason) {
                                    outcome.set({std::move(reply), reason});
                                });
    return waitFor(outcome, std::move(s2cName), options);
}
