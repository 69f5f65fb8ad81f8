#pragma once

#include "engine/widgets/widgets.h"

// The look of a switch whose knob slides to the right when it is on. Its view is setting/Switch.
class SlidingSwitch : public Component {
public:
    void show(bool on);  // the first time without sliding
    bool isOn() const { return on_; }

private:
    Field<Object> knob{this, "knob"};
    Field<Group> onTrack{this, "onTrack"};         // lies over the one for off
    Setting<float> travel{this, "travel", 30.0f};  // from the middle

    bool on_ = false, shownBefore_ = false;
    Tween sliding_;
};
