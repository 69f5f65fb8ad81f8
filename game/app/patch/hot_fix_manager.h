#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/motion/flow.h"
#include "game/app/patch/patcher.h"
#include "game/core/singleton.h"

// Keeps the patch script current and runs it. Its first line is "--" and the MD5 of all that follows; the
// login reply says which MD5 that must be.
class HotFixManager : public Singleton<HotFixManager> {
public:
    static constexpr std::string_view luaSubPath = "Lua/game.lua";

    // Calls back, and then runs the script. A script that must be fetched holds the call back until it has
    // come.
    void startHotFix(std::function<void()> callback);
    void hotFixInject(std::string_view script);

    static void Release();  // every method is the game's own again

private:
    Flow<> downloadLuaScript(std::string md5, std::function<void()> callback);

    std::optional<Patcher> luaEnv;  // from the first script until the restart
    Routine _download;
};
