#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/json.h"

struct Player;
class Realm;

// A request of a player. The answer rests on the server's own record of the player; the body is only what
// they ask.
struct Request {
    Player& player;
    const Json& body;
    Realm& realm;

    std::int64_t number(std::string_view key) const;
    std::string text(std::string_view key) const;
};

// How one kind of request is answered. Each subject registers its routes in its own file:
//
//   Json getGifts(Request& request) { return {{"gifts", request.player.more["gifts"]}}; }
//
//   const Route routes[] = {{"logic.socialHandler.getGifts", "S2CGetGifts", getGifts}};
//
// The answer gets its "type" and, when the request has one, its "seq" from here. A failure is {"errorCode",
// code}.
class Route {
public:
    using Answer = Json (*)(Request&);

    Route(std::string_view route, std::string_view reply, Answer answer);

    static Json answer(std::string_view route, Request& request);  // null for an unknown route

private:
    std::string_view reply_;
    Answer answer_;
};

inline Json failure(int code) { return {{"errorCode", code}}; }
