#pragma once

#include <string>

#include "engine/world/component.h"

class WorldCupActivity;
class WorldCupMainController;
struct BetInfo;
struct OddsInfo;
struct WorldCupGuessHelper;

std::string matchTitle(const OddsInfo& match);  // "Group match"
void showGuess(WorldCupGuessHelper& view, const WorldCupActivity& cup, const OddsInfo& match, int result);

// The ticket of a match to come, with a button for each result.
class WorldCupCellController : public Component {
public:
    void setMatchInfo(const WorldCupActivity& cup, const OddsInfo& match, WorldCupMainController& screen);
    void refreshBetInfo(const WorldCupActivity& cup);

private:
    int matchId = 0;
};

// The ticket of a match that is over or under way.
class WorldCupFinishCellController : public Component {
public:
    void setMatchInfo(const WorldCupActivity& cup, const OddsInfo& match);
};

// One of the player's bets, stamped with what has become of it.
class WorldCupBetCellController : public Component {
public:
    void setBetInfo(const WorldCupActivity& cup, const BetInfo& bet, WorldCupMainController& screen);
    void refreshStatus(const WorldCupActivity& cup);

private:
    int matchId = 0;
    int result = 0;
};
