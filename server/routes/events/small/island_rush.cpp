/*
 * Pays a prize for islands reached after the join. The record keeps the island of the join and, in
 * rewardIslandId, the last one paid. A claim compares that with reached(), pays, and closes the
 * event after its last island.
 */
#include <algorithm>

#include "game/net/net_error_code.h"
#include "server/routes/events/event.h"

namespace {

// Each of the islands that follow the one of the join has a prize.
struct IslandRush : ServerEvent {
    int32_t firstIsland() const { return record().islandId + 1; }
    // Joined on island 7 with 3 prizes, the event covers 8 to 10. If the realm has only 9 islands,
    // it stops at 9.
    int32_t lastIsland() const {
        const auto prizeCount = static_cast<int32_t>(config("islandRushReward").size());
        return std::min(record().islandId + prizeCount, static_cast<int32_t>(realm().islands().size()));
    }
    Items prizeOf(int32_t island) const {
        return prizes(element(config("islandRushReward"), island - firstIsland()));
    }

    void describe(Json& entry) override {
        Json& byIsland = entry["islandRushReward"] = Json::object();
        for (int32_t island = firstIsland(); island <= lastIsland(); ++island)
            byIsland[std::to_string(island)] = writeValue(prizeOf(island));
    }

    void onJoin() override {
        // Counts the present island as paid, so the first claim needs a new one. With no island
        // ahead the event closes at once.
        record().rewardIslandId = player().island->id;
        if (lastIsland() < firstIsland()) close();
    }

    // An island that was reached in time can be claimed after the end: its popup may be open then.
    void onNewIsland(Json&) override { state()["reached"] = player().island->id; }
    // While the event is open the player's own island counts. After that it is the one noted by
    // onNewIsland, so later progress earns nothing.
    int32_t reached() const {
        return std::min(isOpen() ? player().island->id : as<int32_t>(member(state(), "reached")),
                        lastIsland());
    }
    // The island is marked as paid before its prize is returned, so a second call gives nothing
    // until the player moves on.
    Items takeUnclaimed() override {
        const int32_t island = reached();
        if (island <= record().rewardIslandId) return {};
        record().rewardIslandId = island;
        return prizeOf(island);
    }
};

const EventClass<IslandRush> islandRushRules{ActivityType::ISLAND_RUSH};

Json claimIslandRushReward(Request& request) {
    using Error = NetErrorCode::ActivityError;
    const auto rush = joinedEvent<IslandRush>(request);
    if (!rush) return refuseClaim(Error::ACTIVITY_NOT_FOUND, request.player, nullptr);
    const Items prize = rush->takeUnclaimed();
    if (prize.empty()) return refuseClaim(Error::COLLECT_COUNT_NOT_ENOUGH, request.player, rush.get());

    const Items items = request.realm.give(request.player, prize);
    // Closing comes before tell() and entry(), so the reply is built from the closed event.
    if (rush->record().rewardIslandId == rush->lastIsland()) rush->close();
    Json reply{
        {"activityInfo", rush->tell()}, {"items", writeValue(items)}, {"activityConfig", rush->entry()}};
    tellChangedEvents(request, reply);
    return reply;
}

const Route rushRoutes[] = {{"logic.activityHandler.claimIslandRushReward", "S2CClaimIslandRushReward",
                             claimIslandRushReward, Same{{"activityId"}, Same::WhenRefused}}};

}  // namespace
