#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/realm.h"

// The game server: speaks the real protocol, knows its players and answers what they ask. Tests can make it
// misbehave.
class GameServer {
public:
    struct Options {
        std::vector<int> ports{0};      // 0: any free one
        std::filesystem::path players;  // the database that keeps them; without it they end with the server
        std::filesystem::path tables = "assets/tables";
        std::filesystem::path content = "build/assets/content";  // whose state the login names
        int startIsland = 1;             // of new players; the first begins with the tutorial
        Json settings = Json::object();  // for the routes to read; "seed" fixes the dice
        Json sys{{"heartbeat", 0}};      // what the handshake tells the client
        bool byHand = false;             // its seconds pass only by `pass`
        std::string certificate, key;    // PEM texts; with them it speaks TLS
    };
    GameServer() : GameServer(Options()) {}
    explicit GameServer(Options options);
    ~GameServer();

    int port() const;

    struct Fault {
        enum Kind {
            Delay,    // answers when so many seconds have passed: see `pass`
            Drop,     // doesn't answer
            Push,     // answers by a push
            Twice,    // by a response and a push
            Garble,   // answers what is no message
            Close,    // closes the connection
            Kick,     // tells the client to go
            Silence,  // never sends anything again, while the connection stays open
        } kind;
        double seconds = 0;
    };
    // The next so many requests whose routes end like this go wrong; the greeting is "handshake".
    void misbehave(Fault fault, std::string ending = {}, int times = 1);
    void refuse(int errorCode, std::string ending = {}, int times = 1);  // without booking anything
    void pass(double seconds);  // the time of delays is the test's, however busy the machine is

    // The next so many answers on such a route are changed before they go out:
    //   server.alter([](Json& reply) { reply["minAppVersion"] = 78; }, "login");
    void alter(std::function<void(Json& reply)> change, std::string ending, int times = 1);
    void alterAll(std::function<void(Json& message)> change);  // every answer and push, after that

    void dropConnections();
    void goAway();    // drops them, and refuses new ones
    void comeBack();  // on the same port, with the same players

    // Looks at or changes what the server knows, between two requests. Returns when it is done.
    void with(const std::function<void(Realm&)>& action);

    // The bodies of the latest requests and notifies on such a route, the oldest first.
    std::vector<Json> requests(std::string_view ending);
    void forgetRequests();

private:
    class Running;
    std::unique_ptr<Running> running_;
};
