/*
 * Accepts connections on loopback ports, each port in a coroutine that owns its acceptor and
 * borrows `serve_`, and runs every connection as a further coroutine on one thread, which the
 * destructor stops and joins.
 */
#include "server/listener.h"

using asio::ip::tcp;

namespace {

asio::awaitable<void> accept(tcp::acceptor acceptor, const Listener::Serve& serve) {
    for (;;) {
        tcp::socket socket = co_await acceptor.async_accept(asio::use_awaitable);
        socket.set_option(tcp::no_delay(true));
        asio::co_spawn(acceptor.get_executor(), serve(std::move(socket)), asio::detached);
    }
}

}  // namespace

Listener::Listener(const std::vector<int>& ports, Serve serve) : serve_(std::move(serve)) {
    for (int port : ports) {
        tcp::acceptor acceptor(io_, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)});
        if (port_ == 0) port_ = acceptor.local_endpoint().port();
        asio::co_spawn(io_, accept(std::move(acceptor), serve_), asio::detached);
    }
    // Started last: with no accept pending, `io_.run` would return at once and the thread would
    // end.
    thread_ = std::thread([this] { io_.run(); });
}

Listener::~Listener() {
    io_.stop();
    thread_.join();
}

asio::awaitable<void> pause(double seconds) {
    asio::steady_timer timer(co_await asio::this_coro::executor);
    timer.expires_after(
        std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    co_await timer.async_wait(asio::use_awaitable);
}
