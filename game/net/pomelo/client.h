#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/entity.h"
#include "engine/base/json.h"
#include "engine/base/signal.h"
#include "engine/world/timer.h"
#include "game/net/pomelo/transporter.h"

namespace pomelo {

class Protocol;
struct Message;

enum class NetWorkState { CLOSED, CONNECTING, CONNECTED, DISCONNECTED, TIMEOUT, ERROR };

// One connection to a game server, from the lookup of its host to the end. Everything that it reports comes
// on the main thread, at most one package in each fixed step. Once closed it is done for: make a new one.
class PomeloClient : public Entity, public std::enable_shared_from_this<PomeloClient> {
public:
    using ReplyCallback = std::function<void(std::uint32_t id, const Json& reply)>;

    explicit PomeloClient(std::string clientType);
    ~PomeloClient() override;

    Signal<NetWorkState> NetWorkStateChangedEvent;
    Signal<int, std::string> OnExceptionEvent;  // 101 to 103: see ConnectError; 201: no handshake
    void ClearEventSubscribers();

    // Starts connecting; `connected` runs once the connection stands.
    void InitClient(std::string host, int port, std::function<void()> connected,
                    ConnectionOptions options = {});

    // Greets the server; messages can be sent from the moment it accepts.
    bool connect(std::function<void(const Json& user)> accepted, const Json& user = Json::object());
    bool IsConnect() const;

    // Returns the request's id, or 0 when the message can't be sent. There is no reply when the connection
    // ends.
    std::uint32_t request(std::string_view route, const Json& msg, ReplyCallback callback);
    void notify(std::string_view route, const Json& msg);

    // What the server sends by itself.
    void on(const std::string& route, const Owner& owner, std::function<void(const Json&)> handler);
    void removeEvent(const std::string& route, const Entity& owner);

    void disconnect();
    void TestDisconnectByPeer() { OnDisconnect(); }  // as if the server had closed the connection

    static constexpr double timeoutSec = 10;  // to connect in

private:
    friend class TranspotUpdate;
    void finishConnect(const ConnectError& error);
    void changeState(NetWorkState state);
    void processMessage(Message message);
    void OnDisconnect();

    std::string clientType_;
    NetWorkState netWorkState_ = NetWorkState::CLOSED;
    std::unique_ptr<Transporter> transporter_;  // until the connection stands
    std::unique_ptr<Protocol> protocol_;
    std::function<void()> connected_;
    std::unordered_map<std::uint32_t, ReplyCallback> callBackMap_;
    std::unordered_map<std::string, Signal<const Json&>> eventMap_;
    std::uint32_t reqId_ = 1;
    Timer timeoutTimer_;
    bool disposed_ = false;
};

}  // namespace pomelo
