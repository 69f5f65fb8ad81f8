#pragma once

#include "game/data/records/record.h"

struct KProfile;

enum class PlatformType : int32_t { IOS, Android, Facebook, Amazon };

enum class SocialType : int32_t { FacebookFriend, NativeFriend, NativeFriendRequest };

// Another player: a friend, a target, a row of a leaderboard.
struct KPlayer : Record<KPlayer> {
    Str _id;
    Str fbId;  // missing for players without Facebook
    Str name;
    int32_t avatarId = 0;
    static constexpr int32_t avatarsToChoose = 9;  // from 0 on; robots have others
    PlatformType platform{};
    int32_t islandId = 0;
    int32_t stars = 0;
    SocialType socialType{};

    void keys(Keys& key);

    static Shared<KPlayer> getPlayerFromProfile(const KProfile& profile);
};

// A row of a leaderboard.
struct RankInfo : Record<RankInfo> {
    int32_t rank = 0;
    Shared<KPlayer> player;
    bool showInvite = false;  // the row offers to invite friends

    void keys(Keys& key) { key("rank", rank)("player", player); }
};

// News about another player.
struct GameMessage : Record<GameMessage> {
    enum class GameMessageType : int32_t { NativeFriendJoined };

    Shared<KPlayer> player;
    GameMessageType type{};
    int64_t time = 0;

    void keys(Keys& key) { key("player", player)("type", type)("time", time); }
};
