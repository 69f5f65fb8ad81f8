/*
 * Accepts connections on loopback ports and runs each as a coroutine on the one thread that the
 * constructor starts. Once that thread runs, the acceptors and `listening_` are touched only
 * there, which is why `listen` and `stopListening` go through `run`. A port is held by `reserve`
 * alone, so clients can be refused without losing it.
 */
#include "server/link/listener.h"

#include <future>

using asio::ip::tcp;

namespace {

void reserve(tcp::acceptor& acceptor, const tcp::endpoint& address) {
    acceptor.open(address.protocol());
    acceptor.set_option(tcp::acceptor::reuse_address(true));
    acceptor.bind(address);
}

asio::awaitable<void> accept(tcp::acceptor& acceptor, const Listener::Serve& serve) {
    for (;;) {
        asio::error_code failure;
        tcp::socket socket =
            co_await acceptor.async_accept(asio::redirect_error(asio::use_awaitable, failure));
        // Closing the acceptor aborts the wait; accepting on one that is only bound gives
        // invalid_argument. Both end the loop, and `listen` starts a new one.
        if (failure == asio::error::operation_aborted || failure == asio::error::invalid_argument) co_return;
        if (failure) {  // out of descriptors, for now
            co_await pause(0.1);
            continue;
        }
        socket.set_option(tcp::no_delay(true), failure);
        asio::co_spawn(acceptor.get_executor(), serve(std::move(socket)), asio::detached);
    }
}

}  // namespace

Listener::Listener(const std::vector<int>& ports, Serve serve) : serve_(std::move(serve)) {
    for (int port : ports) {
        tcp::acceptor& acceptor = acceptors_.emplace_back(io_);
        reserve(acceptor, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)});
        acceptor.listen();  // here, where a failure reaches the caller
        if (port_ == 0) port_ = acceptor.local_endpoint().port();
    }
    // The guard keeps `io_.run` from returning while nothing is pending, as after `stopListening`.
    // Started after the binding, since a failure there must not leave a running thread.
    thread_ = std::thread([this, work = asio::make_work_guard(io_)] { io_.run(); });
    listen();
}

Listener::~Listener() {
    io_.stop();
    thread_.join();
}

void Listener::run(const std::function<void()>& action) {
    // Rethrows what the action throws. Called on the listener's own thread, it would wait for
    // itself forever.
    asio::post(io_, std::packaged_task<void()>(action)).get();
}

void Listener::stopListening() {
    run([this] {
        listening_ = false;
        for (tcp::acceptor& acceptor : acceptors_) {
            // Read before the close, so that a port asked for as 0 is bound again under its real
            // number.
            const tcp::endpoint address = acceptor.local_endpoint();
            acceptor.close();
            reserve(acceptor, address);
        }
    });
}

void Listener::listen() {
    run([this] {
        if (std::exchange(listening_, true)) return;
        for (tcp::acceptor& acceptor : acceptors_) {
            acceptor.listen();
            asio::co_spawn(io_, accept(acceptor, serve_), asio::detached);
        }
    });
}

asio::awaitable<void> pause(double seconds) {
    asio::steady_timer timer(co_await asio::this_coro::executor);
    timer.expires_after(
        std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    co_await timer.async_wait(asio::use_awaitable);
}
