#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Small values kept on the phone between runs. A key is the player's own unless `withPrefix` is false: two
// accounts on one phone keep separate values.
class LocalStorage {
public:
    // The keys that several classes share.
    struct Key {
        static constexpr std::string_view EditorUDID = "EditorUDID";
        static constexpr std::string_view CopiedResVersion = "CopiedResVersion";
        static constexpr std::string_view DeviceID = "DeviceID";
        static constexpr std::string_view LogAttackCnt = "LogAttackCnt";
        static constexpr std::string_view LogRaidCnt = "LogRaidCnt";
        static constexpr std::string_view LogFixBuildingEvent = "LogFixBuildingEvent";
        static constexpr std::string_view LogRevengeEvent = "LogRevengeEvent";
        static constexpr std::string_view LatestIslandMessageTime = "LatestIslandMessageTime";
        static constexpr std::string_view Invite = "Invite";
        static constexpr std::string_view FanpageCode = "FanpageCode";
        static constexpr std::string_view ClearOldRes = "ClearOldRes";
        static constexpr std::string_view MWUid = "MWUid";
        static constexpr std::string_view QuickBuild = "QuickBuild";
        static constexpr std::string_view PrivacyIsAsked = "PrivacyIsAsked";
        static constexpr std::string_view UseAlternateHost = "UseAlternateHost";
    };

    static std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0, bool withPrefix = true);
    static void SetInt(std::string_view key, std::int32_t value, bool withPrefix = true);
    static float GetFloat(std::string_view key, float defaultValue = 0, bool withPrefix = true);
    static void SetFloat(std::string_view key, float value, bool withPrefix = true);
    static bool GetBool(std::string_view key, bool defaultValue = false, bool withPrefix = true);
    static void SetBool(std::string_view key, bool value, bool withPrefix = true);
    static std::string GetString(std::string_view key, std::string_view defaultValue = {},
                                 bool withPrefix = true);
    static void SetString(std::string_view key, std::string_view value, bool withPrefix = true);

    static bool HasKey(std::string_view key, bool withPrefix = true);
    static void DeleteKey(std::string_view key, bool withPrefix = true);
    static void DeleteAll();  // every key of every player

    static void Save();  // now, instead of at the end of the frame
    static std::string GetKey(std::string_view key, bool withPrefix = true);  // as it is stored
};
