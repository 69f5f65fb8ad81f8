#pragma once

#include <deque>
#include <set>
#include <string>

#include "tests/running_game.h"
#include "tools/soaker/mischief.h"
#include "tools/soaker/referee.h"
#include "tools/soaker/tireless_player.h"

// One run: the whole game with both its servers, played frame by frame.
class Soak {
public:
    struct Plan {
        std::uint64_t seed;
        double seconds;  // of game time, on each day
        int days = 1;
        Mischief::Kinds mischief;
        bool goOn;  // after a finding
        std::string screenshot;
        std::function<void(double seconds)> step = App::step;  // who measures frames makes them
    };
    Soak(RunningGame& game, Plan plan);

    // Both are true when nothing was found.
    bool play();
    bool takeOver();  // a game that runs already: for the plan's seconds, and then until the player is home
    void report(std::string_view finding) const;

    // A command of the tireless player, with as many frames as it takes.
    static void perform(const std::string& line, const std::function<void()>& frame);

private:
    void tellDifferences();
    std::string playUntil(double time);
    std::string takeTurn();
    std::string judge(bool anythingToTouch);
    void tellAndRestart(const std::string& finding);
    void perform(const std::string& line);
    void frame();
    void note(const std::string& line);

    const Plan plan_;
    RunningGame& game_;
    Mischief mischief_;
    Referee referee_;
    TirelessPlayer player_;
    std::deque<std::string> lastCommands_;
    std::string differences_;
    std::set<std::string> told_;  // findings after which it went on
    int turns_ = 0, turnsWithoutTime_ = 0;
    double lastTurnAt_ = 0;
};
