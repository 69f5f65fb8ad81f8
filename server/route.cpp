/*
 * Takes a named request to its handler and books it as one transaction. Routes and testers'
 * commands register themselves in two maps. Route::answer() looks the name up, and book() either
 * repeats a remembered answer or runs the handler, lets the ReplyShares add to the reply, saves
 * and remembers it. The remembered answers lie with the player, under the route's name. An
 * exception on the way is undone and becomes a failure.
 */
#include "server/route.h"

#include <algorithm>
#include <map>
#include <sstream>

#include "game/data/records/whole_records.h"
#include "game/net/net_error_code.h"
#include "server/realm.h"
#include "server/registry.h"

namespace {

constexpr std::size_t answersKept = 100;  // of a route

// A local static, because routes register from static objects of other files, whose order of
// creation isn't fixed. The keys are views, so the names must live as long as the map, as literals
// do.
std::map<std::string_view, Route>& routes() {
    static std::map<std::string_view, Route> all;
    return all;
}

std::map<std::string_view, Route::Answer>& testerCommands() {
    static std::map<std::string_view, Route::Answer> all;
    return all;
}

bool isRefusal(const Json& reply) { return as<int32_t>(member(reply, "errorCode")) != 0; }

}  // namespace

std::int64_t Request::number(std::string_view key) const { return as<std::int64_t>(member(body, key)); }
std::string Request::text(std::string_view key) const { return as<Str>(member(body, key)); }

Json Same::of(const Request& request) const {
    // Without keys the seq counts too. With the key giftId, a body of giftId 7 and seq 31 becomes
    // [7], so a new seq doesn't make it another request.
    if (keys.empty()) return request.body;
    Json named = Json::array();
    for (std::string_view key : keys) named.push_back(member(request.body, key));
    if (ofDay) named.push_back(request.realm.today());
    return named;
}

Route::Route(std::string_view route, std::string_view reply, Answer answer) : reply_(reply), answer_(answer) {
    registerOnce(routes(), route, *this, "the route");
}

Route::Route(std::string_view route, std::string_view reply, Answer answer, Same same)
    : reply_(reply), answer_(answer), same_(std::move(same)), onlyWithSeq_(false) {
    registerOnce(routes(), route, *this, "the route");
}

Json Route::answer(std::string_view name, Request& request) {
    const auto route = routes().find(name);
    if (route == routes().end()) return nullptr;
    const bool forTesters = name.starts_with("gm.");
    if (forTesters && request.realm.setting("testers") != "true") return nullptr;

    Json reply{{"type", route->second.reply_}};
    // Taken from this request, so that a repeated answer goes out under the new seq.
    if (request.body.contains("seq")) reply["seq"] = request.number("seq");
    if (forTesters) reply["route"] = name;
    try {
        reply.update(route->second.book(name, request));
    } catch (const std::exception& fault) {
        logError("[GameServer] {} failed: {}", name, fault.what());
        request.realm.undo();
        reply.update(failure(NetErrorCode::Common::PROMISE_ERROR));
    }
    return reply;
}

Json Route::refusal(std::string_view name, Request& request, int code) {
    const auto route = routes().find(name);
    if (route == routes().end()) return nullptr;
    if (!route->second.earlierAnswer(name, request).is_null()) return answer(name, request);
    return {{"type", route->second.reply_}, {"errorCode", code}};
}

Json Route::earlierAnswer(std::string_view name, const Request& request) const {
    const auto answered = request.player.answered.find(name);
    if (answered == request.player.answered.end()) return nullptr;
    const auto same = std::ranges::find(answered->second, same_.of(request), &Player::Answered::request);
    return same == answered->second.end() ? nullptr : same->reply;
}

Json Route::book(std::string_view name, Request& request) const {
    Realm& realm = request.realm;
    // Copied, for the player may be gone after save().
    const std::string playerId = request.player._id;
    const bool repeatable = !onlyWithSeq_ || request.body.contains("seq");
    const Json earlier = earlierAnswer(name, request);
    // Under WhenRefused the handler runs again, and the earlier answer is used further down if it
    // refuses.
    if (!earlier.is_null() && same_.rule != Same::WhenRefused) return earlier;

    const WholeRecords whole;
    realm.find(playerId);  // to be changed, whoever has handed them in
    Json reply = answer_(request);
    if (!reply.is_object()) reply = Json::object();
    // Comes before save(), so that what the shares change is stored or undone along with the rest.
    if (!isRefusal(reply)) ReplyShare::run(request, reply);
    if (!realm.save()) return failure(NetErrorCode::Common::MONGO_QUERY_ERROR);
    if (isRefusal(reply)) {
        // An earlier answer gets this far under WhenRefused alone. With lastWord 7, refusal 7 is
        // sent as it is, while refusal 5 gives way to that answer.
        const bool stands = same_.lastWord != 0 && as<int32_t>(member(reply, "errorCode")) == same_.lastWord;
        return stands || earlier.is_null() ? reply : earlier;
    }

    // Remembered after save(), so that an answer whose changes were undone isn't repeated. The id
    // is looked up first, because request.player dangles once the player is removed.
    if (repeatable && realm.players().contains(playerId)) {
        auto& answered = request.player.answered[std::string(name)];
        answered.push_back({same_.of(request), reply, request.number("activityId")});
        // The 101st answer under AsAny pushes out the oldest; the other rules keep just the
        // latest.
        if (answered.size() > (same_.rule == Same::AsAny ? answersKept : 1)) answered.pop_front();
    }
    return reply;
}

TesterCommand::TesterCommand(std::string_view command, Route::Answer answer) {
    registerOnce(testerCommands(), command, answer, "the testers' command");
}

Json TesterCommand::answer(Request& request) {
    std::istringstream line(request.text("command"));
    std::string word;
    line >> word;
    const auto command = testerCommands().find(word);
    if (command == testerCommands().end()) return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);

    // A copy, since the request's own body is const; it has to live until the command returns. The
    // line "clearDailyWheel 3 x" adds param1 "3" and param2 "x", both as texts.
    Json body = request.body;
    for (int number = 1; line >> word; ++number) body["param" + std::to_string(number)] = word;
    Request withParams{request.player, body, request.realm};
    return command->second(withParams);
}
