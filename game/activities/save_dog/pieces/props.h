#pragma once

#include "engine/widgets/animator.h"
#include "game/activities/save_dog/pieces/map_piece.h"

// Rises, with what its string is tied to, until something sharp or hot pops it.
class BalloonController : public MapPiece {
public:
    void prepareForGame() override { tieString(false); }
    void startGame() override;
    void onTouch(Collider& other, Vec2 normal) override;
    void onOverlap(Collider& other) override;

    Ref<Object> targetNode;

private:
    void tieString(bool tied);
    void boomAnim() { vanish("BalloonBoom"); }

    Fields<Hinge> lineJointList{this, "link"};  // from the balloon down
    Fields<Collider> lineColliderList{this, "link"};
    Setting<float> balloonMass{this, "balloonMass", 2.0f};
    Setting<float> balloonGravity{this, "balloonGravity", -0.8f};
};

// In a level with bones a dog has to eat one.
class BoneController : public MapPiece {
public:
    void startGame() override;

private:
    Setting<float> bonemass{this, "bonemass", 0.3f};
    Setting<float> boneGravityScale{this, "boneGravityScale", 1.0f};
};

class BoulderController : public MapPiece {
public:
    void startGame() override { object().add<Body>(); }
};

class BoxAndPlankController : public MapPiece {
public:
    void startGame() override { object().add<Body>().mass = mass.get(); }

private:
    Setting<float> mass{this, "mass", 1.0f};
};

// Turns about its middle when something hits it.
class CrossController : public MapPiece {
public:
    void startGame() override;
};

// Throws back what falls on it, harder than it came.
class BoundingTableController : public MapPiece {
public:
    void startGame() override;
    void onTouch(Collider& other, Vec2 normal) override;

private:
    Setting<float> interval{this, "interval", 0.06f};
    Field<SpriteView> boundingRender{this, "boundingRender"};
};

class FanController : public MapPiece {
public:
    void startGame() override;

private:
    Field<Object> windArea{this, "windArea"};
    Field<Object> wind{this, "wind"};
    Field<Animator> animator{this, "animator"};
};

// Breaks when something too heavy touches it.
class IceController : public MapPiece {
public:
    void onTouch(Collider& other, Vec2 normal) override;

private:
    void DestroyIce();

    Setting<float> maxCapacity{this, "maxCapacity", 1.1f};
    Field<Animator> animator{this, "animator"};
    Action broken{this, "DestroyIce", [this] { DestroyIce(); }};
    bool _isBreaking = false;
};

// Goes to and fro, a cell a second, with the spikes that stand on it.
class MobilePlatformController : public MapPiece {
public:
    void startGame() override;
    void fixedUpdate() override;

    int leftordown = 0, rightorup = 0;  // cells from its start
    int direction = 1;                  // not 0: to the right first, or down

private:
    void CheckSpikes();

    Field<Object> arrow1{this, "arrow1"};
    Field<Object> arrow2{this, "arrow2"};
    Setting<int> platType{this, "platType", 1};  // 0 moves along y
    Setting<float> unitTime{this, "unitTime", 1.0f};

    std::optional<Vec3> origin;  // from its start on
    float cells = 0;             // from there
    bool forwards = true;        // to the right, or up
    bool isLooping = false;
};
