#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/app/inspection.h"
#include "tools/soaker/dice.h"

// Chooses what to do next, as a command of engine/platform/drive.h or "restart". It knows no feature.
class TirelessPlayer {
public:
    explicit TirelessPlayer(std::uint64_t seed) : dice_(seed) {}

    std::string explore(const std::vector<TouchSpot>& spots, bool mayLeaveTheGame);
    std::string headHome(const std::vector<TouchSpot>& spots);  // prefers whatever closes or goes back
    std::string pause();
    std::string stayAwayUntil(std::int64_t dayBegins, double visit);
    void noteAnswer();  // its last command has made the server answer

private:
    const TouchSpot& leastTried(const std::vector<TouchSpot>& spots);
    std::string touch(const TouchSpot& spot, const std::vector<TouchSpot>& all);
    std::string swipe();
    Vec2 anywhere();

    Dice dice_;
    std::map<std::string, int> tries_;  // by name with screen
    std::set<std::string> fruitful_;    // these move the game on, and are touched more often
    std::string lastTouched_;
    std::string habit_;
    int habitTurns_ = 0;
    bool mayType_ = false;
};
