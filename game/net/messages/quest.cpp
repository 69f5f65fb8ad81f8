/*
 * Lists the wire keys of the quest and token wheel messages, with one keys() for reading and
 * writing alike. The key "activityInfo" belongs to activityData, a single record, while the key
 * "activityData" belongs to activityList, so the names must not be matched by eye. Quest spin
 * replies are also held against the number in ProtocolSequencer.
 */
#include "game/net/messages/quest.h"

#include "game/net/protocol_sequencer.h"

void C2SQuestSpin::keys(Keys& key) { key("bet", bet)("questIndex", questIndex)("seq", seq); }

bool S2CQuestSpin::usable() const {
    // A failed reply passes whatever its seq. A success needs a result and must not be behind
    // QuestSeq(): with 7 there, 6 is refused and 7 passes.
    return !Succeed() || (seq >= ProtocolSequencer::QuestSeq() && spinResult);
}

void S2CQuestSpin::keys(Keys& key) {
    key.always()("coins", coins)("spinResult", spinResult)("seq", seq);
    key("activityInfo", activityData, When::Present);
}

void C2SClaimQuestReward::keys(Keys& key) { key("questIndex", questIndex); }

void S2CClaimQuestReward::keys(Keys& key) {
    key.always()("spins", spins)("coins", coins)("items", items);
    key("activityInfo", activityData, When::Present)("cardPackRewards", cardPackRewards, When::Filled);
    key("activityData", activityList, When::Present);
}

void S2CClaimQuestFreeItems::keys(Keys& key) {
    key.always()("items", items)("activityInfo", activityData, When::Present);
    key("activityData", activityList, When::Present);
}

void C2SRunTokenWheel::keys(Keys& key) { key("activityId", activityId)("seq", seq); }

// The wheel's items come in a list each.
void S2CRunTokenWheel::keys(Keys& key) {
    key("coins", coins)("spins", spins)("seq", seq);
    key("activityInfo", activityData, When::Present)("reset", reset);

    // Writing wraps each item in a list of its own, so that [a, b] goes out as [[a], [b]]; reading
    // uses the same local list and unwraps it below.
    List<Items> slots;
    for (const auto& item : rewards) slots.push_back({item});
    key("rewards", slots, When::Present);
    // A reply without the list leaves rewards as it was, and writing must not change it.
    if (!key.reading() || slots.missing()) return;
    rewards = std::vector<Shared<Item>>();
    // An empty slot becomes null instead of being dropped, so that later items keep their index:
    // [[a], [], [b]] gives a, null, b.
    for (const auto& slot : slots) rewards.push_back(slot.empty() ? nullptr : slot[0]);
}

void C2SClaimTokenWheel::keys(Keys& key) { key("activityId", activityId); }

void S2CClaimTokenWheel::keys(Keys& key) {
    key("items", items)("cardPackRewards", cardPackRewards, When::Present);
    key("activityData", activityList, When::Present);
}
