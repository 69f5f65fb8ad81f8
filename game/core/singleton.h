#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/app.h"
#include "engine/motion/flow.h"
#include "engine/world/object.h"
#include "game/core/type_name.h"

// A manager that is created on first use and dropped by `Release`. What it started (timers, listeners,
// requests) belongs to it and ends with it.
template <class T>
class Singleton : public Entity {
public:
    static T& Instance() {
        if (!instance) instance = new T;
        return *instance;
    }
    static bool InstanceExists() { return instance != nullptr; }

    // The next use begins anew. The old one is empty for every Ref at once, but its memory stays until the
    // next frame: the release may come from its own method, or from somebody who is still talking to it.
    static void Release() {
        if (!instance) return;
        instance->endLife();
        App::post([released = std::shared_ptr<T>(std::exchange(instance, nullptr))] {
            Flows::endOrphans();  // their locals may still use it
        });
    }

private:
    // Never freed when the program ends: nothing it uses may be gone first.
    static inline T* instance = nullptr;
};

// A manager that is a component and outlives the loading of scenes: the one that a scene holds, else a new
// object named after its class. Ended by `DestroySelf` alone.
template <class T>
class SingletonPersistent : public Component {
public:
    static T& Instance() {
        if (!instance) instance = Object::findFirst<T>();
        if (!instance) Object::create(typeName<T>()).template add<T>();
        return *instance;
    }
    static bool InstanceExists() { return static_cast<bool>(instance); }
    static void DestroySelf() {
        if (instance) instance->object().destroyNow();
        instance = nullptr;
    }

    void created() override {
        if (instance && instance != static_cast<T*>(this)) return object().destroyNow();
        instance = static_cast<T*>(this);
        object().keepAcrossScenes();
    }

private:
    static inline Ref<T> instance;
};
