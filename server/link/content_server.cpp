/*
 * Serves files over HTTP from a coroutine for each connection, which answers one request after
 * another until a side hangs up. A request is cut down to its decoded path, noted, matched with a
 * planned fault and answered from the folder, with the fault spoiling the reply at the step it
 * concerns. `Running` holds all state; the list of requests has a lock, while the silent
 * connections are touched only on the listener's thread.
 */
#include "server/link/content_server.h"

#include <fmt/format.h>

#include <charconv>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>

#include "engine/base/errands.h"
#include "server/link/faults.h"
#include "server/link/listener.h"

namespace {

std::string decodePercents(std::string_view text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char code = 0;
        // Both characters must be hex digits: "%20" becomes a space, while "%2" at the end or
        // "%4x" stays as it is.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(text.data() + i + 1, text.data() + i + 3, code, 16).ptr == text.data() + i + 3) {
            out.push_back(static_cast<char>(code));
            i += 2;
        } else out.push_back(text[i]);
    }
    return out;
}

}  // namespace

// Lives on the heap behind a pointer, as the listener's callback keeps `this`, which must not
// move.
struct ContentServer::Running {
    Running(std::filesystem::path folder, int port, std::string below)
        : folder_(std::move(folder)),
          below_(std::move(below)),
          listener_({port}, [this](asio::ip::tcp::socket socket) { return serve(std::move(socket)); }) {}

    asio::awaitable<void> serve(asio::ip::tcp::socket socket);
    asio::awaitable<void> beSilent(asio::ip::tcp::socket& socket);
    std::optional<std::string> read(std::string_view path) const;

    std::filesystem::path folder_;
    std::string below_;
    std::mutex lock_;
    std::vector<std::string> requests_;
    Faults<Fault> faults_;
    std::map<asio::ip::tcp::socket*, Errand> silent_;  // on the listener's thread
    // Last, so that it is built after all that `serve` uses and destroyed before it.
    Listener listener_;
};

ContentServer::ContentServer(std::filesystem::path folder, int port, std::string below)
    : running_(std::make_unique<Running>(std::move(folder), port, std::move(below))) {}
// Defined here because `Running` is complete only in this file, and deleting it needs that.
ContentServer::~ContentServer() = default;

int ContentServer::port() const { return running_->listener_.port(); }

void ContentServer::misbehave(Fault fault, std::string ending, int times) {
    running_->faults_.plan(fault, std::move(ending), times);
}

void ContentServer::hangUp() {
    running_->listener_.run([this] {
        // The map is emptied before any socket closes, so a `Listed` that goes away as a result
        // can't erase from the map being walked through.
        for (auto& [socket, unanswered] : std::exchange(running_->silent_, {})) socket->close();
    });
}

// Until one of both hangs up, which throws. The client has the head by then, or it might ask again by itself.
asio::awaitable<void> ContentServer::Running::beSilent(asio::ip::tcp::socket& socket) {
    // Takes the socket off the list however the coroutine ends, by an exception too; otherwise
    // `hangUp` would find a pointer to a socket that is gone.
    struct Listed {
        std::map<asio::ip::tcp::socket*, Errand>& all;
        asio::ip::tcp::socket* own;
        ~Listed() { all.erase(own); }
    } listed{silent_, &socket};
    // Promises one byte of body that isn't sent, which keeps the client waiting.
    const std::string_view head = "HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\n";
    co_await asio::async_write(socket, asio::buffer(head), asio::use_awaitable);
    silent_.emplace(&socket, Errand::neverDone());
    char more;  // which never comes
    co_await asio::async_read(socket, asio::buffer(&more, 1), asio::use_awaitable);
}

std::vector<std::string> ContentServer::requests() const {
    std::lock_guard guard(running_->lock_);
    return running_->requests_;
}

std::optional<std::string> ContentServer::Running::read(std::string_view path) const {
    if (!path.starts_with(below_)) return {};
    // `relative_path` drops leading slashes, as joining an absolute path would replace `folder_`.
    // After normalizing, ".." can stand only at the front, so a look at the first part is enough:
    // "a/../../b" becomes "../b" and is refused.
    auto relative = std::filesystem::path(path.substr(below_.size())).relative_path().lexically_normal();
    if (relative.empty() || *relative.begin() == "..") return {};
    auto file = folder_ / relative;
    std::error_code failure;
    auto size = std::filesystem::file_size(file, failure);
    if (failure) return {};
    std::string content(size, '\0');
    std::ifstream in(file, std::ios::binary);
    in.read(content.data(), static_cast<std::streamsize>(size));
    // A file that got shorter since its size was taken fails to read in full and counts as not
    // found.
    return in ? std::optional(std::move(content)) : std::nullopt;
}

asio::awaitable<void> ContentServer::Running::serve(asio::ip::tcp::socket socket) {
    constexpr std::size_t longestRequest = 64 * 1024;
    std::string received;
    for (;;) {
        // Throws when the client hangs up or the head outgrows the limit, which ends the loop and
        // the connection.
        std::size_t size = co_await asio::async_read_until(
            socket, asio::dynamic_buffer(received, longestRequest), "\r\n\r\n", asio::use_awaitable);
        // "GET /path?query HTTP/1.1"
        std::string line = received.substr(0, received.find('\r'));
        bool closes = received.substr(0, size).find("Connection: close") != std::string::npos;
        // Only this head is removed, as the buffer may already hold the start of the next request.
        received.erase(0, size);
        std::size_t start = line.find(' ') + 1;
        // "GET /a%20b?v=1 HTTP/1.1" gives "/a b": the query is cut off before decoding, so an
        // encoded question mark stays part of the path.
        std::string path =
            decodePercents(std::string_view(line).substr(start, line.find_first_of(" ?", start) - start));

        {
            // In a block of its own, so that the lock is released before the next `co_await`.
            std::lock_guard guard(lock_);
            requests_.push_back(path);
        }
        auto fault = faults_.next(path);
        if (fault == Fault::Silence) co_await beSilent(socket);
        auto body = fault == Fault::NotFound ? std::nullopt : read(path);
        // Written before the body is emptied or cut: HEAD reports the file's true length, and a
        // cut-off body of 10 bytes announces 10 but sends 5.
        std::string head = fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\n\r\n",
                                       body ? "200 OK" : "404 Not Found", body ? body->size() : 0);
        if (!body || line.starts_with("HEAD ")) body = "";
        // The mask lies between 1 and 255 and is never 0, so each byte really changes: after 3
        // requests it is 4. The length stays the same.
        if (fault == Fault::WrongBytes)
            for (const char damage = char(1 + requests_.size() % 255); char& byte : *body) byte ^= damage;
        if (fault == Fault::CutOff) body->resize(body->size() / 2);

        std::array<asio::const_buffer, 2> reply{asio::buffer(head), asio::buffer(*body)};
        co_await asio::async_write(socket, reply, asio::use_awaitable);
        if (closes || fault == Fault::CutOff) co_return;
    }
}
