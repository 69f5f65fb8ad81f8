#pragma once

#include <vector>

#include "engine/widgets/widgets.h"
#include "game/activities/road_race/west_rush_activity.h"

class WestRushSceneManager;

// One tile: its top shows its mark, and it dips under the runner. What stands on it is lent by the scene.
class WestRushStageController : public Component {
public:
    void setStep(WestRushSceneManager& roadScene, int newStep);  // blank again, for another stretch of road
    int getStep() const { return step; }

    void setStageItem(TrailMark mark, bool init);  // without `init` nothing is put behind the runner
    void setGiftBox(int kind, bool showBox);
    void clearEffect();  // its coin or spins; a box stays

    void steppedOn();
    void steppedOff();
    void steppedAnim(bool finalStep);

private:
    void setMat(std::string_view look, float yaw = 0);
    void setFind(TrailMark mark, bool init);

    Field<Object> dip{this, "dip"};
    Field<Image> top{this, "top"};
    Setting<Ref<Atlas>> looks{this, "looks"};

    Ref<WestRushSceneManager> scene;
    Ref<Object> stageEffectObj;
    TrailMark effectType = TrailMark::None;
    int step = 0;
};

// Fifty tiles with their bridges and the desert beside them. The scene has four, and moves them ahead.
class WestRushRoadController : public Component {
public:
    void build(WestRushSceneManager& roadScene, const Template& tile, const Template& bridge);
    void init(int index, const WestRushActivity* race, int midwayDash);
    void resetByServer(const WestRushActivity& race, bool init);

    int getRoadIndex() const { return roadIndex; }
    int getRoadMin() const;
    int getRoadMax() const;
    WestRushStageController* getStageByStep(int step) const;  // none when it lies in another section

private:
    void showFakeRandomReward(const Json& stageConfig);
    void markMilestones(const WestRushActivity& race);

    Ref<WestRushSceneManager> scene;
    std::vector<Ref<WestRushStageController>> stageList;
    std::vector<Ref<Object>> bridgeList;
    int roadIndex = 0;
};
