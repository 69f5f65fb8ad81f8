#pragma once

#include "game/data/records/item.h"
#include "game/data/records/player.h"

// What the server holds for the player until it is claimed.
struct Reward : Record<Reward> {
    enum class RewardReason : int32_t {
        FriendJoined,
        BindFacebook,
        UnlockNewIsland,
        WelcomeBackBonus,
        BeginnerReward,
        LikeUsReward,
        CardPackCompleted,
        NativeFriendJoined,
        Fanpage,
        System,
        Update,
        IslandMaster,
        Compensate,
        Migration,
        SeasonalAlbumCompleted,
    };

    int64_t id = 0;
    Items items;
    RewardReason reason{};
    int64_t time = 0;
    Json data;  // of that reason

    void keys(Keys& key) {
        key("id", id)("items", items, key.reading() ? When::Always : When::Given);
        key("reason", reason)("time", time)("data", data);
    }

    int64_t getItemCount(ItemType itemType) const;
};

using Rewards = List<Shared<Reward>>;

// What a friend has sent.
struct Gift : Record<Gift, Missing::Blank> {
    int64_t id = 0;
    Shared<Item> item;
    Shared<KPlayer> sender;
    int64_t time = 0;

    void keys(Keys& key) { key("id", id)("item", item)("sender", sender)("time", time); }

    static Shared<KPlayer> getSelfInfo();  // the sender of the player's own gifts
};
