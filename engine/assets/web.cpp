/*
 * Loads URLs with curl on one background thread and calls back on the thread that calls
 * `Web::answer`. `webGetAll` puts a task in `running` and hands it to the `WebThread`, where a
 * `Transfer` works through its requests and brings each reply to the task's `arrived`.
 * `Web::answer`, to be called again and again, tells progress and passes the replies to `deliver`.
 * The first failed request ends its task, and the requests after it are never sent. Both threads
 * share the `State`, and an abort reaches the web thread through its atomic flag.
 */
#include "engine/assets/web.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/base/arrivals.h"
#include "engine/base/errands.h"
#include "engine/base/log.h"

// Requests that follow each other. The web thread reads them; what calls back belongs to the main thread.
struct WebTask::State {
    std::vector<WebRequest> requests;
    // Index of the request being loaded, set by the web thread. It can be ahead of `answered`,
    // which counts the replies already delivered.
    std::atomic<std::size_t> current = 0;
    std::atomic<float> progress = 0;  // of the current one
    std::atomic<bool> aborted = false;

    Lifeline line;
    std::function<void(const WebReply&)> answer;
    Arrivals<WebReply> arrived;
    std::size_t answered = 0;
    // The last progress passed on, so that the same value is not told twice in a row.
    float toldProgress = 0;
    bool ended = false;

    bool runs() const { return !ended && !aborted && line.holds(); }
};

namespace {

using TaskPtr = std::shared_ptr<WebTask::State>;

// Tasks in the order of their requests, touched only by the side that calls back, hence without a
// lock.
std::vector<TaskPtr> running;

// What calls back is freed here, so that it never is on the web thread.
void release(WebTask::State& task) {
    task.answer = nullptr;
    // Only the callback is cleared: the web thread may still be reading the other fields of the
    // request.
    for (WebRequest& request : task.requests) request.progress = nullptr;
}

void deliver(const TaskPtr& task, const WebReply& reply) {
    if (!task->runs()) return;
    const std::size_t index = task->answered++;
    auto& progress = task->requests[index].progress;
    if (progress && reply.ok()) progress(1);
    // The progress callback may have aborted the task or ended its owner, and after an abort there
    // is no `answer` left to call.
    if (!task->runs()) return;
    // Taken out for the call, so that an abort from inside it does not destroy the function that
    // is running.
    auto answer = std::move(task->answer);
    if (!reply.ok() || index + 1 == task->requests.size()) {
        // Set before the call, so that `isRunning` is already false inside the last answer. Of
        // three requests where the second fails, this happens at index 1.
        task->ended = true;
        release(*task);
    }
    answer(reply);
    if (task->runs()) task->answer = std::move(answer);
}

// One request after the other over the same handle, so that the connection stays.
class Transfer {
public:
    // Curl keeps the address of this object, so it must not move; `transfers_` therefore holds
    // pointers.
    Transfer(TaskPtr task, const Errand& errand)
        : task_(std::move(task)), errand_(errand), curl_(curl_easy_init()) {
        curl_easy_setopt(curl_, CURLOPT_PRIVATE, this);
        curl_easy_setopt(curl_, CURLOPT_ERRORBUFFER, errorText_);
        // Curl must not use signals for its timeouts when it runs beside other threads.
        curl_easy_setopt(curl_, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl_, CURLOPT_TCP_KEEPALIVE, 1L);
        curl_easy_setopt(curl_, CURLOPT_LOW_SPEED_LIMIT, 1L);  // a server that says nothing for so long
        curl_easy_setopt(curl_, CURLOPT_LOW_SPEED_TIME, 30L);
        curl_easy_setopt(curl_, CURLOPT_QUICK_EXIT, 1L);  // an end waits for no name server
        curl_easy_setopt(curl_, CURLOPT_PROTOCOLS_STR, "http,https,file");
        curl_easy_setopt(curl_, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl_, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(curl_, CURLOPT_WRITEDATA, this);
        curl_easy_setopt(
            curl_, CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, void* self) {
                // Any count other than `size` makes curl end the transfer with a write error.
                return static_cast<Transfer*>(self)->take({data, size}) ? size : 0;
            });
        curl_easy_setopt(curl_, CURLOPT_NOPROGRESS, 0L);
        curl_easy_setopt(curl_, CURLOPT_XFERINFODATA, this);
        curl_easy_setopt(
            curl_, CURLOPT_XFERINFOFUNCTION,
            +[](void* self, curl_off_t whole, curl_off_t loaded, curl_off_t, curl_off_t) -> int {
                WebTask::State& task = *static_cast<Transfer*>(self)->task_;
                // The whole is 0 while the length is unknown; the progress then stays where it
                // was.
                if (whole > 0) task.progress = static_cast<float>(loaded) / static_cast<float>(whole);
                // Anything but 0 makes curl stop the transfer.
                return task.aborted;
            });
        prepare();
    }

