#pragma once

#include <string>

#include "game/data/records/pass_rules.h"

// One way to earn badges, as the pass's configuration lists it.
struct BattlePassQuest {
    int32_t passQuestId = 0;
    BattlePassQuestType passQuestType{};
    int32_t passQuestTarget = 0;  // of a quest that counts an amount
    int32_t rewardBadges = 0;
    int32_t maxCount = 0;  // how often a day any other quest can be done

    static BattlePassQuest parse(const Json& json);
    std::string getQuestDes() const;
};
