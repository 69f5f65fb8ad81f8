/*
 * Shows the island prize in the event's entry and gives it whenever the player comes to a new
 * island. Both build it with prize().
 */
#include "game/data/records/reward.h"
#include "server/routes/events/event.h"

namespace {

// Every finished island brings a prize.
struct IslandMaster : ServerEvent {
    Reward prize() const {
        Reward reward;
        reward.reason = Reward::RewardReason::IslandMaster;
        reward.items = prizes(member(config("islandMasterReward"), "items"));
        return reward;
    }

    void describe(Json& entry) override { entry["islandMasterReward"] = prize().ToJson(); }

    void onNewIsland(Json& reply) override {
        Reward reward = prize();
        // The reply carries what give returned, not the list from the row.
        reward.items = realm().give(player(), reward.items);
        reward.time = realm().now();
        reply["islandMasterReward"] = reward.ToJson();
    }
};

const EventClass<IslandMaster> islandMasterRules{ActivityType::ISLAND_MASTER};

}  // namespace