    ~Transfer() {
        closeFile();
        // Still named only if the body never reached its place, so no half-written file stays
        // behind.
        if (!sideFile_.empty()) std::remove(sideFile_.c_str());
        curl_easy_cleanup(curl_);
    }

    CURL* curl() const { return curl_; }
    bool isAborted() const { return task_->aborted; }

    // Tells how the request ended; true when another one follows.
    bool finish(CURLcode result) {
        WebReply reply = makeReply(result);
        // Worked out before `reply` is moved away.
        bool more = reply.ok() && index_ + 1 < task_->requests.size();
        task_->arrived.bring(std::move(reply));
        if (more) {
            ++index_;
            prepare();
        }
        return more;
    }

private:
    const WebRequest& request() const { return task_->requests[index_]; }

    void prepare() {
        curl_easy_setopt(curl_, CURLOPT_URL, request().url.c_str());
        const bool secure = request().url.starts_with("https:");  // and it stays so wherever it is sent on
        curl_easy_setopt(curl_, CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
        // Curl counts in milliseconds: 30 becomes 30000, and 0 means no limit.
        curl_easy_setopt(curl_, CURLOPT_TIMEOUT_MS, static_cast<long>(request().timeout * 1000));
        errorText_[0] = 0;
        ownError_.clear();
        body_.clear();
        received_ = 0;
        task_->progress = 0;
        task_->current = index_;
    }

    // Returns false so that callers can return it directly. Its text goes before that of curl in
    // `makeReply`.
    bool fail(std::string text) {
        ownError_ = std::move(text);
        return false;
    }

    bool isHttpError() const { return status() >= 400; }
    long status() const {
        long status = 0;
        curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
        return status;
    }

    bool take(std::string_view part) {
        // Counted before anything is stored: with a limit of 1000, a second part of 600 makes 1200
        // and is refused. A limit of 0 or less means none.
        received_ += static_cast<std::int64_t>(part.size());
        if (request().largest > 0 && received_ > request().largest)
            return fail(fmt::format("longer than {} bytes", request().largest));
        // The body of an HTTP error goes to memory even if a file was asked for, so the caller can
        // read it and the target stays untouched.
        if (request().toFile.empty() || isHttpError()) {
            body_ += part;
            return true;
        }
        return onDisk((file_ || openFile()) &&
                      std::fwrite(part.data(), 1, part.size(), file_) == part.size());
    }

    // Remembers whether the disk was at fault, which `makeReply` needs to tell `Disk` from
    // `Network`.
    bool onDisk(bool written) {
        diskFailed_ = !written;
        return written;
    }

    bool openFile() {
        static std::atomic<unsigned> number = 0;
        const Files::Path& target = request().toFile;
        if (!Files::createFolders(target.parent_path()))
            return fail("no folder " + target.parent_path().string());
        // The number keeps two transfers to the same target apart, as in `a.png.1.part` and
        // `a.png.2.part`. Lying beside the target, the file can be renamed without being copied to
        // another disk.
        sideFile_ = fmt::format("{}.{}.part", target.string(), ++number);
        file_ = std::fopen(sideFile_.c_str(), "wb");
        return file_ || fail("can't write " + sideFile_);
    }

    // The result counts, because buffered bytes may fail to be written only now. A second call
    // finds no file and succeeds.
    bool closeFile() { return !file_ || std::fclose(std::exchange(file_, nullptr)) == 0; }

    // The body takes its place only when all of it is there.
    bool keepFile() {
        if (!file_ && !openFile()) return false;  // an empty one
        if (!closeFile() || std::rename(sideFile_.c_str(), request().toFile.c_str()) != 0)
            return fail("can't write " + request().toFile.string());
        // Otherwise the destructor would try to remove a file that has already been moved.
        sideFile_.clear();
        return true;
    }

    WebReply makeReply(CURLcode result) {
        WebReply reply;
        reply.status = static_cast<int>(status());
        // For curl a 404 is a success, so the status is checked separately.
        if (result == CURLE_OK && isHttpError()) {
            reply.error = WebError::Http;
            reply.errorText = fmt::format("HTTP status {}", reply.status);
        } else if (result != CURLE_OK || (!request().toFile.empty() && !onDisk(keepFile()))) {
            reply.error = diskFailed_ ? WebError::Disk : WebError::Network;
            reply.errorText = !ownError_.empty() ? ownError_
                              : errorText_[0]    ? errorText_
                                                 : curl_easy_strerror(result);
        }
        reply.body = std::move(body_);
        return reply;
    }

    TaskPtr task_;
    Errand errand_;
    std::size_t index_ = 0;
    CURL* curl_;
    char errorText_[CURL_ERROR_SIZE] = {};
    std::string ownError_, body_, sideFile_;
    std::int64_t received_ = 0;
    std::FILE* file_ = nullptr;
    bool diskFailed_ = false;
};

// All transfers run on one thread, which ends with the program.
class WebThread {
public:
    WebThread()
        : curl_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())), thread_([this] { run(); }) {}
    ~WebThread() {
        ends_ = true;
        wake();
        // The thread still uses `curl_` until it has ended, so the cleanup comes after the join.
        thread_.join();
        curl_multi_cleanup(curl_);
    }

