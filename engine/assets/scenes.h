#pragma once

#include <string>
#include <string_view>

#include "engine/base/signal.h"

// A scene is a template in assets/scenes; it stands at the top of the tree as one object. Loading one in
// place of all others destroys every object that was not kept across scenes.
namespace Scenes {

enum class Mode { Replace, OnTop };

void load(std::string_view name, Mode mode = Mode::Replace);  // takes over with the next frame
void unload(std::string_view name);                           // at once
bool isLoaded(std::string_view name);
std::string active();

extern Signal<std::string, Mode> onLoaded;

// For App
void takeOver();
void forgetAll();

}  // namespace Scenes
