/*
 * Sends the events of the activities, from dice voyage to treasure hunt. Each method names its
 * parameters and locals after the fields, and FIELDS turns those names together with the values
 * into a LogEvent for sendToServer. Renaming a parameter or local therefore renames the field in
 * the data. Lists of items are first flattened by textOf into one text. Where a show_id is made
 * here, it is the server time at the call.
 */
#include "game/analytics/log_manager.h"
#include "game/core/server_clock.h"
#include "game/data/records/item.h"

namespace {
// "[Coin,5000,0][Spins,10,0]"
Str textOf(const List<Shared<Item>>& items) {
    // A null item is skipped, and nothing is put between the items because each brings its own
    // brackets.
    std::string text;
    for (const Shared<Item>& item : items)
        if (item) text += item->toString();
    return text;
}
}  // namespace

// Dice voyage

void LogManager::logVotStart(int activity_item_id, std::int64_t guid) {
    const std::int64_t show_id = ServerClock::now();
    sendToServer("vot_start", FIELDS(show_id, activity_item_id, guid));
}

void LogManager::logVotStage(int stage_id, const Shared<Item>& item, std::int64_t guid, int enough_gems) {
    // Wrapped in a list of one, so that a null item gives an empty text instead of being
    // dereferenced.
    const Str stage_reward = textOf({item});
    sendToServer("vot_stage", FIELDS(stage_id, stage_reward, guid, enough_gems));
}

void LogManager::logVotRevive(int stage_id, std::int64_t revive_cost, std::int64_t guid, const Str& purchase,
                              int stop_list) {
    sendToServer("vot_revive", FIELDS(stage_id, revive_cost, guid, purchase, stop_list));
}

void LogManager::logVotEnd(const Str& result, int stage_id, std::int64_t guid) {
    sendToServer("vot_end", FIELDS(result, stage_id, guid));
}

// Quest slot

void LogManager::logQuestEnter(const Str& quests_name, const Str& activity_id) {
    const std::int64_t show_id = ServerClock::now();
    // activity_id is a Str in the quest events, so it goes out as a text, while the other
    // activities send a number under that name.
    sendToServer("quest_enter", FIELDS(show_id, quests_name, activity_id));
}

void LogManager::logQuestSpin(const Str& slot_type, const Str& result, int result_payout, std::int64_t bet,
                              std::int64_t prop_get_number, int quest_index, const Str& quests_name,
                              const Str& activity_id) {
    // The preprocessor turns the line break into a single space, so LogEvent::of still drops
    // exactly a comma and a space between two names.
    sendToServer("quest_spin", FIELDS(slot_type, result, result_payout, bet, prop_get_number, quest_index,
                                      quests_name, activity_id));
}

void LogManager::logQuestReward(int quest_index, const Str& quests_name, const Str& activity_id) {
    sendToServer("quest_reward", FIELDS(quest_index, quests_name, activity_id));
}

// Token wheel and target shooting

void LogManager::logTokenWheelEnter(int activity_id) {
    // The event is called a click, not an enter as in quest_enter; the exit below is
    // token_wheel_close_click likewise.
    sendToServer("token_wheel_click", FIELDS(activity_id));
}

void LogManager::logTokenWheelSpin(int activity_id, int reward_id, int spin_time, int activity_spin_time,
                                   int token_count) {
    sendToServer("token_wheel_spin",
                 FIELDS(activity_id, reward_id, spin_time, activity_spin_time, token_count));
}

void LogManager::logTokenWheelExit(int activity_id) {
    sendToServer("token_wheel_close_click", FIELDS(activity_id));
}

// Battle pass

void LogManager::logPassReward(int activity_id, int reward_index, int pass_active) {
    // The order differs from that of the parameters, which does not matter: fields are stored by
    // name in a JSON object.
    sendToServer("pass_reward", FIELDS(reward_index, pass_active, activity_id));
}

void LogManager::logPassBonusBank(int activity_id, int bonus_bank_spins) {
    sendToServer("pass_bonus_bank", FIELDS(activity_id, bonus_bank_spins));
}

void LogManager::logPassQuest(int activity_id, const Str& questKey) {
    // Named for the field, and set to 0 so that the event has a defined number if readNumber
    // stores none.
    int pass_quest_id = 0;
    readNumber(questKey, pass_quest_id);
    sendToServer("pass_quest", FIELDS(pass_quest_id, activity_id));
}

