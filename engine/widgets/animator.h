#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/drawing/graphic.h"
#include "engine/world/fields.h"

struct Clip;
struct Clips;

// The name of a file of clips. One that isn't there is a fault of the template.
class ClipsSetting : public Setting<std::string> {
public:
    explicit ClipsSetting(Component* owner) : Setting(owner, "clips") {}
    void operator=(std::string name);
    const std::shared_ptr<const Clips>& loaded() const;

    bool set(std::string_view name) override;
    void copy(const Binding& from, const Counterpart& counterpart) override;

private:
    Ref<Bundle> home_;
    mutable std::shared_ptr<const Clips> loaded_;
};

// Plays named clips of the tree below it, one after the other. A clip is made of tweened parts, has a length,
// and calls an action of this object's components by name when it ends: clips without any part still take
// their time and call. The clips stand in animations/NAME.xml, see engine/widgets/clips.h.
class Animator : public Component {
public:
    ClipsSetting clips{this};

    // Plays the clip of that name; stays set until the one before has ended, unless that loops or may be `cut`.
    void setTrigger(std::string_view name);
    void resetTrigger(std::string_view name);
    void play(std::string_view name);  // at once, whatever plays or is set
    bool hasClip(std::string_view name) const;
    void setFloat(std::string_view name, float value);
    std::string_view stateName() const;  // of the clip that plays or played last
    void load(std::string_view clips);   // another set of clips
    void shown() override;
    void update(float seconds) override;

private:
    void begin(const Clip& clip);
    void beginNext();

    const Clip* clip_ = nullptr;  // plays, or played last
    float time_ = 0;
    bool playing_ = false;
    std::vector<std::string> triggers_;
    std::map<std::string, float, std::less<>> numbers_;
};

// A character that moves by named animations, one at a time on a track. They are clips as those of an
// animator.
class Skeleton : public Component {
public:
    ClipsSetting clips{this};
    Setting<float> timeScale{this, "timeScale", 1.0f};
    Signal<std::string> onComplete;  // the name, at every end of an animation, of a loop too

    float play(std::string_view name, bool loop = false, int track = 0);  // its length in seconds; 0: no such
    void queue(std::string_view name, bool loop, double delay, int track = 0);  // after the one that plays
    void clear(int track = 0);
    void toSetupPose();
    void mirror(bool on);
    Object* bone(std::string_view name) const;       // what hangs on it is drawn with the movement
    Vec3 bonePosition(std::string_view name) const;  // in the world, where the animation shows it now
    void load(std::string_view clips);               // another set of animations
    void update(float seconds) override;

private:
    struct Track {
        const Clip* clip = nullptr;
        bool loop = false;
        float time = 0;
        struct Next {
            std::string name;
            bool loop;
            float in;  // seconds after the end
        };
        std::vector<Next> queue;
    };
    void advance(int track, float seconds);

    std::map<int, Track> tracks_;
};

// A burst or stream of little pictures.
class Particles : public Graphic {
public:
    Setting<Ref<Sprite>> sprite{this, "sprite"};
    Setting<bool> loop{this, "loop"};
    Setting<int> count{this, "count", 12};          // of a burst; in a loop, in the time that one lives
    Setting<float> duration{this, "duration"};      // seconds over which a burst comes; 0: at once
    Setting<Vec2> source{this, "source"};           // size of the rectangle in which they begin
    Setting<float> lifeMin{this, "lifeMin", 0.6f};  // seconds
    Setting<float> lifeMax{this, "lifeMax", 1.0f};
    Setting<float> speed{this, "speed", 300.0f};       // units a second
    Setting<float> slowest{this, "slowest", 0.5f};     // share of that; 1: all are equally fast
    Setting<float> direction{this, "direction"};       // degrees, clockwise from straight up
    Setting<float> spread{this, "spread", 360.0f};     // degrees, around that
    Setting<float> sway{this, "sway"};                 // how far one may swing out of its way, and back
    Setting<float> gravity{this, "gravity"};           // units a second, each second
    Setting<Vec2> sizes{this, "sizes", Vec2(24, 40)};  // smallest and largest
    Setting<float> endSize{this, "endSize", 1.0f};     // share of its size that is left at its end
    Setting<float> fade{this, "fade", 1 / 3.0f};       // the last share of its life, in which it fades
    Setting<float> flips{this, "flips"};               // turns a second about its own axis, like a coin
    Setting<bool> playAtStart{this, "playAtStart", true};
    Signal<> onStop;  // when the last one is gone

    void play();  // from the beginning
    void stop();  // no new ones; the living ones end their way
    bool isPlaying() const { return playing_; }
    void shown() override;
    void update(float seconds) override;
    void draw(Painter& painter) override;
    bool hasOwnSize() const override { return true; }

private:
    struct Bit {
        Vec2 at{0}, speed{0}, sway{0};
        float size, life, age = 0, turn, spin, flip;
    };
    Bit& emit();
    void emitOwed(float seconds);
    void advance(Bit& bit, float seconds) const;

    std::vector<Bit> bits_;
    bool playing_ = false, emitting_ = false;
    float owed_ = 0;  // bits that the time has brought
    int emitted_ = 0;
};
