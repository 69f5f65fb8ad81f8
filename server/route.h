#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/json.h"
#include "server/occasion.h"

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

// Which requests of a route are the same one: those with the same whole body, or with the same `keys` where a route
// wants less. One that is sent again, because its answer was lost, gets that answer and is booked once. Refusals aren't
// remembered, and a new start of the game forgets all.
struct Same {
    enum Rule {
        AsAny,        // for what never comes again: a reward's id, a guid
        AsLast,       // for what may: only the route's latest answer is repeated
        WhenRefused,  // for claims that can't be told apart, if a repeated one is refused: the latest answer replaces that
    };
    std::vector<std::string_view> keys;
    Rule rule = AsAny;
    int lastWord = 0;    // a refusal that is never replaced
    bool ofDay = false;  // for what is counted anew each UTC day: yesterday's request isn't today's

    Json of(const Request& request) const;
};

// How one kind of request is answered. Each subject registers its routes in its own file:
//
//   Json claimGift(Request& request) { ... return {{"item", item->ToJson()}}; }
//
//   const Route giftRoutes[] = {{"logic.socialHandler.getGifts", "S2CGetGifts", getGifts},
//                               {"logic.socialHandler.claimGift", "S2CClaimGift", claimGift, Same{{"giftId"}}}};
//
// The answer gets its "type" and, when the request has one, its "seq" from here. A refusal is `failure(code)`.
// Unless the route says otherwise, a request with a "seq" is repeated as `Same::AsLast`, and one without never.
// A route that is registered twice stops the server's start; those that begin with "gm." need the setting "testers".
class Route {
public:
    using Answer = Json (*)(Request&);

    Route(std::string_view route, std::string_view reply, Answer answer);
    Route(std::string_view route, std::string_view reply, Answer answer, Same same);

    // One transaction: when the route throws or its changes can't be stored, they are undone and the answer is a
    // failure. Null for an unknown route. The request's player may be gone afterwards.
    static Json answer(std::string_view route, Request& request);
    // As it looks to the client when nothing is booked; but what is booked already gets its answer again.
    static Json refusal(std::string_view route, Request& request, int code);

private:
    Json book(std::string_view name, Request& request) const;
    Json earlierAnswer(std::string_view name, const Request& request) const;  // to the same one; null without

    std::string_view reply_;
    Answer answer_;
    Same same_{{}, Same::AsLast};
    bool onlyWithSeq_ = true;
};

inline Json failure(int code) { return {{"errorCode", code}}; }

// A subject's share of the login reply. It may change the player: the profile is written after all shares.
//
//   const LoginShare badgesAtLogin{[](Request&, Json& reply) { reply["badgeList"] = {1, 4, 7, 10}; }};
using LoginShare = Occasion<struct LoginAnswered, Request&, Json&>;

// A subject's share of any successful answer, for what the routes of others may set off.
using ReplyShare = Occasion<struct RequestAnswered, Request&, Json&>;

// A command of the testers' command line; its further words are "param1", "param2" ... of the request.
//
//   const TesterCommand wheelCommands[] = {{"clearDailyWheel", clearDailyWheel}};
struct TesterCommand {
    TesterCommand(std::string_view command, Route::Answer answer);

    static Json answer(Request& request);  // a failure for an unknown command
};
