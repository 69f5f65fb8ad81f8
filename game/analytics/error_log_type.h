/*
 * Fixes the texts under which errors are reported. FirebaseManager::LogError uses the error type
 * it is given as the name of the analytics event, as a key in the crash reports and as the
 * recorded exception, so changing a text here splits the reports into an old and a new kind.
 */
#pragma once

#include <string_view>

// The kinds of error reports. A report may add to them: "ActivityError_" and the event's name.
struct ErrorLogType {
    static constexpr std::string_view DOWNLOAD_ERROR = "DownLoadError";
    static constexpr std::string_view PROTOCOL_ERROR = "ProtocolError";
    static constexpr std::string_view UI_ERROR = "UIError";
    static constexpr std::string_view LOAD_ISLAND_ERROR = "LoadIslandError";
    static constexpr std::string_view LOAD_AB_ERROR = "LoadABError";
    static constexpr std::string_view BUILD_OR_FIX_ERROR = "BuildOrFixError";
    static constexpr std::string_view BUY_PRODUCT_ERROR = "BuyProductError";
    static constexpr std::string_view SWITCH_SCENE_ERROR = "SwitchSceneError";
    static constexpr std::string_view IAP_INIT_FAIL = "IapInitFailed";
    static constexpr std::string_view GP_DISCONNECT = "GPDisconnect";
    static constexpr std::string_view ISLAND_LOADING_NOT_DESTROY = "IslandLoadingNotDestroy";
    static constexpr std::string_view ISLAND_TEXTURE_NOT_INIT = "IslandTextureNotInit";
    static constexpr std::string_view COLLECT_NOT_ENOUGH = "CollectNotEnough";
    static constexpr std::string_view INIT_ISLAND_EXCEPTION = "InitIslandException";
    static constexpr std::string_view LOADING_NOT_CLOSE = "LoadingNotClose";
    static constexpr std::string_view COLLECT_REWARD_NOT_GET = "CollectRewardNotGet";
    static constexpr std::string_view SCENE_CREATE_ERROR = "SceneCreateError";
    // Logged by LogManager::logPropGet when more than 5000 spins are gained at once.
    static constexpr std::string_view ITEM_GET_WARNING = "ItemGetWarning";
    static constexpr std::string_view POMELO_ERROR = "PomeloError";
    static constexpr std::string_view ACTIVITY_ERROR = "ActivityError";
    // The one text in snake case; reports carry this text, not the constant's name.
    static constexpr std::string_view COIN_INCONSISTENT = "coin_inconsistent";
};
