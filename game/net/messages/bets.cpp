/*
 * Ties the fields of the betting messages to their names. All are plain lists except the pushed
 * matches, which are read by hand to be keyed anew.
 */
#include "game/net/messages/bets.h"

void C2SPlaceBet::keys(Keys& key) { key("matchId", matchId)("result", result)("bet", bet); }

void S2CPlaceBet::keys(Keys& key) { key("betInfo", betInfo); }

void C2SUpdateMyBets::keys(Keys& key) { key("activityId", activityId)("matchIds", matchIds, When::Given); }

void S2CUpdateMyBets::keys(Keys& key) { key("activityInfo", activityData, When::Present); }

void C2SGetFinishedMatches::keys(Keys& key) { key("activityId", activityId); }

void S2CGetFinishedMatches::keys(Keys& key) { key("finishedMatches", finishedMatches, When::Given); }

void C2SClaimWorldCupWin::keys(Keys& key) {
    key("activityId", activityId)("matchId", matchId)("result", result);
}

void S2CClaimWorldCupWin::keys(Keys& key) {
    key("activityId", activityId)("matchId", matchId)("result", result)("win", win)("status", status);
}

// Each match counts under its own id, whatever its member is called.
void S2CPushMatches::keys(Keys& key) {
    key.always();
    if (!key.reading()) {
        key("updatedMatches", updatedMatches);
        return;
    }
    // Starts from an empty map, so matches of an earlier read do not linger.
    updatedMatches = std::map<int32_t, Shared<OddsInfo>>();
    const Source matches = key["updatedMatches"];
    // A value that is absent or not an object leaves the map empty.
    for (std::size_t i = 0; matches.isObject() && i < matches.size(); ++i) {
        auto match = OddsInfo::Parse(matches[i]);
        // A member "a" holding a match with id 12 is stored under 12; if two share an id, the
        // later one stays.
        updatedMatches[match->id] = match;
    }
}
