#include <algorithm>

#include "engine/base/files.h"
#include "game/net/net_error_code.h"
#include "server/realm.h"
#include "server/route.h"
#include "server/routes/targets.h"

namespace {

Json islandNames(const Realm& realm) {
    Json names = Json::array();
    for (auto& island : realm.islands()) names.push_back(std::string(island->name));
    return names;
}

Json profile(const Player& player) {
    Json profile = player.ToJson();
    profile["island"]["buildingCount"] = player.buildingCount;
    return profile;
}

// By these the client knows whether its content and its patch script are the newest. Read at each login, so
// that what is packed while the server runs counts at once.
Json contentDigests(const Files::Path& content) {
    auto read = [&](const char* path) {
        return Files::exists(content / path) ? Files::read(content / path).value_or("") : "";
    };
    Json digests = Json::object();
    if (const Json catalogue = parseJson(read("Version/project.version")); catalogue.contains("md5"))
        digests["projectVersionMD5"] = catalogue["md5"];
    if (const std::string script = read("Lua/game.lua"); script.starts_with("--"))
        digests["luaMd5"] = script.substr(2, script.find('\n') - 2);
    return digests;
}

// The whole starting state of the player; each further subject adds its `LoginShare`.
Json login(Request& request) {
    auto& [player, body, realm] = request;
    const bool reconnect = request.number("reconnect") != 0;
    if (!reconnect) player.answered.clear();  // a new start counts from 1 again
    // A running game keeps its own count of spins, and asks for its refill.
    const int32_t refilled = reconnect ? 0 : realm.refillSpins(player);
    Json reply{{"reconnect", request.number("reconnect")},
               {"serverTime", realm.now()},
               {"recoverSpinCount", refilled},
               {"islandConfig", realm.islandOf(player).ToJson()},
               {"islandList", islandNames(realm)},
               {"raidTarget", nextRaidTarget(player, realm)},
               {"finishedGuides", writeValue(player.finishedGuides)}};
    reply.update(contentDigests(realm.content));
    LoginShare::run(request, reply);
    reply["profile"] = profile(player);
    return reply;
}

Json setGuideFinish(Request& request) {
    auto& finished = request.player.finishedGuides;
    for (const Str& step : as<List<Str>>(member(request.body, "guideKeys")))
        if (std::ranges::find(finished, step) == finished.end()) finished.push_back(step);
    return Json::object();
}

Json setAvatarName(Request& request) {
    Player& player = request.player;
    const std::int64_t avatar = request.number("avatarId");
    if (avatar < 0 || avatar >= KPlayer::avatarsToChoose)
        return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS);

    constexpr std::size_t longestName = 60;
    if (std::string name = request.text("name"); !name.empty() && name.size() <= longestName)
        player.name = name;
    player.avatarId = static_cast<int32_t>(avatar);
    return {{"name", player.name}, {"avatarId", player.avatarId}};
}

const Route loginRoutes[] = {
    {"connector.entryHandler.login", "S2CLogin", login},
    {"logic.logicHandler.setGuideFinish", "", setGuideFinish},
    {"logic.socialHandler.setAvatarName", "S2CSetAvatarName", setAvatarName},
};

}  // namespace
