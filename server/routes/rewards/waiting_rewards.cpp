/*
 * Keeps earned rewards in a list in the player's own state until they are claimed. Filing builds a
 * reward with a fresh id and the current time and appends it, paying nothing yet. Claiming looks
 * up the ids sent by the client, takes each match off the list, and has the realm give its items.
 */
#include "server/routes/rewards/waiting_rewards.h"

#include <algorithm>

#include "server/route.h"

Shared<Reward> fileReward(Player& player, Realm& realm, Reward::RewardReason reason, const Items& items,
                          Json data) {
    auto reward = std::make_shared<Reward>();
    reward->id = player.newGuid();
    reward->items = Item::copyItems(items);
    reward->reason = reason;
    reward->time = realm.now();
    reward->data = std::move(data);
    player.state<WaitingRewards>().rewards.push_back(reward);
    return reward;
}

namespace {

constexpr int noSuchReward = 22;

Json getRewards(Request& request) { return writeRecord(request.player.state<WaitingRewards>()); }

// Of several ids those are paid that wait; the answer lists them.
Json claimRewards(Request& request) {
    auto& [player, body, realm] = request;
    Rewards& waiting = player.state<WaitingRewards>().rewards;
    Json paidIds = Json::array(), itemsList = Json::array();
    // An id that no longer waits is skipped, and so is a repeat: with 5 and 7 waiting, a claim of
    // 5, 5, 9 pays 5 once.
    for (const int64_t id : as<List<int64_t>>(member(body, "rewardIds"))) {
        const auto found = std::ranges::find(waiting, id, &Reward::id);
        if (found == waiting.end()) continue;
        // The pointer is copied because the erase below destroys the list's own.
        const Shared<Reward> reward = *found;
        waiting.erase(found);  // first: paying it may file another
        paidIds.push_back(id);
        itemsList.push_back(writeValue(realm.give(player, reward->items)));
    }
    if (paidIds.empty()) return failure(noSuchReward);
    return {{"rewardIds", std::move(paidIds)}, {"itemsList", std::move(itemsList)}};
}

const Route waitingRewardRoutes[] = {
    {"logic.logicHandler.getRewards", "S2CGetRewards", getRewards},
    {"logic.logicHandler.claimRewards", "S2CClaimRewards", claimRewards, Same{{"rewardIds"}}},
};

}  // namespace
