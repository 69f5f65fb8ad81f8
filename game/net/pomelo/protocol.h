#pragma once

#include <functional>
#include <optional>

#include "game/net/pomelo/message.h"
#include "game/net/pomelo/transporter.h"

namespace pomelo {

enum class ProtocolState { start = 1, handshaking, working, closed };

// What client and server say to each other on one connection: the handshake, then messages.
class Protocol {
public:
    struct Listener {
        std::function<void(Message)> onMessage;
        std::function<void()> onKick;
    };

    Protocol(std::unique_ptr<Transporter> transporter, Listener listener);

    ProtocolState state() const { return state_; }

    // `accepted` gets the "user" object of the server's answer. A server that refuses never answers.
    void start(std::string_view clientType, const Json& user, std::function<void(const Json& user)> accepted);

    // False when the message can't be written. Before the handshake is done it is dropped without a word.
    bool send(std::string_view route, std::uint32_t id, const Json& msg);

    void step();   // handles the oldest package that has come in
    void close();  // may be called while a package is being handled

private:
    void finishHandshake(std::string_view reply);

    std::unique_ptr<Transporter> transporter_;
    Listener listener_;
    ProtocolState state_ = ProtocolState::start;
    std::optional<MessageProtocol> messageProtocol_;
    std::function<void(const Json&)> accepted_;
};

}  // namespace pomelo
