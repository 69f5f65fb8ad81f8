#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "game/net/pomelo/package.h"

namespace pomelo {

struct ConnectionOptions {
    bool UseTLS = false;
    std::string CAThumbprint;  // SHA-1 of the pinned root certificate: 40 upper-case hexadecimal digits
    std::string CATargetHost;  // the server name to ask for, and the one that the pinned root must name
};

// Why a connection was not made.
struct ConnectError {
    int code = 0;  // 0: it stands; 101: lookup failed; 102: no IPv4 address; 103: TCP or TLS failed
    std::string text;
};

// One connection with a thread of its own, which looks up the host, connects, reads, cuts the stream into
// packages, writes and keeps the heartbeat. No call here waits for the peer. Both callbacks run on that
// thread, each at most once, and never after the destructor has returned.
class Transporter {
public:
    Transporter(std::string host, int port, ConnectionOptions options,
                std::function<void(ConnectError)> onConnected, std::function<void()> onDisconnect);
    ~Transporter();  // closes the connection; what the network doesn't take at once is lost

    void startReading();
    void send(std::string package);    // whole packages, in the order of the calls
    void startHeartbeat(int seconds);  // lost when nothing arrives for more than twice as long
    std::optional<Package> take();     // the oldest package that has come in

private:
    struct Connection;
    std::unique_ptr<Connection> connection_;
};

}  // namespace pomelo
