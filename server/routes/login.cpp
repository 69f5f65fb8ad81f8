#include <algorithm>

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

// The whole starting state of the player. Without events, offers or a patch script, which nobody has here
// yet.
Json login(Request& request) {
    auto& [player, body, realm] = request;
    if (request.number("reconnect") == 0) player.answered.clear();  // a new start counts from 1 again
    return {{"reconnect", request.number("reconnect")},
            {"serverTime", realm.now()},
            {"profile", profile(player)},
            {"islandConfig", realm.islandOf(player).ToJson()},
            {"islandList", islandNames(realm)},
            {"raidTarget", nextRaidTarget(player, realm)},
            {"finishedGuides", writeValue(player.finishedGuides)}};
}

Json setGuideFinish(Request& request) {
    auto& finished = request.player.finishedGuides;
    for (const Str& step : as<List<Str>>(member(request.body, "guideKeys")))
        if (std::ranges::find(finished, step) == finished.end()) finished.push_back(step);
    return Json::object();
}

Json setAvatarName(Request& request) {
    Player& player = request.player;
    constexpr std::size_t longestName = 60;
    if (std::string name = request.text("name"); !name.empty() && name.size() <= longestName)
        player.name = name;
    player.avatarId = static_cast<int32_t>(request.number("avatarId"));
    return {{"name", player.name}, {"avatarId", player.avatarId}};
}

const Route routes[] = {
    {"connector.entryHandler.login", "S2CLogin", login},
    {"logic.logicHandler.setGuideFinish", "", setGuideFinish},
    {"logic.socialHandler.setAvatarName", "S2CSetAvatarName", setAvatarName},
};

}  // namespace
