#pragma once

#include "engine/world/component.h"

class ActivityBase;

// What happens inside the scene of a feature or a timed event. The scene adds the registered component that
// its row in event_scene.cpp names, and places the row's view below it.
class EventSceneController : public Component {
public:
    // False when something is missing: the scene then goes back. The activity is none for the wheel and the
    // pets.
    virtual bool OnShow(ActivityBase* /*activity*/) { return true; }
    virtual void showOver() {}  // the curtain is open
    virtual bool canLeaveScene() const { return true; }
    virtual void Release();
};
