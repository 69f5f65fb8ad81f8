/*
 * Runs one TCP or TLS connection on a thread of its own. The constructor starts lookup and
 * connecting, and the result comes through onConnected; after success startReading() must be
 * called before send(). Calls from outside post their work to the connection's io_context, so its
 * sockets, write queue and timer need no locks. Received packages go the other way through a queue
 * that take() empties, and callbacks run on the connection's thread.
 */
#include "game/net/pomelo/transporter.h"

#include <netdb.h>

#include <array>
#include <asio.hpp>
#include <asio/ssl.hpp>
#include <atomic>
#include <deque>
#include <thread>

#include "engine/base/arrivals.h"
#include "engine/base/errands.h"
#include "game/net/pomelo/certificates.h"

namespace pomelo {

namespace {

using asio::ip::tcp;
using Clock = std::chrono::steady_clock;

// Holds either an address or an error that says why there is none.
struct Lookup {
    std::optional<asio::ip::address_v4> address;
    ConnectError error;
};

Lookup lookUp(const std::string& host) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (int failure = getaddrinfo(host.c_str(), nullptr, &wanted, &found))
        return {{}, {101, gai_strerror(failure)}};
    // Frees the list on both ways out below. It is made only after success, since a failed lookup
    // leaves no list to free.
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> answers(found, freeaddrinfo);
    // The first IPv4 answer wins; others are passed over, so a host with IPv6 addresses only ends
    // in error 102.
    for (const addrinfo* one = found; one; one = one->ai_next)
        if (one->ai_family == AF_INET) {
            auto* address = reinterpret_cast<const sockaddr_in*>(one->ai_addr);
            // The system keeps the address in network byte order, while address_v4 takes a number
            // in the host's order.
            return {asio::ip::address_v4(ntohl(address->sin_addr.s_addr)), {}};
        }
    return {{}, {102, "can not parse host : " + host}};
}

}  // namespace

// All members but the queue belong to the connection's thread, which runs `io`.
struct Transporter::Connection {
    static constexpr std::size_t BufferSize = 1024;
    static constexpr std::size_t MostQueuedBytes = 64 << 20;  // a peer that floods the game is cut off

    ConnectionOptions options;
    std::function<void(ConnectError)> onConnected;
    std::function<void()> onDisconnect;

    // Shared with the lookup thread, which may still post its answer after the connection is
    // destroyed.
    std::shared_ptr<asio::io_context> io = std::make_shared<asio::io_context>(1);
    // Keeps run() from returning while nothing is pending, such as during the lookup or between
    // connecting and startReading().
    asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(*io);
    tcp::socket socket{*io};
    std::optional<asio::ssl::context> tlsContext;
    // Refers to the socket and is made from the context, so it is declared after both and
    // destroyed before them.
    std::optional<asio::ssl::stream<tcp::socket&>> tls;

    std::array<char, BufferSize> buffer;
    PackageProtocol framing;
    std::deque<std::string> toWrite;
    asio::steady_timer heartbeat{*io};
    Clock::time_point lastTime;

    Arrivals<Package> seqReceiveMsg;
    // Atomic because the connection's thread adds to it while take() subtracts on the caller's.
    std::atomic<std::size_t> queuedBytes = 0;

    std::optional<Errand> connecting = Errand();
    std::optional<ConnectionEnd> end;  // once it reads

    std::thread thread;

    ~Connection() {
        asio::post(*io, [this] { io->stop(); });  // after what was sent before
        // The handlers use this object's members, so the thread must have ended before they are
        // destroyed.
        thread.join();
    }

    // A lookup can take as long as it likes, so it has a thread that nobody waits for. It keeps `io` alive,
    // but the answer is only heard while the connection still runs.
    void lookUpAndConnect(const std::string& host, int port) {
        std::thread([this, host, port, io = io] {
            // The lookup runs here, in the capture, before anything is posted. `this` is used only
            // inside the handler, which never runs once `io` has stopped.
            asio::post(*io, [this, port, found = lookUp(host)] {
                if (!found.address) return report(found.error);
                connect({*found.address, static_cast<std::uint16_t>(port)});
            });
        }).detach();
    }

    void connect(const tcp::endpoint& peer) {
        socket.async_connect(peer, [this](asio::error_code failure) {
            if (failure) return finishConnect(failure);
            // Passing the error code keeps a failure from throwing; its value is not looked at, as
            // the connection works without the option too.
            socket.set_option(tcp::no_delay(true), failure);
            if (!options.UseTLS) return finishConnect({});
            // The context has to be configured first, because a stream takes over its settings
            // when it is made.
            ValidateServerCertificate(tlsContext.emplace(asio::ssl::context::tls_client), options);
            tls.emplace(socket, *tlsContext);
            // Both names must be set before the handshake: the first tells the server which host
            // is wanted, the second is the name its certificate has to match.
            SSL_set_tlsext_host_name(tls->native_handle(), options.CATargetHost.c_str());
            SSL_set1_host(tls->native_handle(), options.CATargetHost.c_str());
            tls->async_handshake(asio::ssl::stream_base::client,
                                 [this](asio::error_code failure) { finishConnect(failure); });
        });
    }

    void finishConnect(asio::error_code failure) {
        report(failure ? ConnectError{103, failure.message()} : ConnectError{});
    }

    void report(const ConnectError& error) {
        onConnected(error);
        connecting.reset();
    }

