#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/entity.h"
#include "engine/base/files.h"

enum class WebError { None, Network, Http, Disk };  // Network: also a time-out

struct WebReply {
    WebError error = WebError::None;
    int status = 0;         // of HTTP
    std::string errorText;  // empty on success
    std::string body;       // empty when it went to a file
    bool ok() const { return error == WebError::None; }
};

struct WebRequest {
    std::string url;                       // http, https or file
    Files::Path toFile;                    // when set, the body goes there: all of it or nothing
    double timeout = 60;                   // seconds for all of it; 0: as long as something comes
    std::int64_t largest = 0;              // bytes of a body; a longer one is a network error; 0: any
    std::function<void(double)> progress;  // 0 to 1
};

// The handle of a running request. Requests to one host share connections that stay open.
class WebTask {
public:
    void abort();  // no answer comes any more
    bool isRunning() const;

    struct State;
    WebTask() = default;
    explicit WebTask(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};

// Fetches in the background; answers once, on the main thread, never inside this call. Ends with its owner.
WebTask webGet(const Owner& owner, WebRequest request, std::function<void(const WebReply&)> answer);

// Fetches them one after the other over one connection, without waiting for a frame in between: thousands of
// small files. Answers once for each, in order; the first that fails is the last. `timeout` counts for each
// by itself.
WebTask webGetAll(const Owner& owner, std::vector<WebRequest> requests,
                  std::function<void(const WebReply&)> answer);

// For App
namespace Web {
void answer();  // tells of progress and replies, and ends the requests whose owner is gone
void abortAll();
}  // namespace Web
