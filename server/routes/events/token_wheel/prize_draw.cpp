/*
 * Draws prizes from a board without putting them back. The record holds the level, which picks the
 * board, the places already drawn, and the prizes won but not yet claimed. draw takes a token and
 * moves a prize to that waiting list, and claimTokenWheel later gives the whole list to the
 * player.
 */
#include "server/routes/events/token_wheel/prize_draw.h"

#include <algorithm>

#include "game/net/net_error_code.h"

// The client reads a list for each place.
Json PrizeDraw::describeBoard() const {
    Json places = Json::array();
    for (const auto& prize : board()) places.push_back(Json::array({prize->ToJson()}));
    return places;
}

// The client gets the board of the present level and the number of levels, not the prizes of the
// others.
void PrizeDraw::describe(Json& entry) {
    entry.erase("levels");
    entry["rewards"] = describeBoard();
    entry["levelCount"] = levelCount();
}

Json PrizeDraw::draw() {
    ActivityData& data = record();
    const Items prizes = board();
    std::vector<int32_t> left;
    for (int32_t place = 0; place < std::ssize(prizes); ++place)
        if (std::ranges::count(data.usedIndexArray, place) == 0) left.push_back(place);
    // Both refusals come before any change, so a failed draw costs no token.
    if (left.empty()) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (tokens() < 1) return failure(NetErrorCode::Common::INSUFFICIENT_TOKENS);

    --tokens();
    ++data.totalCount;
    // The roll picks among the places left, not on the board: with 1 and 4 left, a roll of 1 draws
    // place 4.
    data.lastIndex = left[realm().roll(static_cast<int>(left.size()))];
    data.usedIndexArray.push_back(data.lastIndex);
    // The prize itself is kept, not its place, so it stays right after the board changes.
    data.pendingRewards.push_back(prizes[data.lastIndex]);

    Json reply{{"coins", player().coins}, {"spins", player().spins}, {"reset", left.size() == 1 ? 1 : 0}};
    // The size was taken before this draw, so 1 means that the board is now empty. The last level
    // repeats: with 3 levels, level 2 is followed by level 2.
    if (left.size() == 1) {
        data.level = std::min(data.level + 1, levelCount() - 1);
        data.usedIndexArray.clear();
        reply["rewards"] = describeBoard();
    }
    reply["activityInfo"] = tell();
    return reply;
}

namespace {

Json runTokenWheel(Request& request) {
    const auto event = joinedEvent<PrizeDraw>(request);
    // A draw needs an open event, while claimTokenWheel also serves one that has ended.
    if (!event || !event->isOpen()) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    return event->draw();
}

Json claimTokenWheel(Request& request) {
    const auto event = joinedEvent<PrizeDraw>(request);
    if (!event) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (!event->owes()) return failure(NetErrorCode::ActivityError::COLLECT_COUNT_NOT_ENOUGH);

    // Copied first, since the record's list is cleared before the prizes are given.
    const Items won = event->record().pendingRewards;
    event->record().pendingRewards.clear();
    Json reply{{"items", writeValue(request.realm.give(request.player, won))}};
    tellChangedEvents(request, reply);
    return reply;
}

const Route prizeDrawRoutes[] = {
    {"logic.activityHandler.runTokenWheel", "S2CRunTokenWheel", runTokenWheel},
    {"logic.activityHandler.claimTokenWheel", "S2CClaimTokenWheel", claimTokenWheel,
     Same{{"activityId"}, Same::WhenRefused}},
};

}  // namespace
