#pragma once

#include <string_view>

#include "engine/motion/tween.h"
#include "engine/world/fields.h"

// A panel that slides in from beyond the screen's edge while rewards fly to it, stays a moment, and leaves.
class SlidingPanel : public Component {
public:
    void moveAnim();  // one that shows already stays, and its time begins again

protected:
    struct Slide {
        Vec2 hiddenPlace;
        double hold;  // seconds
    };
    explicit SlidingPanel(Slide slide) : _slide(slide) {}

    // A hidden instance of a common template; none when that is missing.
    template <class Panel>
    static Panel* create(std::string_view prefabName, Object& parent) {
        return dynamic_cast<Panel*>(createHidden(prefabName, parent));
    }

private:
    static SlidingPanel* createHidden(std::string_view prefabName, Object& parent);

    Field<Object> bgNode{this, "bgNode"};
    Slide _slide;
    Tween _sequence;
};
