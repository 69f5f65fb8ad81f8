#pragma once

#include <map>
#include <vector>

#include "game/activities/road_race/road/road_plan.h"
#include "game/activities/road_race/west_rush_activity.h"
#include "game/app/scenes/event_scene.h"

class PlayerController;
class WestRushRoadController;
class WestRushStageController;
class WestRushUIController;
struct WestRushSceneHelper;

// The scene of the road race: an endless road of four sections that are used again and again, and the runner who
// follows the server's step on it.
class WestRushSceneManager : public EventSceneController {
public:
    // What the wheel has shown.
    struct Move {
        int moves = 0;
        int bet = 1;
        bool hasDash = false;
        bool megaMove = false;
        Shared<Item> trailItem;
    };

    bool OnShow(ActivityBase* activity) override;
    void Release() override;

    int getStep() const { return step; }  // where the runner stood last; it moves on when he arrives
    int getEndStep() const { return milestones.back(); }
    WestRushUIController& getUIController() const { return *uiController; }

    // For the screen: west_rush_moves.cpp
    void checkRoadChange();             // the server's map has changed
    Later<bool> playerMove(Move move);  // to the server's step, until he is there
    void skipFunction();
    Flow<> checkBoxReward(int boxStep);  // until the box that is due has been opened

    // For the runner
    void touchStage(int tile, bool finalStep);
    void stepOff();

    // For the tiles: these stand on the road, and each is none when its view is missing or all are in use
    Object* getStageEffect(ItemType itemType);  // a coin or spins, until it is hidden again
    Object* getStageBox(ItemType itemType, int itemId);

private:
    void initRoad();
    void resetRoadByStep(int tile);
    WestRushStageController* getStageByStep(int tile) const;
    void checkCurStage(int tile);
    void placeRunner();

    Flow<> play(Move move, bool skipMove);
    Flow<> runLeg(int from, int to, int bet, Gait gait, TrailMark endMark, bool skipMove);
    Flow<> skip();
    void finish(const Move& move, int arrivedAt);

    ActivityRef<WestRushActivity> race;
    std::vector<int> milestones;
    Ref<WestRushSceneHelper> view;
    Ref<WestRushUIController> uiController;
    Ref<PlayerController> player;
    std::vector<Ref<WestRushRoadController>> roadList;
    std::map<ItemType, std::vector<Ref<Object>>> stageEffectMap;
    Ref<Object> giftBox1, giftBox2, finalBox;
    Ref<WestRushStageController> curStage;
    int step = 0;

    Routine moving;
    Move currentMove;
    Later<bool> arrived;
    int midwayDashStep = 0;
};