    // The two streams have different types, so the callers pass generic lambdas that are compiled
    // once for each.
    template <class Use>
    void withStream(Use use) {
        if (tls) use(*tls);
        else use(socket);
    }

    void read() {
        withStream([this](auto& stream) {
            stream.async_read_some(asio::buffer(buffer), [this](asio::error_code failure, std::size_t size) {
                // Closing the socket also ends a pending read with an error, and lose() then does
                // nothing the second time.
                if (failure) return lose();
                // One read can complete several packages or none; the framing keeps an unfinished
                // one for the next read.
                framing.decode({buffer.data(), size}, [this](Package package) { queue(std::move(package)); });
                // queue() may have closed the connection, in which case no further read is
                // started.
                if (socket.is_open()) read();
            });
        });
    }

    void queue(Package package) {
        // Every package counts as a sign of life, not just heartbeats.
        lastTime = Clock::now();
        // It says no more than that, and those of minutes in the background would each take a step.
        if (package.type == PKG_HEARTBEAT) return end->handled();
        // Added before the package is handed over. Otherwise take() could subtract it first and
        // wrap the unsigned count around. The fixed part makes packages without a body count as
        // well.
        queuedBytes += sizeof(Package) + package.body.size();
        seqReceiveMsg.bring(std::move(package));
        end->handled();
        if (queuedBytes > MostQueuedBytes) lose();
    }

    void write(std::string package) {
        toWrite.push_back(std::move(package));
        // Only one write may run at a time, or packages would mix on the wire. A size of 1 means
        // that none is running; otherwise the running one goes on to this package when it is done.
        if (toWrite.size() == 1) writeNext();
    }

    void writeNext() {
        withStream([this](auto& stream) {
            // The buffer only points into the front string, which therefore stays in the queue
            // until the write has ended. Adding at the back of a deque doesn't move it.
            asio::async_write(stream, asio::buffer(toWrite.front()),
                              [this](asio::error_code failure, std::size_t) {
                                  if (failure) return;  // the reading side or the heartbeat finds the loss
                                  toWrite.pop_front();
                                  if (!toWrite.empty()) writeNext();
                              });
        });
    }

    // Sends a heartbeat after each interval and starts the next wait itself. With 30 seconds, a
    // check 30 seconds after the last package passes, and one more than 60 seconds after it closes
    // the connection.
    void beat(Clock::duration interval) {
        heartbeat.expires_after(interval);
        heartbeat.async_wait([this, interval](asio::error_code stopped) {
            if (stopped) return;
            if (Clock::now() - lastTime > 2 * interval) return lose();
            end->sent();
            write(PackageProtocol::encode(PKG_HEARTBEAT));
            beat(interval);
        });
    }

    void lose() {
        // Reading, the heartbeat and the queue limit can each report the loss, and this lets
        // onDisconnect run only once.
        if (!socket.is_open()) return;
        asio::error_code ignored;
        socket.close(ignored);
        heartbeat.cancel();
        onDisconnect();
        end->close();
    }
};

Transporter::Transporter(std::string host, int port, ConnectionOptions options,
                         std::function<void(ConnectError)> onConnected, std::function<void()> onDisconnect)
    : connection_(std::make_unique<Connection>()) {
    // Without a name to check, the certificate of any host at all would do.
    if (options.CATargetHost.empty()) options.CATargetHost = host;
    connection_->options = std::move(options);
    connection_->onConnected = std::move(onConnected);
    connection_->onDisconnect = std::move(onDisconnect);
    connection_->lookUpAndConnect(host, port);
    // Started last, when options and callbacks are in place. An answer from the lookup that comes
    // earlier waits in `io`.
    connection_->thread = std::thread([io = connection_->io] { io->run(); });
}

Transporter::~Transporter() = default;

void Transporter::startReading() {
    // The peer may already be gone; with an error code the calls then give an endpoint with port 0
    // instead of throwing.
    asio::error_code gone;
    const auto own = connection_->socket.local_endpoint(gone),
               peer = connection_->socket.remote_endpoint(gone);
    connection_->end.emplace(own.port(), peer.port());
    asio::post(*connection_->io, [c = connection_.get()] { c->read(); });
}

void Transporter::send(std::string package) {
    // PackageProtocol::encode() returns an empty string for a body that is too long, and nothing
    // is sent then.
    if (package.empty()) return;
    connection_->end->sent();
    // The raw pointer stays valid because the destructor joins the thread before the connection
    // goes away. The lambda is mutable so that it can move the package out.
    asio::post(*connection_->io, [c = connection_.get(), package = std::move(package)]() mutable {
        c->write(std::move(package));
    });
}

void Transporter::startHeartbeat(int seconds) {
    asio::post(*connection_->io, [c = connection_.get(), seconds] {
        // Silence is counted from now on, so time that passed before the heartbeat was agreed
        // can't end the connection.
        c->lastTime = Clock::now();
        c->beat(std::chrono::seconds(seconds));
    });
}

std::optional<Package> Transporter::take() {
    std::optional<Package> oldest = connection_->seqReceiveMsg.take();
    // Must subtract exactly what queue() added, or the count would drift away from what is really
    // waiting.
    if (oldest) connection_->queuedBytes -= sizeof(Package) + oldest->body.size();
    return oldest;
}

}  // namespace pomelo
