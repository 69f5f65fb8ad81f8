#include "server/route.h"

#include <map>

#include "server/realm.h"

namespace {

std::map<std::string_view, Route>& routes() {
    static std::map<std::string_view, Route> all;
    return all;
}

}  // namespace

std::int64_t Request::number(std::string_view key) const { return as<std::int64_t>(member(body, key)); }
std::string Request::text(std::string_view key) const { return as<Str>(member(body, key)); }

Route::Route(std::string_view route, std::string_view reply, Answer answer) : reply_(reply), answer_(answer) {
    routes().emplace(route, *this);
}

Json Route::answer(std::string_view name, Request& request) {
    auto route = routes().find(name);
    if (route == routes().end()) return nullptr;
    const bool counted = request.body.contains("seq");
    auto last = request.player.answered.find(name);
    if (counted && last != request.player.answered.end() && last->second["seq"] == request.number("seq"))
        return last->second;

    Json reply{{"type", route->second.reply_}};
    if (counted) reply["seq"] = request.number("seq");
    reply.update(route->second.answer_(request));
    if (counted && !reply.contains("errorCode")) request.player.answered[std::string(name)] = reply;
    return reply;
}
