/*
 * Keeps the record of a race against named rivals and pays for the place reached. startRace opens
 * a race or returns the one under way, and endRace closes it and gives the prize. Both rely on
 * raceStatus, which is 1 while a race runs, and on raceId, which ties an ending to its own start.
 */
#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"

namespace {

using RaceError = NetErrorCode::BoatRaceError;

// The race itself is run by the client: the server opens it, and pays the place that it is told.
struct BoatRace : ServerEvent {
    static constexpr std::size_t rivals = 4;

    bool isRunning() const { return record().raceStatus == 1; }

    Json rewardsGroup() const {
        Json group = config("rewardsGroup");
        for (Json& ofPlace : group["rewards"]) ofPlace = writeValue(prizes(ofPlace));
        return group;
    }

    void describe(Json& entry) override { entry["rewardsGroup"] = rewardsGroup(); }
    // A race under way counts as owed, and endRace doesn't ask whether the event is open, so a
    // race begun in time can still be paid after it.
    bool owes() const override { return isRunning(); }

    void start() {
        // A new number for each race lets endRace refuse an ending that belongs to an earlier one.
        ++record().raceId;
        record().raceStatus = 1;
        record().raceStartTime = realm().now();
        record().names.clear();
        List<Str> met;
        // The ids met so far go along with each draw, so that the rivals differ. Only their names
        // are kept in the record.
        while (met.size() < rivals) {
            const Player& rival = realm().anotherPlayer(player(), met);
            met.push_back(rival._id);
            record().names.push_back(rival.name);
        }
    }
};

const EventClass<BoatRace> boatRaceRules{ActivityType::BOAT_RACE};

Json startRace(Request& request) {
    const auto race = joinedEvent<BoatRace>(request);
    if (!race || !race->isOpen()) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    // Starting again would change the rivals and the number in mid-race.
    if (!race->isRunning()) race->start();
    return {{"activityInfo", race->tell()}, {"rewardsGroup", race->rewardsGroup()}};
}

Json endRace(Request& request) {
    const auto race = joinedEvent<BoatRace>(request);
    if (!race) return failure(NetErrorCode::ActivityError::ACTIVITY_NOT_FOUND);
    if (!race->isRunning()) return failure(RaceError::WRONG_RACE_STATUS);
    if (request.number("raceId") != race->record().raceId) return failure(RaceError::WRONG_RACE_ID);

    // Closed before the prize is given, so a second call finds no race running.
    race->record().raceStatus = 0;
    race->tell();  // the client ends it by itself
    const int64_t rank = request.number("rank");
    const Json& rewards = member(race->config("rewardsGroup"), "rewards");
    // Places count from 0: 0, 1 and 2 have a prize, and any other still ends the race but gives no
    // items.
    const Items prize = rank >= 0 && rank <= 2 ? race->prizes(element(rewards, rank)) : Items();
    return {{"items", writeValue(request.realm.give(request.player, prize))}};
}

const Route raceRoutes[] = {
    {"logic.activityHandler.startRace", "S2CStartRace", startRace},
    {"logic.activityHandler.endRace", "S2CEndRace", endRace, Same{{"activityId", "raceId"}}},
};

}  // namespace
