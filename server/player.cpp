/*
 * Reads or writes a player's record through the same `keys`, folding the subjects' opened states
 * into `more`.
 */
#include "server/player.h"

void Player::keys(Keys& key) {
    KProfile::keys(key);
    key("robot", robot)("buildingCount", buildingCount)("finishedGuides", finishedGuides);
    key("attackBet", attackBet)("raidBet", raidBet)("raidTarget", raidTarget)("raidCoins", raidCoins);
    key("lastGuid", lastGuid);
    // Otherwise states opened earlier would hide, and later overwrite, what is read now.
    if (key.reading()) opened_.clear();
    for (auto& [name, opened] : opened_) more[name] = opened.write(opened.state.get());
    key("more", more);
}

void readValue(DailyCount& value, Source source) { Keys{source}("day", value.day)("count", value.count); }

Json writeValue(const DailyCount& value) { return {{"day", value.day}, {"count", value.count}}; }
