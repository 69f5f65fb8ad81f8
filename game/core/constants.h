#pragma once

#include <string_view>

// The fixed values of the game. Addresses, ids and the application id are options: see assets/settings.json.
struct Constants {
    static constexpr int AppVersion = 77;
    static constexpr std::string_view displayName = "Corvane";
    static constexpr std::string_view LOGIN_SCENE_NAME = "LoginScene";
    static constexpr std::string_view GAME_SCENE_NAME = "GameScene";
    static constexpr std::string_view COMMING_SOON_ISLAND_NAME = "coming_soon";
    static constexpr int BUILDING_NUM = 5;  // of an island
    static constexpr float DesignWidth = 640;
    static constexpr float DesignHeight = 1136;
    static constexpr int RECOVER_SPINS_INTERVAL = 3600;  // seconds of a refill step
    static constexpr int NAME_MAX_LENGTH = 12;
    static constexpr float PadScale = 0.77f;  // of layouts on a tablet
};
