#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/signal.h"

// A scene is a template in assets/scenes; it stands at the top of the tree as one object. Loading one in
// place of all others destroys every object that was not kept across scenes.
namespace Scenes {

enum class Mode { Replace, OnTop };

// A load in the background. Held back, it stops at 0.9 until allowed to take over.
class Loading {
public:
    float progress() const;
    bool done() const;
    void allow();

    struct State;
    explicit Loading(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};

void load(std::string_view name, Mode mode = Mode::Replace);  // takes over with the next frame
Loading loadLater(std::string_view name, Mode mode = Mode::Replace, bool holdBack = false);
Loading unloadLater(std::string_view name);
bool isLoaded(std::string_view name);
std::string active();

extern Signal<std::string, Mode> onLoaded;

}  // namespace Scenes
