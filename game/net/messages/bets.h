/*
 * Messages for placing bets, following them and claiming wins. Four requests have a reply of the
 * same name; S2CPushMatches has no request and arrives unasked. A bet is identified by its match
 * and the result betted on, which the claim therefore sends again.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/world_cup_bets.h"
#include "game/net/messages/message.h"

// Bets in gems on the results of matches: 0 for the first team, 1 for the second, 2 for a draw.

struct C2SPlaceBet : C2S {
    // The match alone names the bet's place; activityId is not sent, unlike in the other three
    // requests.
    int32_t matchId = 0;
    int32_t result = 0;
    int32_t bet = 0;

    Str Route() const override { return "logic.activityHandler.placeBet"; }
    void keys(Keys& key) override;
};

struct S2CPlaceBet : Reply<S2CPlaceBet> {
    Shared<BetInfo> betInfo;

    void keys(Keys& key) override;
};

struct C2SUpdateMyBets : C2S {
    int32_t activityId = 0;
    List<int32_t> matchIds;

    Str Route() const override { return "logic.activityHandler.updateMyBets"; }
    void keys(Keys& key) override;
};

struct S2CUpdateMyBets : Reply<S2CUpdateMyBets> {
    // The bets come back inside the event's record, under "activityInfo", and not as a list of
    // their own.
    Shared<ActivityData> activityData;

    void keys(Keys& key) override;
};

struct C2SGetFinishedMatches : C2S {
    int32_t activityId = 0;

    Str Route() const override { return "logic.activityHandler.getFinishedMatches"; }
    void keys(Keys& key) override;
};

struct S2CGetFinishedMatches : Reply<S2CGetFinishedMatches> {
    List<Shared<OddsInfo>> finishedMatches;

    void keys(Keys& key) override;
};

struct C2SClaimWorldCupWin : C2S {
    int32_t activityId = 0;
    int32_t matchId = 0;
    int32_t result = 0;

    Str Route() const override { return "logic.activityHandler.claimWorldCupWin"; }
    void keys(Keys& key) override;
};

// Repeats event, match and result of the claim, so the bet can be found again from the reply
// alone.
struct S2CClaimWorldCupWin : Reply<S2CClaimWorldCupWin> {
    int32_t activityId = 0;
    int32_t matchId = 0;
    int32_t result = 0;
    int32_t win = 0;     // in gems
    int32_t status = 0;  // of the bet

    void keys(Keys& key) override;
};

// Matches that have changed, pushed by the server.
struct S2CPushMatches : Reply<S2CPushMatches> {
    // Keyed by OddsInfo::id. Holds only the matches of this push, so merge it into the known ones
    // instead of replacing them.
    Map<int32_t, Shared<OddsInfo>> updatedMatches;

    void keys(Keys& key) override;
};
