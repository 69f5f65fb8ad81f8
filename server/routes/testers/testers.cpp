/*
 * Gives testers commands that change a player's items, remove whole records or take back a
 * finished guide. Two of them have routes of their own, while the named ones in basicCommands
 * stand beside the common route, which TesterCommand answers. Each handler checks its arguments
 * before it changes something and answers success with an empty object.
 */
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/realm.h"
#include "server/route.h"

// What testers may do to any player's record. A subject's own commands stand with that subject.
namespace {

Json badArguments() { return failure(NetErrorCode::Common::INVALID_PROTO_ARGUMENTS); }

// Counters are brought to the number; of other items the player gets so many.
Json debugItemNum(Request& request) {
    auto& [player, body, realm] = request;
    const auto type = as<ItemType>(member(body, "itemType"));
    const std::int64_t wanted = request.number("num");
    constexpr std::int64_t mostSingleItems = 100;
    const std::map<ItemType, std::int64_t> held{{ItemType::Coin, player.coins},
                                                {ItemType::Shield, player.shields},
                                                {ItemType::Spins, player.spins},
                                                {ItemType::Gem, player.gems}};
    if (wanted < 0 || (!held.contains(type) && wanted > mostSingleItems)) return badArguments();
    // Gives the difference, which may be negative: a player with 500 coins who should have 200 is
    // given -300. Other items are given one at a time, hence their limit of 100.
    if (held.contains(type)) realm.give(player, Item(type, wanted - held.at(type)));
    else
        for (int i = 0; i < wanted; ++i) realm.give(player, Item(type, 1, 1));
    return Json::object();
}

Json debugClearArchives(Request& request) {
    const auto ids = as<List<Str>>(member(request.body, "playerIds"));
    const auto isPlayer = [&](const Str& id) {
        return request.realm.find(id) && !request.realm.find(id)->robot;
    };
    // Checks the whole list before the first removal, so one unknown id or robot leaves all
    // records in place. The test for an empty list is needed because all_of is true of one.
    if (ids.empty() || !std::ranges::all_of(ids, isPlayer))
        return failure(NetErrorCode::Common::USER_DOES_NOT_EXIST);
    for (const Str& id : ids) request.realm.remove(*request.realm.find(id));
    return Json::object();
}

Json delGuides(Request& request) {
    // A guide that isn't in the list changes nothing, and the answer is the same.
    std::erase(request.player.finishedGuides, request.text("param1"));
    return Json::object();
}

Json doneByTheGame(Request&) { return Json::object(); }

const TesterCommand basicCommands[] = {{"delGuides", delGuides}, {"timescale", doneByTheGame}};

const Route testerRoutes[] = {
    {"gm.gmHandler.debugCommon", "S2CDebug", TesterCommand::answer},
    {"gm.gmHandler.debugItemNum", "S2CDebug", debugItemNum},
    {"gm.gmHandler.debugClearArchives", "S2CDebug", debugClearArchives},
};

}  // namespace
