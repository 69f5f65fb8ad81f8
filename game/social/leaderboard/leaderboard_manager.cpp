/*
 * Supplies the boards and the islands to visit. Boards from the server are kept in leaderboardDic
 * after the first good answer, while the friends' board is built anew for each call. visit() gets
 * its island through askForIsland(), which lets one request run at a time, and then hands over to
 * GameManager.
 */
#include "game/social/leaderboard/leaderboard_manager.h"

#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/core/release_order.h"
#include "game/data/profile_manager.h"
#include "game/net/messages/island.h"
#include "game/net/net_error_code.h"
#include "game/net/on_behalf.h"
#include "game/net/request.h"
#include "game/social/facebook_manager.h"
#include "game/social/people.h"
#include "game/ui/notice_controller.h"

static const ReleasedAtRestart leaderboardAtRestart{ReleaseStep::Leaderboard, LeaderboardManager::Release};

// Places that nobody holds invite.
static LeaderboardManager::Board friendsBoard() {
    constexpr std::size_t fewestRows = 7;
    std::vector<Shared<KPlayer>> players = selfAndFriendsByStars();
    // Two people get five empty rows below them. The check matters, since resize() would cut a
    // longer list down to seven.
    if (players.size() < fewestRows) players.resize(fewestRows);

    LeaderboardManager::Board board;
    for (const auto& player : players) {
        auto row = std::make_shared<RankInfo>();
        // The size before the row is added is its rank, counted from 0.
        row->rank = static_cast<int32_t>(board.size());
        row->player = player;
        row->showInvite = !player;
        board.push_back(std::move(row));
    }
    return board;
}

Flow<std::optional<LeaderboardManager::Board>> LeaderboardManager::getLeaderboardByType(
    std::string rankType) {
    if (leaderboardDic.contains(rankType)) co_return leaderboardDic[rankType];
    if (rankType == "friends") {
        if (!co_await FacebookManager::Instance().loadFriends()) co_return std::nullopt;
        co_return friendsBoard();
    }

    C2SGetRank ask;
    ask.rankType = rankType;
    ask.country = KProfileManager::Instance().Profile()->country;
    const auto answer = co_await request<S2CGetRank>(ask, {.spinner = Spinner::WhenSlow});
    if (!answer.succeeded()) {
        NoticeController::Show("", answer.errorText());
        co_return std::nullopt;
    }
    // Stored after a success alone, so a failed board is asked for again. As board is a reference,
    // the erasing below also applies to the kept copy; a row without a player would otherwise
    // appear as an invitation.
    Board& board = leaderboardDic[rankType] = answer->rankInfoList;
    std::erase_if(board, [](const auto& row) { return !row || !row->player; });
    co_return board;
}

Flow<> LeaderboardManager::visit(std::string uid, Ref<UIPopupBase> fromPopup) {
    const Shared<TargetInfo> target = co_await getPlayerIslandData(uid);
    // The popup may have gone during the wait. The visit is then dropped and not logged.
    if (!target || !fromPopup || fromPopup->IsClosing()) co_return;
    GameManager::Instance().SwitchToVisit(target, fromPopup);
    LogManager::Instance().logFriendVisit(uid);
}

Later<Shared<TargetInfo>> LeaderboardManager::getPlayerIslandData(std::string uid) {
    return onBehalfOf(*this, askForIsland(std::move(uid)));
}

Flow<Shared<TargetInfo>> LeaderboardManager::askForIsland(std::string uid) {
    // While one request is under way, another caller gets null at once and without a notice.
    if (std::exchange(netFlag, true)) co_return nullptr;
    C2SVisitPlayerIsland ask;
    ask.uid = uid;
    const auto answer = co_await request<S2CVisitPlayerIsland>(ask);
    // Cleared before the answer is judged, so a failure lets the next request through as well.
    netFlag = false;

    const Shared<TargetInfo> target = answer.succeeded() ? answer->visitTarget : nullptr;
    // A successful answer may still lack the player or the island; it then ends in the notice that
    // the user does not exist.
    if (target && target->target && target->island) co_return target;
    NoticeController::Show("", answer.succeeded()
                                   ? NetErrorCode::getDescription(NetErrorCode::Common::USER_DOES_NOT_EXIST)
                                   : answer.errorText());
    co_return nullptr;
}
