#pragma once

#include <deque>
#include <functional>
#include <thread>
#include <vector>

#include <asio.hpp>  // after the standard headers: it adapts to what they define

// Ports of this machine, served on a thread of its own. Each connection is one run of `serve`, top to bottom;
// a failed read or write throws and so ends it, and the end of the listener ends them all.
class Listener {
public:
    using Serve = std::function<asio::awaitable<void>(asio::ip::tcp::socket)>;

    // Port 0 is any free one. Throws when a port is taken.
    Listener(const std::vector<int>& ports, Serve serve);
    ~Listener();

    int port() const { return port_; }
    void run(const std::function<void()>& action);  // on its thread; returns when it is done

    // In between, new connections are refused, and the ports stay its own.
    void stopListening();
    void listen();

private:
    Serve serve_;
    asio::io_context io_{1};
    std::deque<asio::ip::tcp::acceptor> acceptors_;
    bool listening_ = false;
    int port_ = 0;
    std::thread thread_;
};

asio::awaitable<void> pause(double seconds);