void LogManager::logPassPay(int activity_id, int collect_count) {
    sendToServer("pass_pay", FIELDS(collect_count, activity_id));
}

void LogManager::logPassLevelUp(int activity_id, int stage) {
    sendToServer("pass_level_up", FIELDS(stage, activity_id));
}

// Save-the-dog

void LogManager::logLevelEnter(int level_id) { sendToServer("level_enter", FIELDS(level_id)); }

// The star count is taken but not sent; logLevelComplete has a stars field.
void LogManager::logLevelEnd(int level_id, const Str& result, int tips, int /*star*/, int skip) {
    sendToServer("level_end", FIELDS(level_id, result, tips, skip));
}

// show_id comes from the caller here and is a text, unlike the server time used above.
void LogManager::logLevelComplete(const Str& show_id, int level_id, int ad_popup, int stars) {
    sendToServer("level_complete", FIELDS(show_id, level_id, ad_popup, stars));
}

void LogManager::logDogReward(int activity_id, int level_id, int energy) {
    sendToServer("dog_reward", FIELDS(activity_id, level_id, energy));
}

// Egg raids

void LogManager::logEggRaidEnter(int activity_id) { sendToServer("egg_raid_enter", FIELDS(activity_id)); }

void LogManager::logEggRaidExchange(int activity_id, int exchange_type, const Str& current_eggs) {
    sendToServer("egg_raid_exchange", FIELDS(activity_id, exchange_type, current_eggs));
}

void LogManager::logEggRaidGain(int activity_id, int egg_type, int egg_count) {
    sendToServer("egg_raid_gain", FIELDS(activity_id, egg_type, egg_count));
}

// Boat race

void LogManager::logBoatRaceJoin(int activity_id, int index, int goal) {
    sendToServer("boat_race_join", FIELDS(activity_id, index, goal));
}

void LogManager::logBoatRaceCollect(int activity_id, int index, int goal, int collect,
                                    const std::array<int, 4>& robotScore, std::int64_t collect_time) {
    // FIELDS needs plain names: robotScore[0] would itself become the field name. The scores 3, 5,
    // 0, 2 go out as robot1 = 3, robot2 = 5, robot3 = 0 and robot4 = 2.
    const auto [robot1, robot2, robot3, robot4] = robotScore;
    sendToServer("boat_race_collect",
                 FIELDS(activity_id, index, goal, collect, robot1, robot2, robot3, robot4, collect_time));
}

void LogManager::logBoatRaceReward(int activity_id, int index, int goal, int rank, std::int64_t finish_time,
                                   const List<Shared<Item>>& rewards) {
    // Two items give one text such as [Coin,5000,0][Spins,10,0], so the event has a single reward
    // field for however many there are.
    const Str reward = textOf(rewards);
    sendToServer("boat_race_reward", FIELDS(activity_id, index, goal, finish_time, rank, reward));
}

// West rush

void LogManager::logWestRushCollect(int activity_id, int collect_count, int collect_bet,
                                    const Str& slot_result) {
    sendToServer("west_rush_collect", FIELDS(activity_id, collect_count, collect_bet, slot_result));
}

void LogManager::logWestRushSpin(int activity_id, int spin_result, int spin_bet, int double_result) {
    sendToServer("west_rush_spin", FIELDS(activity_id, spin_result, spin_bet, double_result));
}

void LogManager::logWestRushReward(int activity_id, int reward_step, const Str& reward_type,
                                   const List<Shared<Item>>& rewards, int reward_index, int difficulty) {
    // The text goes out as reward_item here, but as reward in boat_race_reward.
    const Str reward_item = textOf(rewards);
    sendToServer("west_rush_reward",
                 FIELDS(activity_id, reward_step, reward_type, reward_item, reward_index, difficulty));
}

// Treasure hunt

void LogManager::logTreasureHuntEnter(int activity_id) {
    sendToServer("treasure_hunt_click", FIELDS(activity_id));
}

void LogManager::logTreasureHuntKey(int activity_id, int key_count, const Str& collect_from) {
    sendToServer("treasure_hunt_key", FIELDS(activity_id, key_count, collect_from));
}

void LogManager::logTreasureHuntReward(int activity_id, const Str& reward_type, int stage_id,
                                       int rewardListIndex) {
    // This field keeps the camel case of the parameter, rewardListIndex, among names in snake
    // case.
    sendToServer("treasure_hunt_reward", FIELDS(activity_id, reward_type, stage_id, rewardListIndex));
}
