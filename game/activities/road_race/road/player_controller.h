#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/animator.h"
#include "game/activities/road_race/road/road_plan.h"
#include "game/activities/road_race/west_rush_activity.h"

class WestRushSceneManager;

// The runner of the road race, and the camera that follows him along z.
class PlayerController : public Component {
public:
    void init(WestRushSceneManager& roadScene, Object& cameraNode);
    void setPlayerPos(Vec3 position);  // the camera comes along at once

    // Until he stands at its end. `quiet`: the rest of a skipped move, without the roar.
    Flow<> moveAnim(Stretch stretch, Gait gait, TrailMark endMark, bool quiet);
    Flow<> cameraAlign();  // catches up, when he is far ahead
    void stopMoveAnim();
    void idle();

    void lateUpdate(float seconds) override;
    void destroyed() override { clearMegaSound(false); }

private:
    void playAnim(std::string_view action);
    void turn(float yaw, double seconds);
    void turnTowards(int step, double seconds);
    float cameraGap() const;  // how far he is ahead of his place in the picture

    Flow<> charge(Gait gait, int firstStep);
    Tween hop(const Stretch& stretch, Gait gait);
    Flow<> jump(Stretch stretch, Gait gait, TrailMark endMark);
    void playStepSound();

    void showTrail(Gait gait, bool quiet);
    void clearTrail(Gait gait);
    void clearMegaSound(bool endSound);

    Field<Animator> animator{this, "model"};
    Field<Object> backView{this, "backView"}, sideView{this, "sideView"}, frontView{this, "frontView"};
    Field<Object> megaMoveEffect{this, "megaMoveEffect"}, dashEffect{this, "dashEffect"};
    Field<Object> chargeEffect{this, "chargeEffect"};
    Setting<float> cameraDiffMax{this, "cameraDiffMax", 3.0f};
    Setting<float> cameraAlignTime{this, "cameraAlignTime", 0.8f};
    Setting<float> actionJumpTime{this, "actionJumpTime", 1.4f};
    Setting<float> actionJumpToGroundTime{this, "actionJumpToGroundTime", 0.8f};

    Ref<WestRushSceneManager> scene;
    Ref<Object> camera;
    float originCameraDiffPosZ = 0;
    bool cameraTracking = false;
    Tween sequence, turning, cameraSequence;
    Timer cheer, megaMoveLoop;
    std::string_view lastAnimName;
    int megaMoveAudioId = 0;
    int stepIndex = 0;
};
