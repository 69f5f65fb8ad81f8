/*
 * Lists the keys of the messages about friends, gifts, invitations and shares. Most are plain
 * lists of fields, but gifts come in two kinds, cards on one side and coins or spins on the other,
 * and the replies to sending and claiming have different keys for each. Both replies settle
 * isCardGift first and then take one branch, so the fields of the other branch are left alone.
 */
#include "game/net/messages/social.h"

#include <algorithm>

void C2SGetFriends::keys(Keys& key) { key("fbToken", fbToken)("fbId", fbId); }

void S2CGetFriends::keys(Keys& key) {
    key("friends", friends)("nativeFriendRequests", nativeFriendRequests)("fbTokenExpired", fbTokenExpired);
}

void S2CGetGifts::keys(Keys& key) {
    key("gifts", gifts)("sendInfos", sendInfos)("sendCD", sendCD)("dailyClaimedCounts", dailyClaimedCounts);
    // The count of cards is one level down, inside "cardSendInfo", not beside the other keys.
    key.in("cardSendInfo")("countSent", countSent);
}

void C2SSendGifts::keys(Keys& key) {
    // The sender is no field of the request: it is made from the player's own info at the moment
    // of writing. On reading it lands in this local and is dropped.
    Shared<KPlayer> sender = key.reading() ? nullptr : Gift::getSelfInfo();
    key("sender", sender)("receiverIds", receiverIds, When::Given);
    key("receiverLevels", receiverLevels, When::Given)("item", item);
    key("cardItems", cardItems, When::Present);
}

void S2CSendGifts::keys(Keys& key) {
    // The reply has no flag for its kind, so an object under "cardSendInfo" stands for cards. On
    // writing, isCardGift must have been set beforehand, as it alone picks the branch.
    if (key.reading()) isCardGift = key["cardSendInfo"].isObject();
    if (isCardGift) key.in("cardSendInfo")("countSent", countSent)("cards", cardData, When::Present);
    else key("sendInfos", sendInfos);
}

void C2SClaimGifts::keys(Keys& key) { key("giftIds", giftIds, When::Given); }

void S2CClaimGifts::keys(Keys& key) {
    key("giftIds", giftIds)("items", items);
    // Needs the items, so it must come after their key. One card is enough: coins and a card
    // together count as a card gift, and dailyClaimedCounts is then not touched. Null items are
    // passed over, and an empty list gives false.
    isCardGift =
        std::ranges::any_of(items, [](const auto& item) { return item && item->itemType == ItemType::Card; });
    if (isCardGift) {
        key("cardPackRewards", cardPackRewards, When::Present)("stars", stars);
        key("activityData", activityList, When::Present);
    } else {
        key("dailyClaimedCounts", dailyClaimedCounts);
    }
}

void C2SRemoveGifts::keys(Keys& key) { key("giftIds", giftIds, When::Given); }

// No keys of its own; what counts is whether the reply succeeded.
void S2CRemoveGifts::keys(Keys&) {}

void C2SInviteFbFriends::keys(Keys& key) { key("fbIdList", fbIdList, When::Given); }

void S2CInviteFbFriends::keys(Keys&) {}

void C2SHandleNativeFriendReq::keys(Keys& key) {
    key("nativeFriendRequestId", nativeFriendRequestId)("handleType", handleType);
}

void S2CHandleNativeFriendReq::keys(Keys&) {}

void C2SRemoveNativeFriend::keys(Keys& key) { key("nativeFriendId", nativeFriendId); }

void S2CRemoveNativeFriend::keys(Keys&) {}

void C2SRewardNativeInviter::keys(Keys& key) {
    key("inviterId", inviterId)("inviteeName", inviteeName)("isOldUser", isOldUser);
}

void S2CRewardNativeInviter::keys(Keys& key) { key("nativeFriendRequest", nativeFriendRequest); }

void C2SGetFanpageReward::keys(Keys& key) { key("code", code); }

void S2CGetFanpageReward::keys(Keys& key) { key("reward", reward); }

void S2CLikeUs::keys(Keys& key) { key("rewards", rewards); }

void S2CShare::keys(Keys& key) { key("activityData", activityList, When::Given); }
