#pragma once

#include <deque>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "server/faults.h"
#include "server/listener.h"
#include "server/realm.h"

#include <asio/ssl.hpp>

class Session;

// The game server: speaks the real protocol, knows its players and answers what they ask. Tests can make it
// misbehave.
class GameServer {
public:
    struct Options {
        std::vector<int> ports{0};      // 0: any free one
        std::filesystem::path players;  // the file that keeps them; without it they end with the server
        std::filesystem::path tables = "assets/tables";
        std::filesystem::path content = "build/assets/content";  // whose state the login names
        int startIsland = 1;           // of new players; the first begins with the tutorial
        Json sys{{"heartbeat", 0}};    // what the handshake tells the client
        std::string certificate, key;  // PEM texts; with them it speaks TLS
    };
    GameServer() : GameServer(Options()) {}
    explicit GameServer(Options options);

    int port() const { return listener_->port(); }

    struct Fault {
        enum Kind {
            Delay,    // answers so many seconds later
            Drop,     // doesn't answer
            Garble,   // answers what is no message
            Close,    // closes the connection
            Kick,     // tells the client to go
            Silence,  // never sends anything again, while the connection stays open
        } kind;
        double seconds = 0;
    };
    // The next so many requests whose routes end like this go wrong; the greeting is "handshake".
    void misbehave(Fault fault, std::string ending = {}, int times = 1) {
        faults_.plan(fault, std::move(ending), times);
    }

    // The next so many answers on such a route are changed before they go out:
    //   server.alter([](Json& reply) { reply["minAppVersion"] = 78; }, "login");
    void alter(std::function<void(Json& reply)> change, std::string ending, int times = 1) {
        changes_.plan(std::move(change), std::move(ending), times);
    }

    void dropConnections();
    void goAway();    // drops them, and refuses new ones
    void comeBack();  // on the same port, with the same players

    // Looks at or changes what the server knows, between two requests. Returns when it is done.
    void with(const std::function<void(Realm&)>& action);

    // The bodies of the latest requests and notifies on such a route, the oldest first.
    std::vector<Json> requests(std::string_view ending);

private:
    asio::awaitable<void> serve(asio::ip::tcp::socket socket);
    asio::awaitable<void> talk(std::shared_ptr<Session> session);
    void greet(Session& session);
    void answer(std::shared_ptr<Session> session, std::string_view message);
    Player* logIn(Session& session, const Json& body);
    void reply(std::shared_ptr<Session> session, std::string_view name, std::string package);
    void push(const std::string& playerId, const Json& message);

    Options options_;
    std::optional<asio::ssl::context> tls_;
    Realm realm_;
    Faults<Fault> faults_;
    Faults<std::function<void(Json&)>> changes_;
    std::vector<std::weak_ptr<Session>> sessions_;
    std::deque<std::pair<std::string, Json>> requests_;
    std::optional<Listener> listener_;
};
