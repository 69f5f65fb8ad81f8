/*
 * Answers a fan page code by filing a reward of spins and coins, and hands its description to the
 * client. The reward's id is noted under the code in the player's state, so a repeated request
 * finds the same reward while it still waits and is refused once it's gone.
 */
#include <algorithm>

#include "server/realm.h"
#include "server/route.h"
#include "server/routes/rewards/waiting_rewards.h"

namespace {

// The rest count on from 500: CodeOutOfTime is 501 and CodeUsed 502, so a new refusal belongs at
// the end.
enum CodeRefusal { UnknownCode = 500, CodeOutOfTime, CodeUsed };

// The codes of the fan page. Times are UTC milliseconds.
constexpr struct {
    std::string_view code;
    std::int64_t from, until;
    int32_t spins;
    std::int64_t coins;
} rewardCodes[] = {
    {"WELCOME", 0, INT64_MAX, 25, 100'000},
    {"AHOY", 1'640'995'200'000, 1'643'673'600'000, 50, 250'000},
};

struct UsedCodes {
    static constexpr auto name = "rewardCodes";

    Map<std::string, int64_t> rewardIds;  // by code

    void keys(Keys& key) { key("rewardIds", rewardIds); }
};

Json getFanpageReward(Request& request) {
    auto& [player, body, realm] = request;
    const std::string code = request.text("code");
    const auto row = std::ranges::find(rewardCodes, code, [](auto& row) { return row.code; });
    if (row == std::end(rewardCodes)) return failure(UnknownCode);

    // A code is used up once its reward is claimed: until then the answer may have been lost.
    auto& used = player.state<UsedCodes>().rewardIds;
    if (used.contains(code)) {
        const Rewards& waiting = player.state<WaitingRewards>().rewards;
        const auto reward = std::ranges::find(waiting, used[code], &Reward::id);
        return reward == waiting.end() ? failure(CodeUsed) : Json{{"reward", (*reward)->ToJson()}};
    }
    // Asked only after the lookup above, so a reward already filed can still be fetched when its
    // code has run out. The end is exclusive: at exactly 1'643'673'600'000 AHOY is refused.
    if (realm.now() < row->from || realm.now() >= row->until) return failure(CodeOutOfTime);

    const auto reward = fileReward(player, realm, Reward::RewardReason::Fanpage,
                                   {std::make_shared<Item>(ItemType::Spins, row->spins),
                                    std::make_shared<Item>(ItemType::Coin, row->coins)});
    used[code] = reward->id;
    return {{"reward", reward->ToJson()}};
}

const Route codeRoutes[] = {
    {"logic.socialHandler.getFanpageReward", "S2CGetFanpageReward", getFanpageReward}};

}  // namespace
