#pragma once

#include "engine/widgets/animator.h"
#include "engine/widgets/stroke.h"
#include "game/activities/save_dog/pieces/map_piece.h"

// Goes off after its time and takes the dogs that it can see; in magma it takes them all.
class BombController : public MapPiece {
public:
    void prepareForGame() override;
    void startGame() override;
    void update(float seconds) override;
    void onOverlap(Collider& other) override;

private:
    enum class Blast { Timed, Big };
    void boomAnim(Blast blast);
    bool reaches(const Object& dog) const;

    Setting<float> blastRange{this, "blastRange", 2.0f};
    Setting<float> boomForce{this, "boomForce", 3.0f};
    Setting<int> timeCountDown{this, "timeCountDown", 5};
    Setting<float> mass{this, "mass", 1.0f};
    Field<Text> timeLabel{this, "timeLabel"};

    float _time = 0;
    bool _start = false;
};

// Pulls at every dog, however far away.
class HoleController : public MapPiece {
public:
    void startGame() override;
    void fixedUpdate() override;

private:
    Setting<float> holeForce{this, "holeForce", 10.0f};
    bool _start = false;
};

// Lets itself down through everything, and takes the first dog or line that it meets back up.
class SpiderController : public MapPiece {
public:
    void startGame() override;
    void fixedUpdate() override;
    void lateUpdate(float) override;
    void onTouch(Collider& other, Vec2 normal) override;

private:
    enum class Status { Resting, GoingDown, GoingUp };
    void fold();

    Setting<float> speed{this, "speed", 1.8f};
    Setting<float> edgeBottm{this, "edgeBottm", -4.0f};
    Field<Animator> animator{this, "animator"};
    Field<Stroke> thread{this, "thread"};

    Status _status = Status::Resting;
    std::optional<Vec3> originPos;
    Ref<Body> _targetRigidbody2D;
};

// Rolls, and hurts by its name.
class SpikesBallController : public MapPiece {
public:
    void startGame() override { object().add<Body>(); }
};
