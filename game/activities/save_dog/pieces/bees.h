#pragma once

#include "game/activities/save_dog/pieces/map_piece.h"

// What all kinds of bees share: their wings, and that a hive sends them out.
class BeeBase : public MapPiece {
public:
    void init(LevelController& level) override;
    virtual void flyOut(Vec2 bornPos, bool leftToWards) = 0;

protected:
    enum class BeeStatus { FlyAway, Attack, Collision };
    static Vec2 RotateVector2(Vec2 v, float degrees);  // clockwise

private:
    Field<SpriteView> beeRenderer{this, "beeRenderer"};
};

// Flies a little way, dives at the nearest dog, bounces off what it hits, brakes, and dives again.
class Bee2Controller : public BeeBase {
public:
    static BeeBase* createBee(LevelController& level, int index);
    void flyOut(Vec2 bornPos, bool leftToWards) override;

    void fixedUpdate() override;
    void onTouch(Collider& other, Vec2 normal) override;
    void onOverlap(Collider& other) override;

private:
    void flyAway();
    void brake();
    void startAttack();
    static float getBeeAngle(Vec2 from, Vec2 to);

    Setting<float> speed{this, "speed", 1.8f};
    Ref<Body> body;  // from its start on
    BeeStatus _beeStatus = BeeStatus::FlyAway, _nextBeeStatus = BeeStatus::FlyAway;
    Vec2 flyAwayPos{0};
    float _collisionCoefficient = 1.5f;
    int clockwise = 1;
};

// Sends out eight bees, in three waves.
class HiveController : public MapPiece {
public:
    void startGame() override;

private:
    void beesOut(int startIndex, int endIndex);

    Setting<bool> leftTowards{this, "leftTowards"};
    Field<Object> bornNode{this, "bornNode"};
};
