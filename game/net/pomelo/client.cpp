/*
 * Takes one connection from connecting to its end. A Transporter connects and reports back through
 * the main thread; `finishConnect` hands it to a Protocol, `connect` starts the handshake, and
 * from then on a component steps the protocol. Replies find their callback by request id, pushes
 * their listeners by route. `disposed_` marks the end, after which late reports are ignored.
 */
#include "game/net/pomelo/client.h"

#include "engine/app.h"
#include "engine/base/log.h"
#include "engine/world/object.h"
#include "game/net/pomelo/protocol.h"

namespace pomelo {

namespace {

std::string_view nameOf(NetWorkState state) {
    // In the order of the enum, whose value is the index: TIMEOUT is 4. A new state needs its name
    // at the same place.
    constexpr std::string_view names[] = {"CLOSED",       "CONNECTING", "CONNECTED",
                                          "DISCONNECTED", "TIMEOUT",    "ERROR"};
    return names[static_cast<int>(state)];
}

}  // namespace

// Hands the client one package in each fixed step, and goes with it.
class TranspotUpdate : public Component {
public:
    std::weak_ptr<PomeloClient> client;

    void fixedUpdate() override {
        auto current = client.lock();  // a reply may drop the client while it is being handled
        if (!current || current->disposed_) return object().destroy();
        current->protocol_->step();
    }
};

PomeloClient::PomeloClient(std::string clientType) : clientType_(std::move(clientType)) {}
// Defined here because Protocol is an incomplete type in the header, and a unique_ptr needs the
// whole type to delete it.
PomeloClient::~PomeloClient() = default;

void PomeloClient::InitClient(std::string host, int port, std::function<void()> connected,
                              ConnectionOptions options) {
    changeState(NetWorkState::CONNECTING);
    connected_ = std::move(connected);

    // What the connection's thread reports is looked at on the main thread, if the client is still in use
    // then.
    auto report = [client = weak_from_this()](auto action) {
        App::post([client, action] {
            if (auto self = client.lock(); self && !self->disposed_) action(*self);
        });
    };
    transporter_ = std::make_unique<Transporter>(
        std::move(host), port, std::move(options),
        [report](ConnectError error) { report([error](PomeloClient& self) { self.finishConnect(error); }); },
        [report] { report([](PomeloClient& self) { self.OnDisconnect(); }); });

    // Isn't cancelled when the connection succeeds; the check of the state makes it harmless then.
    // It doesn't limit the handshake, which comes after CONNECTED.
    timeoutTimer_ = after(*this, timeoutSec, [this] {
        if (netWorkState_ != NetWorkState::CONNECTING) return;
        changeState(NetWorkState::TIMEOUT);
        disconnect();
    });
}

void PomeloClient::finishConnect(const ConnectError& error) {
    if (error.code != 0) {
        changeState(NetWorkState::ERROR);
        // Listeners are told before the client closes, as `disconnect` itself reports nothing.
        OnExceptionEvent(error.code, error.text);
        return disconnect();
    }
    protocol_ = std::make_unique<Protocol>(
        std::move(transporter_),
        Protocol::Listener{[this](Message message) { processMessage(std::move(message)); },
                           [this] { OnDisconnect(); }});
    changeState(NetWorkState::CONNECTED);
    // Runs last, when protocol and state are set, because it may call `connect` right away.
    if (connected_) std::exchange(connected_, {})();
}

bool PomeloClient::connect(std::function<void(const Json&)> accepted, const Json& user) {
    if (disposed_ || !protocol_) {
        OnExceptionEvent(201, "there is no connection to send the handshake on");
        return false;
    }
    Object& socket = Object::create("Socket");
    // The connection outlasts a change of scene, so the object that steps it must too.
    socket.keepAcrossScenes();
    socket.add<TranspotUpdate>().client = weak_from_this();
    protocol_->start(clientType_, user, std::move(accepted));
    return true;
}

bool PomeloClient::IsConnect() const { return protocol_ && protocol_->state() == ProtocolState::working; }

std::uint32_t PomeloClient::request(std::string_view route, const Json& msg, ReplyCallback callback) {
    // The callback is kept only after this check, so for a message that the protocol rejects it
    // never runs.
    if (protocol_ && !protocol_->send(route, reqId_, msg)) {
        const bool tooLong = route.size() > MessageProtocol::MSG_Route_Limit;
        logError("[PomeloClient] {} {}",
                 tooLong ? "Route is too long!" : "A required field is missing:", route);
        return 0;
    }
    callBackMap_[reqId_] = std::move(callback);
    // Ids start at 1, which leaves 0 free to mean failure here and a message without a reply in
    // `notify`.
    return reqId_++;
}

void PomeloClient::notify(std::string_view route, const Json& msg) {
    if (protocol_) protocol_->send(route, 0, msg);
}

void PomeloClient::on(const std::string& route, const Owner& owner,
                      std::function<void(const Json&)> handler) {
    eventMap_[route].listen(owner, std::move(handler));
}

void PomeloClient::removeEvent(const std::string& route, const Entity& owner) {
    eventMap_[route].unlisten(owner);
}

void PomeloClient::processMessage(Message message) {
    if (message.type == MSG_PUSH) {
        auto handlers = eventMap_.find(message.route);
        // Calls a copy of the signal, since a listener may disconnect and so clear the map. A
        // reply's callback is likewise taken out of its map before it runs, and a reply with an
        // unknown id is dropped.
        if (handlers != eventMap_.end()) Signal(handlers->second)(message.data);
    } else if (auto callback = callBackMap_.extract(message.id)) callback.mapped()(message.id, message.data);
}

void PomeloClient::changeState(NetWorkState state) {
    netWorkState_ = state;
    logInfo("[PomeloClient] NetWorkChanged : {}", nameOf(state));
    // The state itself changes at once, but listeners hear of it later, with the value captured
    // here. They hear it even if the client has closed meanwhile, as long as it still exists and
    // they haven't been cleared.
    App::post([client = weak_from_this(), state] {
        if (auto self = client.lock()) self->NetWorkStateChangedEvent(state);
    });
}

void PomeloClient::ClearEventSubscribers() {
    NetWorkStateChangedEvent.clear();
    OnExceptionEvent.clear();
}

void PomeloClient::OnDisconnect() {
    // Transporter and protocol can both report the end, and the client may have closed by itself;
    // only the first counts.
    if (disposed_) return;
    changeState(NetWorkState::DISCONNECTED);
    disconnect();
}

void PomeloClient::disconnect() {
    if (std::exchange(disposed_, true)) return;
    timeoutTimer_.cancel();
    transporter_.reset();
    // Closed but not destroyed, because this may be reached from within the protocol's own step.
    if (protocol_) protocol_->close();
    // Pending callbacks are dropped without being called; whoever needs an answer must keep a
    // timer.
    callBackMap_.clear();
    eventMap_.clear();
}

}  // namespace pomelo
