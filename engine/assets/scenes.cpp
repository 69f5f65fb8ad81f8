/*
 * Keeps track of the scenes in the world and of those still to come. Loading finds the template
 * and queues it; takeOver later builds the queued scenes in the order they were asked for, and
 * until then isLoaded and active answer as before. Unloading acts at once on scenes already built
 * and leaves the queue alone.
 */
#include "engine/assets/scenes.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/world/object.h"
#include "engine/world/world.h"

Signal<std::string, Scenes::Mode> Scenes::onLoaded;

namespace {

struct Coming {
    std::string name;
    Scenes::Mode mode;
    Ref<Template> view;
};
std::vector<Coming> coming;

struct Loaded {
    std::string name;
    Ref<Object> root;
};
std::vector<Loaded> loaded;
std::string activeName;

}  // namespace

void Scenes::load(std::string_view name, Mode mode) {
    Ref<Template> view = Resources::load<Template>("scenes/" + std::string(name));
    if (!view) logError("There is no scene {}; it stays empty", name);
    coming.push_back({std::string(name), mode, view});
}

void Scenes::unload(std::string_view name) {
    // Goes over a copy, so the list may change while objects are destroyed.
    for (const Loaded& scene : std::vector(loaded))
        if (scene.name == name && scene.root) scene.root->destroy();
    std::erase_if(loaded, [=](const Loaded& scene) { return scene.name == name; });
}

bool Scenes::isLoaded(std::string_view name) {
    return std::ranges::any_of(loaded, [=](const Loaded& scene) { return scene.name == name; });
}

std::string Scenes::active() { return activeName; }

void Scenes::takeOver() {
    // The queue is emptied first: a scene asked for by a listener of onLoaded waits for the next
    // call.
    for (const Coming& scene : std::exchange(coming, {})) {
        if (scene.mode == Mode::Replace) {
            World::get().endScene();
            loaded.clear();
            activeName = scene.name;
        }
        Object& root = scene.view ? scene.view->instantiate() : Object::create(scene.name);
        root.setName(scene.name);
        loaded.push_back({scene.name, root});
        onLoaded(scene.name, scene.mode);
    }
}

void Scenes::forgetAll() {
    coming.clear();
    loaded.clear();
    activeName.clear();
}
