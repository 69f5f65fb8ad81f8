#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/json.h"
#include "game/core/singleton.h"

struct S2CLogin;

// Looks up a JSON configuration by its name and keeps it, and holds the switches of game_config: the islands
// from which features open, and what is recorded.
class ConfigManager : public Singleton<ConfigManager> {
public:
    // A configuration is a file of the content, else a section of game_config; null when it is neither, and
    // it stays so. The answer holds until the configuration is replaced by a newer one.
    const Json& LoadConfigByName(std::string_view name);
    const Json& getConfigByName(std::string_view name) const;  // only what was looked up before

    void initConfig(const S2CLogin& reply);  // after each full login
    void loadGameConfig();
    void reloadGameConfig();  // after new content has come

    // The first island with a feature
    int quickBuildOpenIsland = 1;
    int cardOpenIsland = 3;
    int betOpenIsland = 3;
    int dailyBonusOpenIsland = 1;
    int autoSpinOpen = 2;
    int adOpen = 3;

    int accountDeletionOn = 1;  // 1: the settings offer to delete the account
    bool escapeEnabled = true;  // whether the phone's back key closes popups
    const Json& getLogSwitch() const { return logSwitch; }

private:
    std::map<std::string, Json, std::less<>> configMap;
    Json logSwitch;
};
