#pragma once

#include <vector>

#include "game/activities/activity_manager.h"
#include "game/activities/counting/counting_activity.h"

struct BoatRaceRobot;

// A race against four robots to a goal of points, which spins, attacks and raids bring. The player's place is
// drawn, and the robots are steered around it. The race lives on the phone; the server opens it and pays for it.
class BoatRaceActivity : public CountingActivity {
public:
    static constexpr int boats = 5, prizePlaces = 3;  // places count from 0; seat 0 is the player's
    enum class EndStatus { NoRace = -1, Running, Won, PrizesTaken, TimeOver };

    static BoatRaceActivity* getBoatRaceActivity();      // none while the event isn't open
    static BoatRaceActivity* getFinishedRaceActivity();  // one whose time has run out in the middle of a race

    // Both call back once, after a notice when they fail: boat_race_requests.cpp
    void startRace(std::function<void(bool started)> callback) const;
    void endRace(Callback callback) const;  // and after the prize has been collected

    // Scoring. True when there were points.
    bool checkRaceValueChanged(int symbolCount, int bet);
    static bool checkRaceAttackRaidResult(bool isAttack, bool isPerfect, int bet);  // perfect: also a hit

    // How the race stands
    bool isRacing() const;
    bool activityEnd() const;  // it runs, and the event is over
    EndStatus getRaceEndStatus() const;
    int getGoalScore() const { return race.goal; }
    int getPlayerScore() const { return race.score; }
    int getPlayerRank() const { return race.rank; }  // the drawn one
    int getShowRank() const;                         // that of the moment; -1 without a race
    std::vector<int> getSortPlayerSeat() const;      // the leader first
    const List<Shared<BoatRaceRobot>>& getRobotList() const { return race.robots; }
    int getLastShowScore() const { return race.lastShowScore; }
    void updateLastShowScore();
    Items getRankReward(int rank) const;
    static int goalFor(float targetCoeff, int spins);

    void openRaceMain(Callback callback, bool finish) const;
    Flow<> onOver() override;  // a race that ran is brought to its end

    void onInit(const Json& config) override;
    void setActivityData(Shared<ActivityData> data) override;
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override;
    bool showRedDot() const override { return true; }
    void onEntranceClicked() override;

private:
    // All of one race, as it is saved.
    struct Race : Record<Race> {
        int32_t activityId = 0;
        int32_t score = 0, rank = -1, timeSection = -1, goal = 0, lastShowScore = 0;
        List<Shared<BoatRaceRobot>> robots;  // the best placed first

        void keys(Keys& key);
        bool isSound() const;
    };

    Items getAllRewards() const override;
    void readRewardsGroup(const Json& group);
    void resumeRace();
    void initRaceInfo();
    void checkRobotRank();
    bool addPoints(int payout, int bet);
    void scoreUpdate(int score);
    std::int64_t raceTime() const;
    void save() const;
    void forgetRace();

    static Flow<> askToStart(ActivityRef<BoatRaceActivity> event, std::function<void(bool)> callback);
    static Flow<> askToEnd(ActivityRef<BoatRaceActivity> event, Callback callback);

    Json _ranksGroupRule;
    float _targetCoeff = 0;
    List<Items> _rewardList;
    int _minGoalScore = 0;
    std::vector<int> _payoutList;
    Race race;
};
