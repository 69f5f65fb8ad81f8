/*
 * Carries components and objects from creation to the freeing of their memory. A new component is
 * attached, created and then passed to `refresh`, which decides whether it runs and puts it in the
 * call lists. The parts of a frame walk those lists, and a component that has stopped running
 * stays listed until its turn comes. Ending makes the last calls at once but only queues the
 * memory, which `freeEnded` releases after clearing the pointers to it from the call lists.
 */
#include "engine/world/world.h"

#include <algorithm>
#include <utility>

#include "engine/world/object.h"

World& World::get() {
    static World& world = *new World;  // outlives every static object that may still hold a component
    return world;
}

// Only puts the component in place and calls nothing on it. Until `create` sets `created_`,
// `refresh` can't make it run. The hooks are kept by address and must outlive it.
Component& World::attach(Object& object, const ComponentHooks& hooks) {
    Component& component = *object.components_.emplace_back(hooks.make());
    component.object_ = &object;
    component.hooks_ = &hooks;
    return component;
}

void World::create(const std::vector<Component*>& components) {
    for (Component* component : components) {
        // `created` of an earlier one may have ended this one, which then gets no calls at all.
        if (component->ended_) continue;
        // Set before the call, so that a component that ends itself inside `created` still gets
        // `destroyed`.
        component->created_ = true;
        component->created();
    }
    // A second pass, so this function shows nothing before the whole batch is created.
    for (Component* component : components) refresh(*component);
}

// Acts only on a change, so it may be called at any time and `shown` and `hidden` take turns.
// `running_` is set before either call, so a nested refresh sees the new state.
void World::refresh(Component& component) {
    bool runs = component.created_ && !component.ended_ && component.enabled_ && component.object_->shown_;
    if (runs == component.running_) return;
    component.running_ = runs;
    if (!runs) return component.hidden();

    const ComponentHooks& hooks = component.hooks();
    // The first time it goes by way of `starting_`, which puts `started` ahead of its first
    // update. After that it rejoins the update lists directly.
    if (component.started_) joinUpdates(component);
    else if (hooks.started || hooks.fixedUpdate || hooks.update || hooks.lateUpdate)
        join(starting_, component);
    component.shown();
}

// Two steps, since what the components do in `shown` and `hidden` may change the tree.
void World::refreshBelow(Object& top) {
    std::vector<Component*> changed;
    top.refreshShown(changed);
    for (Component* component : changed) refresh(*component);
}

void World::end(Component& component) {
    if (component.ended_) return;
    // Before `endLife`, so that a Ref to it still works inside `hidden` and `destroyed`.
    finish(component);
    component.endLife();
    endedComponents_.push_back(&component);
}

void World::end(Object& top) {
    if (top.ended_) return;
    finishBelow(top);
    endLives(top);
    endedObjects_.push_back(&top);
}

// The last calls. What ends together can still be reached in all of them. False when all have had theirs.
bool World::finishBelow(Object& object) {
    bool any = !std::exchange(object.ended_, true);
    // By index, since a last call may add components; those get theirs here too. `|=` doesn't
    // short-circuit, so `finish` runs for each.
    for (std::size_t i = 0; i < object.components_.size(); ++i) any |= finish(*object.components_[i]);
    object.shown_ = false;
    // A copy, since last calls may change the children. The parent check skips a child that has
    // moved elsewhere meanwhile.
    for (Object* child : std::vector(object.children_))
        if (child->parent_ == &object) any |= finishBelow(*child);
    return any;
}

bool World::finish(Component& component) {
    // With `ended_` set, `refresh` finds that it may not run and calls `hidden` if it was running;
    // `destroyed` comes after that.
    if (std::exchange(component.ended_, true)) return false;
    refresh(component);
    if (component.created_) component.destroyed();
    return true;
}

void World::endLives(Object& object) {
    for (auto& component : object.components_) component->endLife();
    for (Object* child : object.children_) endLives(*child);
    object.endLife();
}

void World::join(Calls& calls, Component& component) {
    // `listed_` has one bit for each list: in `updated_` and `late_` it is 4 + 8 = 12. One hidden
    // and shown again before its turn is still listed and isn't added twice.
    if (component.listed_ & calls.bit) return;
    component.listed_ |= calls.bit;
    calls.components.push_back(&component);
}

void World::joinUpdates(Component& component) {
    if (component.hooks().fixedUpdate) join(fixed_, component);
    if (component.hooks().update) join(updated_, component);
    if (component.hooks().lateUpdate) join(late_, component);
}

// Components may join, hide and end while this runs; those that join are called from the next time on.
template <class Call>
void World::run(Calls& calls, Call call) {
    auto& list = calls.components;
    // Keeps the running ones by moving them forward. With A, B, C listed, B hidden and D joining
    // during the calls, `count` is 3 and `kept` ends at 2; erasing index 2 leaves A, C, D.
    std::size_t count = list.size(), kept = 0;
    for (std::size_t i = 0; i < count; ++i) {
        Component& component = *list[i];
        if (component.running_) {
            list[kept++] = &component;
            call(component);
        } else {
            component.listed_ &= ~calls.bit;
        }
    }
    list.erase(list.begin() + kept, list.begin() + count);
}

// Also starts what the starting ones bring to life.
void World::start() {
    auto& list = starting_.components;
    // The size is read anew on each turn, so components that join during the loop are started in
    // it.
    for (std::size_t i = 0; i < list.size(); ++i) {
        Component& component = *list[i];
        // Cleared even if it is skipped below, so that one hidden before its start can queue again
        // when shown.
        component.listed_ &= ~starting_.bit;
        if (!component.running_ || component.started_) continue;
        component.started_ = true;
        component.started();
        if (component.running_) joinUpdates(component);
    }
    list.clear();
}

void World::fixedUpdate() {
    run(fixed_, [](Component& c) { c.fixedUpdate(); });
}
void World::update(float seconds) {
    run(updated_, [=](Component& c) { c.update(seconds); });
}
void World::lateUpdate(float seconds) {
    run(late_, [=](Component& c) { c.lateUpdate(seconds); });
}

void World::freeEnded() {
    // What was put on them after their end has its last calls, and then its flows end, before anything is freed.
    bool late = false;
    for (std::size_t i = 0; i < endedObjects_.size(); ++i) {
        if (!finishBelow(*endedObjects_[i])) continue;
        endLives(*endedObjects_[i]);
        late = true;
    }
    // The queues stay filled and `hasEnded` stays true, so the memory goes only in a later call
    // that finds nothing new to finish.
    if (late) return;

    auto objects = std::exchange(endedObjects_, {});
    for (Calls* calls : {&starting_, &fixed_, &updated_, &late_}) forgetEnded(*calls);

    // Before the objects are deleted, since each component is reached through its object.
    for (Component* component : std::exchange(endedComponents_, {}))
        std::erase_if(component->object_->components_, [=](auto& c) { return c.get() == component; });
    // One of them may stand below another, so all leave the tree before the first is deleted.
    for (Object* object : objects) object->unlink();
    for (Object* object : objects) delete object;
}

void World::forgetEnded(Calls& calls) {
    std::erase_if(calls.components, [&](Component* component) {
        if (component->ended_) component->listed_ = 0;
        return component->ended_;
    });
}

void World::endScene() {
    // Over a copy, since the calls made while ending may change `roots`.
    for (Object* root : std::vector(roots))
        if (!root->kept_) end(*root);
}

void World::endAll() {
    for (Object* root : std::vector(roots)) end(*root);
}
