/*
 * Keeps the lists of friends and friend requests in step with the server. Pushes and reconnects
 * merely mark the list as due; the next loadFriends then fetches it, and callers who ask meanwhile
 * share that fetch. Accepting, refusing and removing go to the server first and change the local
 * lists once it agrees. When no answer comes, the list is marked as due, because the server may
 * have acted anyway.
 */
#include <algorithm>

#include "game/core/event_manager.h"
#include "game/net/messages/pushes.h"
#include "game/net/messages/social.h"
#include "game/net/on_behalf.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/social/friend_rewards.h"
#include "game/ui/notice_controller.h"

namespace {

using Players = FacebookManager::Players;

// Entries are dereferenced unchecked, so no list may hold a null player. withoutNobodies sees to
// that for fetched lists and addFriendRequest for single ones.
bool holds(const Players& players, std::string_view uid) {
    return std::ranges::any_of(players, [&](const auto& player) { return player->_id == uid; });
}

// The pointer is copied before the erase, which invalidates the iterator. Returns null, and leaves
// the list alone, when the id isn't there.
Shared<KPlayer> takeOut(Players& players, std::string_view uid) {
    const auto found = std::ranges::find_if(players, [&](const auto& player) { return player->_id == uid; });
    if (found == players.end()) return nullptr;
    Shared<KPlayer> player = *found;
    players.erase(found);
    return player;
}

Players withoutNobodies(Players players) {
    std::erase_if(players, [](const auto& player) { return !player || player->_id.empty(); });
    return players;
}

}  // namespace

FacebookManager::FacebookManager() {
    onPush<S2CPushIslandMessage>(*this, [this](const S2CPushIslandMessage& push) {
        // Other island messages are ignored. This push also starts the search for the reward,
        // while the game message below just counts the friend.
        if (!push.islandMessage || push.islandMessage->type != IslandMessage::MessageType::FriendJoined)
            return;
        onFriendJoined();
        FriendRewards::Instance().showFriendJoinedReward();
    });
    onPush<S2CPushGameMessage>(*this, [this](const S2CPushGameMessage& push) {
        if (push.gameMessage && push.gameMessage->type == GameMessage::GameMessageType::NativeFriendJoined)
            onFriendJoined();
    });
    // Pushes may have been missed while the connection was down.
    EventManager::Instance().AddListener(EventKeys::OnReconnectSuccess,
                                         {this, &FacebookManager::needUpdateFriend});
}

void FacebookManager::onFriendJoined() {
    ++newFriendCount;
    needRequest = true;
    EventManager::Instance().TriggerEvent(EventKeys::FriendCountRefresh);
}

// All who ask meanwhile share one request.
Flow<bool> FacebookManager::loadFriends(bool screenWaits) {
    // With nothing due, the lists at hand count as loaded and no request is sent.
    if (!needRequest) co_return true;
    // Gathered over all who join the same fetch: if a background caller starts it with false and a
    // screen joins with true, a time-out is shown after all.
    screenWaits_ |= screenWaits;
    if (!fetch_) fetch_ = onBehalfOf(*this, fetchFriends());
    // Waits on a copy, because fetchFriends empties fetch_ before its answer reaches those who
    // wait.
    const Later<bool> fetched = *fetch_;
    co_return co_await fetched;
}

Flow<bool> FacebookManager::fetchFriends() {
    C2SGetFriends ask;
    ask.fbToken = getFbToken();
    ask.fbId = getFbId();
    const auto answer = co_await request<S2CGetFriends>(ask);
    // Cleared as soon as the answer is in, so that a failure doesn't block the next try. The
    // waiting flag starts afresh with it.
    fetch_.reset();
    const bool screenWaited = std::exchange(screenWaits_, false);
    if (!answer.succeeded()) {
        // An error from the server is always shown. When no answer came at all, the notice appears
        // just for a waiting screen.
        if (answer || screenWaited) NoticeController::Show("", answer.errorText());
        co_return false;
    }

    needRequest = false;
    hasFriendList = true;
    friends = withoutNobodies(answer->friends);
    // The old requests are kept aside to count the newcomers: if A and B were known and B and C
    // arrive, the count grows by one. On the first fetch none are known, so each asker counts.
    const Players known = std::exchange(nativeFriendRequests, withoutNobodies(answer->nativeFriendRequests));
    for (const auto& asker : nativeFriendRequests) newFriendCount += !holds(known, asker->_id);
    // Must come after hasFriendList is set, or the request would go straight back into the cache.
    // A null one is ignored.
    addFriendRequest(std::exchange(cacheFriendRequest, nullptr));
    co_return true;
}

Flow<Players> FacebookManager::getFriendList() {
    co_await loadFriends();
    co_return friends;
}

bool FacebookManager::isFriend(std::string_view uid) const { return holds(friends, uid); }

FacebookManager::FriendCount FacebookManager::getFriendCount() const {
    const auto count = [&](SocialType kind) {
        return static_cast<int>(std::ranges::count(friends, kind, &KPlayer::socialType));
    };
    return {count(SocialType::NativeFriend), count(SocialType::FacebookFriend)};
}

void FacebookManager::addFriendRequest(const Shared<KPlayer>& player) {
    if (!player || player->_id.empty()) return;
    // Before the first list there is nothing to compare with, so the request waits until
    // fetchFriends hands it back to this method.
    if (!hasFriendList) {
        cacheFriendRequest = player;
        return;
    }
    // A request from someone listed as a friend means that the list is out of date.
    if (isFriend(player->_id)) needRequest = true;
    if (!holds(nativeFriendRequests, player->_id)) {
        nativeFriendRequests.push_back(player);
        ++newFriendCount;
    }
    EventManager::Instance().TriggerEvent(EventKeys::FriendCountRefresh);
}

Later<bool> FacebookManager::handleFriendRequest(std::string friendId, HandleType handleType) {
    return onBehalfOf(*this, answerFriendRequest(std::move(friendId), handleType));
}

Flow<bool> FacebookManager::answerFriendRequest(std::string friendId, HandleType handleType) {
    C2SHandleNativeFriendReq decision;
    decision.nativeFriendRequestId = friendId;
    decision.handleType = static_cast<int32_t>(handleType);
    const auto answer = co_await request<S2CHandleNativeFriendReq>(decision, {.spinner = Spinner::AtOnce});
    if (!answer.succeeded()) {
        needRequest |= !answer;  // it may have been done all the same
        NoticeController::Show("", answer.errorText());
        co_return false;
    }
    // A refused asker leaves the requests as well. An accepted one moves to the friends without a
    // new fetch, unless a fetch during the wait has already brought them in.
    const Shared<KPlayer> asker = takeOut(nativeFriendRequests, friendId);
    if (asker && handleType == HandleType::Accept) {
        asker->socialType = SocialType::NativeFriend;
        if (!isFriend(friendId)) friends.push_back(asker);
    }
    co_return true;
}

Later<bool> FacebookManager::removeFriend(std::string friendId) {
    return onBehalfOf(*this, askToRemove(std::move(friendId)));
}

// On success the friend is taken out locally and nothing needs fetching. An error from the server
// leaves the list as it is, and no answer at all makes it due.
Flow<bool> FacebookManager::askToRemove(std::string friendId) {
    C2SRemoveNativeFriend removal;
    removal.nativeFriendId = friendId;
    const auto answer = co_await request<S2CRemoveNativeFriend>(removal, {.spinner = Spinner::AtOnce});
    needRequest |= !answer;
    if (answer.succeeded()) takeOut(friends, friendId);
    else NoticeController::Show("", answer.errorText());
    co_return answer.succeeded();
}
