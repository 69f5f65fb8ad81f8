#pragma once

#include <functional>

#include "engine/physics/physics.h"
#include "engine/widgets/widgets.h"

class LevelController;

// Anything in a level that moves or reacts. It is inert until the player's line is placed.
class MapPiece : public ContactListener {
public:
    virtual void init(LevelController& level);
    virtual void prepareForGame() {}
    void start();

protected:
    virtual void startGame() {}
    virtual void onTouch(Collider& /*other*/, Vec2 /*normal*/) {}  // `normal` points away from the other
    virtual void onOverlap(Collider& /*other*/) {}                 // where one of them is a trigger

    LevelController& level() const { return *_levelController; }
    Object* vanish(std::string_view effect);  // hides it, and shows the effect in its place

    static bool isNamed(const Collider& other, std::initializer_list<std::string_view> names);
    static bool nameHas(const Collider& other, std::string_view part);
    static Vec2 unit(Vec2 way);  // zero for next to nothing

private:
    void onContact(Collider& other, Vec2 normal) final;
    void onTrigger(Collider& other) final;

    Ref<LevelController> _levelController;
    bool _hasStarted = false;
};

// Shows pictures one after the other, each after its wait. A missing picture leaves the one before.
class FrameAnimation : public Component {
public:
    struct Frame {
        float wait;
        Ref<Sprite> sprite;
    };

    void play(SpriteView& view, std::vector<Frame> frames, bool loop);
    void stop() { _frames.clear(); }
    bool isPlaying() const { return !_frames.empty(); }
    void update(float seconds) override;

private:
    Ref<SpriteView> _view;
    std::vector<Frame> _frames;
    std::size_t _next = 0;
    float _waited = 0;
    bool _loop = false;
};
