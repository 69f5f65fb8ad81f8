/*
 * Fills the friends popup and applies the player's decisions to it. Open() starts load(), which
 * builds friendsList in the order shown; the table then reads it by index, so a change to the list
 * has to be followed by refreshUI(), which sets the new row count. decide() and remove() touch the
 * list only once the server has agreed, so a failed call leaves the rows as they were.
 */
#include "game/social/friends/friend_controller.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/records/player.h"
#include "game/social/friends/friend_cell_controller.h"
#include "game/social/invite/invite_controller.h"
#include "game/social/people.h"

REGISTER_COMPONENT(FriendController);

void FriendController::Open() {
    UIPopupBase::Open();
    labelNode->setActive(false);
    run(*this, load());
}

Flow<> FriendController::load() {
    FacebookManager& facebook = FacebookManager::Instance();
    if (!co_await facebook.loadFriends()) co_return;
    friendsList = selfAndFriendsByStars();
    const FacebookManager::Players& requests = facebook.getNativeFriendRequests();
    // Reversed, so the manager's last request ends up on top: requests A, B before the list me, C
    // give B, A, me, C.
    friendsList.insert(friendsList.begin(), requests.rbegin(), requests.rend());
    logInfo("friends length = {}", friendsList.size());

    // Starts with 0 rows; refreshUI() below sets the real count.
    tableView->Init(row, 0, [this](SimpleLoopScrollItem& item) {
        item.object().getOrAdd<FriendCellController>().show(friendsList[item.Index], *this);
    });
    refreshUI();
}

void FriendController::refreshUI() {
    // The counter is cleared before the event goes out, so listeners already read 0. Without new
    // friends there is no event.
    if (std::exchange(FacebookManager::Instance().newFriendCount, 0) != 0)
        EventManager::Instance().TriggerEvent(EventKeys::FriendCountRefresh);

    // One row is the player's own: 5 rows read 4/180, and a lone own row brings up tipNode.
    const int rows = static_cast<int>(friendsList.size()), others = rows - 1;
    labelNode->setActive(true);
    countLabel->setText(fmt::format("{}/180", others));
    tipNode->setActive(others == 0);
    tableView->SetItemCount(rows);

    const auto self = std::ranges::find_if(friendsList, [](const auto& player) { return isSelf(*player); });
    // The logged place counts from 1, so index 2 is logged as 3, and 0 means that the player isn't
    // in the list.
    LogManager::Instance().logFriendsShow(
        others, self == friendsList.end() ? 0 : static_cast<int>(self - friendsList.begin()) + 1);
}

void FriendController::answerRequest(std::string friendId, FacebookManager::HandleType handleType) {
    run(*this, decide(std::move(friendId), handleType));
}

// An accepted one stays where it is: its record is the manager's, which makes it a friend's.
Flow<> FriendController::decide(std::string friendId, FacebookManager::HandleType handleType) {
    const bool accepts = handleType == FacebookManager::HandleType::Accept;
    LogManager::Instance().logFriendRequest(TimeUtil::getTimeStamp(), accepts ? "accept" : "refuse",
                                            friendId);
    if (!co_await FacebookManager::Instance().handleFriendRequest(friendId, handleType)) co_return;
    if (!accepts) removeRow(friendId);
    refreshUI();
}

void FriendController::removeFriend(std::string friendId) { run(*this, remove(std::move(friendId))); }

// The id is taken by value because the flow goes on after the caller, and the string it passed,
// may be gone.
Flow<> FriendController::remove(std::string friendId) {
    if (!co_await FacebookManager::Instance().removeFriend(friendId)) co_return;
    removeRow(friendId);
    refreshUI();
    LogManager::Instance().logFriendRemove(friendId);
}

void FriendController::removeRow(const std::string& friendId) {
    const auto found =
        std::ranges::find_if(friendsList, [&](const auto& player) { return player->_id == friendId; });
    // The row may be missing by now, and erasing end() is undefined.
    if (found != friendsList.end()) friendsList.erase(found);
}

void FriendController::invite() {
    InviteController::createAndPopup("friends");
    Close();
}
