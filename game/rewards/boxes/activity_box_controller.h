#pragma once

#include <functional>

#include "game/ui/ui_base.h"

// Stands on the animated template of a gift box and plays its clips.
class BoxController : public Component {
public:
    bool showBoxAnim();  // false when there is no clip whose end could be told
    void closeBoxAnim();

    Event<> animEndEvent{this, "showBoxAnimEnd"};  // the box is open
};

// One of the ten gift boxes, which a popup takes into its own view. Most want the whole `GiftBoxOpening`.
class ActivityBoxController : public UIBase {
public:
    static Ref<ActivityBoxController> createActivityBox(int boxIndex);  // 0 to 9, else the nearest of them
    void Open(int boxIndex);

    void showBoxAnim(std::function<void()> callback);  // calls back when it is open
    void closeBoxAnim();

private:
    void showBoxAnimEnd();

    Ref<BoxController> boxController;
    std::function<void()> closeCallback;
};
