/*
 * Leads one connection through its states: start() sends the handshake, the server's answer sets
 * up the message protocol, and from then on data packages pass both ways. Incoming packages are
 * handled only in step(), one per call, so the owner must keep calling it. Packages that don't fit
 * the current state are dropped.
 */
#include "game/net/pomelo/protocol.h"

#include "engine/base/log.h"
#include "game/net/pomelo/handshake.h"

namespace pomelo {

Protocol::Protocol(std::unique_ptr<Transporter> transporter, Listener listener)
    : transporter_(std::move(transporter)), listener_(std::move(listener)) {}

void Protocol::start(std::string_view clientType, const Json& user,
                     std::function<void(const Json&)> accepted) {
    accepted_ = std::move(accepted);
    // Must come before the first send, because it creates the connection end that
    // Transporter::send() uses.
    transporter_->startReading();
    transporter_->send(PackageProtocol::encode(PKG_HANDSHAKE, HandShakeService::request(clientType, user)));
    state_ = ProtocolState::handshaking;
}

void Protocol::finishHandshake(std::string_view body) {
    auto reply = HandShakeService::parse(body);
    if (!reply) return logError("[PomeloClient] Handshake error! Please check your handshake config.");

    // Named from the client's view: its own descriptions serve for encoding, the server's for
    // decoding.
    messageProtocol_.emplace(reply->dict, std::move(reply->clientProtos), std::move(reply->serverProtos));
    if (reply->heartbeat > 0) transporter_->startHeartbeat(reply->heartbeat);
    transporter_->send(PackageProtocol::encode(PKG_HANDSHAKE_ACK));
    state_ = ProtocolState::working;
    // The state is already working, so the callback may send at once. The member is emptied before
    // the call, so the callback runs at most once.
    if (accepted_) std::exchange(accepted_, {})(reply->user);
}

bool Protocol::send(std::string_view route, std::uint32_t id, const Json& msg) {
    // Outside the working state only the route's length is judged, and nothing is sent.
    if (state_ != ProtocolState::working) return route.size() <= MessageProtocol::MSG_Route_Limit;
    auto message = messageProtocol_->encode(route, id, msg);
    if (message) transporter_->send(PackageProtocol::encode(PKG_DATA, *message));
    return message.has_value();
}

void Protocol::step() {
    // The transporter is gone after close(). The package is held locally, so a callback may close
    // the protocol while it is being handled.
    auto package = transporter_ ? transporter_->take() : std::nullopt;
    if (!package) return;
    if (package->type == PKG_HANDSHAKE && state_ == ProtocolState::handshaking)
        finishHandshake(package->body);
    if (package->type == PKG_KICK) listener_.onKick();
    if (package->type == PKG_DATA && state_ == ProtocolState::working)
        if (auto message = messageProtocol_->decode(package->body)) listener_.onMessage(std::move(*message));
}

void Protocol::close() {
    state_ = ProtocolState::closed;
    // This waits for the connection's thread to end, so it must not be called from that thread.
    transporter_.reset();
}

}  // namespace pomelo
