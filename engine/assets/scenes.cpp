#include "engine/assets/scenes.h"

#include <algorithm>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/frame.h"
#include "engine/base/log.h"
#include "engine/world/object.h"
#include "engine/world/world.h"

Signal<std::string, Scenes::Mode> Scenes::onLoaded;

struct Scenes::Loading::State {
    std::string name;
    Mode mode = Mode::Replace;
    bool allowed = true;
    bool unloads = false;
    float progress = 0;
    Ref<Template> view;
};

namespace {

using LoadingPtr = std::shared_ptr<Scenes::Loading::State>;

struct Loaded {
    std::string name;
    Ref<Object> root;
};
std::vector<Loaded> loaded;
std::vector<LoadingPtr> loadings;
std::string activeName;

LoadingPtr add(Scenes::Loading::State state) {
    return loadings.emplace_back(std::make_shared<Scenes::Loading::State>(std::move(state)));
}

void takeOver(const Scenes::Loading::State& scene) {
    if (scene.mode == Scenes::Mode::Replace) {
        World::get().endScene();
        loaded.clear();
        activeName = scene.name;
    }
    Object& root = scene.view ? scene.view->instantiate() : Object::create(scene.name);
    root.setName(scene.name);
    loaded.push_back({scene.name, root});
    Scenes::onLoaded(scene.name, scene.mode);
}

void unload(const std::string& name) {
    std::erase_if(loaded, [&](const Loaded& scene) {
        if (scene.name == name && scene.root) scene.root->destroy();
        return scene.name == name;
    });
}

void read(Scenes::Loading::State& scene) {
    scene.view = Resources::load<Template>("scenes/" + scene.name);
    if (!scene.view) logError("There is no scene {}; it stays empty", scene.name);
    scene.progress = 0.9f;
}

}  // namespace

float Scenes::Loading::progress() const { return state_->progress; }
bool Scenes::Loading::done() const { return state_->progress == 1; }
void Scenes::Loading::allow() { state_->allowed = true; }

void Scenes::load(std::string_view name, Mode mode) { read(*add({std::string(name), mode, true})); }

Scenes::Loading Scenes::loadLater(std::string_view name, Mode mode, bool holdBack) {
    return Loading(add({std::string(name), mode, !holdBack}));
}

Scenes::Loading Scenes::unloadLater(std::string_view name) {
    return Loading(add({.name = std::string(name), .unloads = true}));
}

bool Scenes::isLoaded(std::string_view name) {
    return std::ranges::any_of(loaded, [=](const Loaded& scene) { return scene.name == name; });
}

std::string Scenes::active() { return activeName; }

// One step of each in a frame: what was read in this one takes over with the next.
void Frame::scenes() {
    for (const LoadingPtr& scene : std::vector(loadings)) {
        if (!scene->unloads && scene->progress == 0) {
            read(*scene);
        } else if (scene->allowed) {
            scene->unloads ? unload(scene->name) : takeOver(*scene);
            scene->progress = 1;
        }
    }
    std::erase_if(loadings, [](const LoadingPtr& scene) { return scene->progress == 1; });
}

void Frame::forgetScenes() {
    loadings.clear();
    loaded.clear();
    activeName.clear();
}
