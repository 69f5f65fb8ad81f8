/*
 * Requests and replies for the player's dealings with others. Each request has its route and,
 * where it sends something, its fields in keys(); the reply type of the same name takes in the
 * answer. Gifts pass through several of these: they are listed with the limits on sending and
 * claiming, then claimed or removed by their ids. Cards and coins or spins share the send and
 * claim messages, and isCardGift in the reply tells which fields hold news.
 */
#pragma once

#include "game/data/records/activity_data.h"
#include "game/data/records/reward.h"
#include "game/net/messages/message.h"

// Friends, gifts, invitations and shares.

struct C2SGetFriends : C2S {
    // The token and the id go together in one request; the reply says through fbTokenExpired when
    // the token no longer serves.
    Str fbToken;
    Str fbId;

    Str Route() const override { return "logic.socialHandler.getFriends"; }
    void keys(Keys& key) override;
};

struct S2CGetFriends : Reply<S2CGetFriends> {
    List<Shared<KPlayer>> friends;
    List<Shared<KPlayer>> nativeFriendRequests;  // that wait for an answer
    int32_t fbTokenExpired = 0;

    void keys(Keys& key) override;
};

struct C2SGetGifts : C2S {
    // Sends no fields, so it has no keys() of its own.
    Str Route() const override { return "logic.socialHandler.getGifts"; }
};

struct S2CGetGifts : Reply<S2CGetGifts> {
    List<Shared<Gift>> gifts;
    // Sending has its limits here and in sendCD; dailyClaimedCounts is about claiming.
    Map<std::string, List<int32_t>> sendInfos;  // the item types that each friend got
    int64_t sendCD = 0;                         // until when that holds
    Map<int32_t, int32_t> dailyClaimedCounts;   // by item type
    // Comes from inside "cardSendInfo", as in S2CSendGifts.
    int32_t countSent = 0;                      // cards

    void keys(Keys& key) override;
};

// Coins or spins from the player for some friends, or cards for one.
struct C2SSendGifts : C2S {
    List<Str> receiverIds;
    List<int32_t> receiverLevels;  // their islands; 1 for cards
    // For coins or spins; cards go in cardItems. The sender is not among the fields, as keys()
    // adds it on writing.
    Shared<Item> item;
    Items cardItems;

    Str Route() const override { return "logic.socialHandler.sendGifts"; }
    void keys(Keys& key) override;
};

struct S2CSendGifts : Reply<S2CSendGifts> {
    // Worked out on reading from the shape of the reply. Look at it first: when true, countSent
    // and cardData were read, otherwise sendInfos, and the rest keep their defaults.
    bool isCardGift = false;
    int32_t countSent = 0;                      // cards
    Json cardData;                              // how many the player has left, by card
    Map<std::string, List<int32_t>> sendInfos;  // of coins and spins

    void keys(Keys& key) override;
};

struct C2SClaimGifts : C2S {
    // Several gifts can be claimed at once; the reply has its own list of ids.
    List<int64_t> giftIds;

    Str Route() const override { return "logic.socialHandler.claimGifts"; }
    void keys(Keys& key) override;
};

struct S2CClaimGifts : Reply<S2CClaimGifts> {
    // Go by these rather than by the ids of the request to know which gifts the reply is about.
    List<int64_t> giftIds;
    Items items;
    // Derived from the items whenever keys() runs, on writing too, so a value set by hand does not
    // last.
    bool isCardGift = false;
    Rewards cardPackRewards;  // this and the next two for cards only
    int32_t stars = 0;
    ActivityList activityList;
    Map<int32_t, int32_t> dailyClaimedCounts;  // for coins and spins only

    void keys(Keys& key) override;
};

struct C2SRemoveGifts : C2S {
    List<int64_t> giftIds;

    Str Route() const override { return "logic.socialHandler.removeGifts"; }
    void keys(Keys& key) override;
};

struct S2CRemoveGifts : Reply<S2CRemoveGifts> {
    // Takes no fields: the reply does not repeat the removed ids, so they must be known from the
    // request.
    void keys(Keys&) override;
};

struct C2SInviteFbFriends : C2S {
    List<Str> fbIdList;

    Str Route() const override { return "logic.socialHandler.inviteFbFriends"; }
    void keys(Keys& key) override;
};

struct S2CInviteFbFriends : Reply<S2CInviteFbFriends> {
    void keys(Keys&) override;
};

// Answers a friend request.
struct C2SHandleNativeFriendReq : C2S {
    // Names the request, not the player who made it; S2CRemoveNativeFriend's request goes by
    // nativeFriendId instead.
    Str nativeFriendRequestId;
    int32_t handleType = 0;  // 1 accept, 2 refuse

    Str Route() const override { return "logic.socialHandler.handleNativeFriendReq"; }
    void keys(Keys& key) override;
};

struct S2CHandleNativeFriendReq : Reply<S2CHandleNativeFriendReq> {
    // Does not say which request was answered or how; that is known only from the request.
    void keys(Keys&) override;
};

struct C2SRemoveNativeFriend : C2S {
    Str nativeFriendId;

    Str Route() const override { return "logic.socialHandler.removeNativeFriend"; }
    void keys(Keys& key) override;
};

struct S2CRemoveNativeFriend : Reply<S2CRemoveNativeFriend> {
    void keys(Keys&) override;
};

// Tells whose invitation brought the player.
struct C2SRewardNativeInviter : C2S {
    Str inviterId;
    Str inviteeName;
    // A number used as a flag, 0 unless set.
    int32_t isOldUser = 0;

    Str Route() const override { return "logic.socialHandler.rewardNativeInviter"; }
    void keys(Keys& key) override;
};

struct S2CRewardNativeInviter : Reply<S2CRewardNativeInviter> {
    // One player record, where S2CGetFriends has a list under the plural of this name.
    Shared<KPlayer> nativeFriendRequest;

    void keys(Keys& key) override;
};

struct C2SGetFanpageReward : C2S {
    Str code;

    Str Route() const override { return "logic.socialHandler.getFanpageReward"; }
    void keys(Keys& key) override;
};

struct S2CGetFanpageReward : Reply<S2CGetFanpageReward> {
    // A single reward, while S2CLikeUs has a list of them.
    Shared<Reward> reward;

    void keys(Keys& key) override;
};

struct C2SLikeUs : C2S {
    Str Route() const override { return "logic.socialHandler.likeUs"; }
};

struct S2CLikeUs : Reply<S2CLikeUs> {
    Rewards rewards;

    void keys(Keys& key) override;
};

struct C2SShare : C2S {
    Str Route() const override { return "logic.socialHandler.share"; }
};

struct S2CShare : Reply<S2CShare> {
    // Filled from the key "activityData".
    ActivityList activityList;

    void keys(Keys& key) override;
};
