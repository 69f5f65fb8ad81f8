#pragma once

#include <algorithm>

#include "game/core/saturate.h"
#include "game/data/records/record.h"

// What game and server both know of a battle pass.

enum class BattlePassQuestType : int32_t {
    ATTACK,
    ATTACK_WITH_PET,
    RAID,
    RAID_WITH_PET,
    COST_SPINS,
    COMPLETE_ISLAND,
    SHARE,
    INVITE_FRIEND,
    DAILY_BONUS,
    BUILD,
    GET_CARDS,
    ACTIVATION_PET_SKILL,
};

// Such a quest is done once, when its amount reaches a target; any other is done with each deed.
constexpr bool countsAmount(BattlePassQuestType type) {
    return type == BattlePassQuestType::COST_SPINS ||
           (type >= BattlePassQuestType::BUILD && type <= BattlePassQuestType::ACTIVATION_PET_SKILL);
}

// The stages that a total of badges climbs: one for each threshold, then bonus units without end.
// Row i of the rewards is reached from stage i + 1 on.
struct PassTrack {
    List<int32_t> collectCounts;
    int32_t unitBadgeCount = 0, unitRewardSpins = 0, maxRewardSpins = 0;

    PassTrack() = default;
    explicit PassTrack(const Json& config)
        : collectCounts(as<List<int32_t>>(member(config, "collectCounts"))) {
        const auto bank = [&](const char* key) {
            return std::max(as<int32_t>(member(member(config, "bonusBank"), key)), 0);
        };
        unitBadgeCount = bank("unitBadgeCount");
        unitRewardSpins = bank("unitRewardSpins");
        maxRewardSpins = bank("maxRewardSpins");
        for (int32_t& threshold : collectCounts) threshold = std::max(threshold, 0);
    }

    int32_t maxStage() const { return static_cast<int32_t>(collectCounts.size()) - 1; }
    int32_t stageOf(int32_t total) const {
        if (total >= lastThreshold()) return saturatedSum(maxStage() + 1, bonusUnits(total));
        const auto next =
            std::ranges::find_if(collectCounts, [=](int32_t threshold) { return threshold > total; });
        return static_cast<int32_t>(next - collectCounts.begin());
    }
    int32_t lengthOf(int32_t stage) const {
        if (stage > maxStage()) return unitBadgeCount;
        return stage < 1 ? 0 : collectCounts[stage] - collectCounts[stage - 1];
    }
    int32_t progressOf(int32_t total) const {  // within its stage
        if (total >= lastThreshold()) return total - lastThreshold() - bonusUnits(total) * unitBadgeCount;
        const int32_t stage = stageOf(total);
        return stage == 0 ? total : total - collectCounts[stage - 1];
    }
    int32_t bankOf(int32_t total) const {
        return std::min(saturatedProduct(bonusUnits(total), unitRewardSpins), maxRewardSpins);
    }

private:
    int32_t lastThreshold() const { return collectCounts.empty() ? 0 : collectCounts.back(); }
    int32_t bonusUnits(int32_t total) const {
        return total > lastThreshold() && unitBadgeCount > 0 ? (total - lastThreshold()) / unitBadgeCount : 0;
    }
};
