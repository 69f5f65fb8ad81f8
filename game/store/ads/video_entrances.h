#pragma once

#include "engine/world/object.h"

// A button of the top bar that offers a video for a reward, while there is one to watch.
class VideoEntrance : public Component {
public:
    void init();
    void hideEntrance() { object().setActive(false); }
};

class VideoSpinEntranceController : public VideoEntrance {};
class VideoCoinEntranceController : public VideoEntrance {};
