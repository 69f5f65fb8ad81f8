#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/errands.h"
#include "server/link/listener.h"

// The connection of one player, over TCP or TLS.
class Session : public std::enable_shared_from_this<Session> {
public:
    virtual ~Session() = default;

    std::string playerId;  // empty until the login
    bool silent = false;   // takes all, answers nothing
    std::optional<ConnectionEnd> end;

    // The request that ended the player's account, and its answer, which may have been lost.
    struct {
        std::string route, answer;
    } farewell;

    // Writes one package after the other, without waiting for the peer.
    void send(std::string package) {
        if (silent || closing_) return;
        end->sent();
        toWrite_.push_back(std::move(package));
        if (toWrite_.size() == 1) asio::co_spawn(executor(), writeAll(shared_from_this()), asio::detached);
    }

    virtual asio::any_io_executor executor() = 0;
    virtual asio::awaitable<std::size_t> read(asio::mutable_buffer into) = 0;
    virtual void close() = 0;

    // With its last answers written; what else has come in by then doesn't count.
    void closeWhenWritten() {
        closing_ = true;
        if (toWrite_.empty()) close();
    }
    bool isClosing() const { return closing_; }

private:
    virtual asio::awaitable<void> write(asio::const_buffer bytes) = 0;

    static asio::awaitable<void> writeAll(std::shared_ptr<Session> self) {
        while (!self->toWrite_.empty()) {
            co_await self->write(asio::buffer(self->toWrite_.front()));
            self->toWrite_.pop_front();
        }
        if (self->closing_) self->close();
    }

    std::deque<std::string> toWrite_;
    bool closing_ = false;
};

template <class Stream>
class StreamSession : public Session {
public:
    template <class... Args>
    explicit StreamSession(Args&&... args) : stream(std::forward<Args>(args)...) {}

    Stream stream;

    asio::any_io_executor executor() override { return stream.get_executor(); }
    asio::awaitable<std::size_t> read(asio::mutable_buffer into) override {
        asio::error_code failure;
        const std::size_t size =
            co_await stream.async_read_some(into, asio::redirect_error(asio::use_awaitable, failure));
        if (!failure) co_return size;
        close();
        throw asio::system_error(failure);
    }
    void close() override {
        end->close();
        asio::error_code ignored;
        stream.lowest_layer().close(ignored);
    }

private:
    asio::awaitable<void> write(asio::const_buffer bytes) override {
        co_await asio::async_write(stream, bytes, asio::use_awaitable);
    }
};