    void start(TaskPtr task) {
        std::lock_guard guard(lock_);
        fresh_.push_back({std::move(task), Errand()});
        wake();
    }
    // May be called from other threads. If the web thread is not waiting just then, its next poll
    // returns at once.
    void wake() { curl_multi_wakeup(curl_); }

private:
    void run() {
        while (!ends_) {
            for (const auto& [task, errand] : takeFresh()) {
                auto& transfer = transfers_.emplace_back(std::make_unique<Transfer>(task, errand));
                curl_multi_add_handle(curl_, transfer->curl());
            }
            int active = 0;
            curl_multi_perform(curl_, &active);
            bool more = finishTransfers();
            // Removing the handle is part of the condition, so that it has left `curl_` before the
            // destructor frees it.
            std::erase_if(transfers_,
                          [this](auto& transfer) { return transfer->isAborted() && drop(*transfer); });
            // Skipped when a next request was just added, so that it starts without delay.
            // Otherwise it sleeps until there is traffic, a wake or a second has passed.
            if (!more) curl_multi_poll(curl_, nullptr, 0, 1000, nullptr);
        }
        for (auto& transfer : transfers_) drop(*transfer);
        transfers_.clear();
    }

    std::vector<std::pair<TaskPtr, Errand>> takeFresh() {
        std::lock_guard guard(lock_);
        // Takes the whole list at once, so the lock is not held while transfers are set up.
        return std::exchange(fresh_, {});
    }

    bool finishTransfers() {
        bool more = false;
        for (int left = 0; CURLMsg* message = curl_multi_info_read(curl_, &left);) {
            if (message->msg != CURLMSG_DONE) continue;
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            // Copied first, since curl's message is no longer valid once the handle is removed.
            CURLcode result = message->data.result;
            // A handle has to be removed before it can be added again for the next request.
            drop(*transfer);
            if (transfer->finish(result)) {
                curl_multi_add_handle(curl_, transfer->curl());
                more = true;
            } else {
                std::erase_if(transfers_, [=](auto& one) { return one.get() == transfer; });
            }
        }
        return more;
    }

    bool drop(Transfer& transfer) { return curl_multi_remove_handle(curl_, transfer.curl()) == CURLM_OK; }

    CURLM* curl_;
    std::mutex lock_;
    std::vector<std::pair<TaskPtr, Errand>> fresh_;
    std::atomic<bool> ends_ = false;
    std::vector<std::unique_ptr<Transfer>> transfers_;
    // Declared last: it starts running at once and uses all the members above.
    std::thread thread_;
};

WebThread& webThread() {
    // Made at the first use, so a program that asks for nothing starts no thread.
    static WebThread only;
    return only;
}

}  // namespace

WebTask webGetAll(const Owner& owner, std::vector<WebRequest> requests,
                  std::function<void(const WebReply&)> answer) {
    if (requests.empty()) return {};
    auto task = std::make_shared<WebTask::State>();
    task->requests = std::move(requests);
    task->line = owner;
    task->answer = std::move(answer);
    running.push_back(task);
    // Comes after all fields are set, because from here on the web thread reads them.
    webThread().start(task);
    return WebTask(std::move(task));
}

WebTask webGet(const Owner& owner, WebRequest request, std::function<void(const WebReply&)> answer) {
    std::vector<WebRequest> one;
    one.push_back(std::move(request));
    return webGetAll(owner, std::move(one), std::move(answer));
}

void WebTask::abort() {
    if (!state_ || state_->ended) return;
    state_->aborted = true;
    release(*state_);
    // Without this the web thread might notice the abort only when its wait of up to a second is
    // over.
    webThread().wake();
}

bool WebTask::isRunning() const { return state_ && state_->runs(); }

// In the order in which they were asked for, whichever came first.
void Web::answer() {
    // Goes by index and asks for the size each time, because a callback may add tasks to `running`
    // and so move its elements.
    for (std::size_t i = 0; i < running.size(); ++i) {
        // A copy, which keeps the task alive even if a callback empties `running`.
        TaskPtr task = running[i];
        float progress = task->progress;
        // Copied too, as an abort inside the callback clears the original.
        auto tell = task->requests[task->current].progress;
        if (!task->runs()) WebTask(task).abort();
        else if (tell && progress != std::exchange(task->toldProgress, progress)) tell(progress);
        while (const auto reply = task->arrived.take()) deliver(task, *reply);
    }
    std::erase_if(running, [](const TaskPtr& task) { return !task->runs(); });
}

void Web::abortAll() {
    // The list is emptied first, so the loop has its own copy, whatever the freeing of the
    // callbacks sets off.
    for (const TaskPtr& task : std::exchange(running, {})) WebTask(task).abort();
}
