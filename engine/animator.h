#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/assets.h"
#include "engine/component.h"
#include "engine/fields.h"

// Plays named clips of the tree below it. A clip is made of tweened parts, has a length, and calls an action of
// this object's components by name when it ends: clips without any part still take their time and call.
// The clips stand in assets/animations/NAME.xml.
class Animator : public Component {
public:
    Setting<std::string> clips{this, "clips"};

    void setTrigger(std::string_view name);  // stays set until a clip takes it
    void resetTrigger(std::string_view name);
    void setInteger(std::string_view name, int value);
    void setFloat(std::string_view name, float value);
    std::string_view stateName() const;  // of the clip that plays or played last
    void load(std::string_view clips);   // another set of clips
    void update(float seconds) override;
};

// A character that moves by named animations, one at a time on a track.
class Skeleton : public Component {
public:
    Setting<std::string> clips{this, "clips"};
    Setting<float> timeScale{this, "timeScale", 1.0f};
    Signal<std::string> onComplete;  // the name, at every end of an animation, of a loop too

    float play(std::string_view name, bool loop = false, int track = 0);  // its length in seconds; 0: no such
    void queue(std::string_view name, bool loop, double delay, int track = 0);
    void clear(int track = 0);
    void toSetupPose();
    void mirror(bool on);
    Object* bone(std::string_view name) const;  // follows the movement; hang things on it
    void update(float seconds) override;
};

// A burst or stream of little pictures.
class Particles : public Component {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    Setting<bool> loop{this, "loop"};
    Setting<int> count{this, "count", 12};
    Setting<float> lifeMin{this, "lifeMin", 0.6f};
    Setting<float> lifeMax{this, "lifeMax", 1.0f};
    Setting<float> speed{this, "speed", 300.0f};
    Setting<float> spread{this, "spread", 360.0f};
    Setting<float> gravity{this, "gravity"};
    Setting<Vec2> sizes{this, "sizes", Vec2(24, 40)};
    Setting<bool> playAtStart{this, "playAtStart", true};
    Signal<> onStop;  // when the last one is gone

    void play();  // from the beginning
    void stop();  // no new ones; the living ones end their way
    bool isPlaying() const;
    void shown() override;
    void update(float seconds) override;
};
