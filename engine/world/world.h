#pragma once

#include <memory>
#include <vector>

#include "engine/world/component.h"

class Object;

// The life of everything in the tree: who is shown, who is called in a frame, who is freed at its end.
// Only App, Object and the templates use it.
class World {
public:
    static World& get();

    std::vector<Object*> roots;

    // A component is put on its object, comes to life, and then runs while its object is shown.
    Component& attach(Object& object, const ComponentHooks& hooks);
    void create(const std::vector<Component*>& components);
    void refresh(Component& component);
    void refreshBelow(Object& top);  // after a change of what is shown

    // Ended: its last calls are made and every Ref reads as empty. Its memory stays until the frame ends, so
    // that whoever is just running on it can return.
    void end(Component& component);
    void end(Object& top);

    // The parts of a frame
    void start();
    void fixedUpdate();
    void update(float seconds);
    void lateUpdate(float seconds);
    bool hasEnded() const { return !endedObjects_.empty() || !endedComponents_.empty(); }
    void freeEnded();  // their last calls may end others

    void endScene();  // everything that isn't kept across scenes
    void endAll();

private:
    // The components that one part of a frame calls. Those that no longer run drop out when their turn comes.
    struct Calls {
        unsigned char bit;
        std::vector<Component*> components;
    };
    void join(Calls& calls, Component& component);
    void joinUpdates(Component& component);
    template <class Call>
    void run(Calls& calls, Call call);
    void forgetEnded(Calls& calls);
    bool finish(Component& component);
    bool finishBelow(Object& object);
    void endLives(Object& object);

    Calls starting_{1}, fixed_{2}, updated_{4}, late_{8};
    std::vector<Object*> endedObjects_;
    std::vector<Component*> endedComponents_;
};
