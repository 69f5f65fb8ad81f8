#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/graphic.h"
#include "engine/motion/tween.h"

class Bundle;

// How an animation shows an object, beside where it really is: layouts, tweens and the game's code keep their
// values.
class Pose : public Visual {
public:
    Vec2 move{0}, scale{1};
    float turn = 0, alpha = 1;
    void shape(Look& look) const override;
};

// A named movement of a tree. In animations/NAME.xml, of the template's own folder or else of assets/:
//   <Clips>
//     <Clip name="open" call="ShowOver">
//       <Part scale="0.5, 1" ease="OutBack" seconds="0.3"/>
//       <Part node="hand" move="0 -20, 0 0" at="0.1" seconds="0.2"/>
//     </Clip>
//   </Clips>
// A part changes `scale`, `move`, `turn` or `alpha` of a node, or else of the root, from one value to the
// next.
struct Clip {
    struct Part {
        std::string node;
        enum class What { Scale, Move, Turn, Alpha } what;
        std::vector<Vec2> values;
        float at = 0, seconds = 0;
        Ease ease = Ease::Default;
    };

    std::string name;
    std::string state;  // what the animator calls it while it plays; its name unless given
    std::string call;   // the action at its end
    std::string speed;  // a number of the animator that it follows
    float seconds = 0;
    bool loop = false;
    bool cut = false;    // the next trigger cuts it off, without its call
    bool start = false;  // plays by itself when the object shows
    std::vector<Part> parts;

    void show(Object& root, float time) const;
};

struct Clips {
    std::vector<Clip> all;
    const Clip* find(std::string_view name) const;

    // Empty ones with one log line when missing.
    static std::shared_ptr<const Clips> load(const std::string& name, Bundle* home = nullptr);
    static void add(const std::string& name, std::string_view xml);  // in place of the stored ones
    static void rest(Object& root);                                  // as without any animation
};
