/*
 * Shows three boards, each fetched when its tab is first opened and then kept by its table.
 * refreshTab() switches the tables, asks LeaderboardManager for the board and gives its rows to
 * the scroll view, which fills the cells through show(). A cell keeps its row and the controller,
 * so that tap() can visit the holder, go home or invite.
 */
#include "game/social/leaderboard/leaderboard_controller.h"

#include <fmt/format.h>

#include "game/app/game_manager.h"
#include "game/core/util.h"
#include "game/data/records/player.h"
#include "game/hud/widgets/atlas_sprite.h"
#include "game/hud/widgets/avatar_name_controller.h"
#include "game/social/invite/invite_controller.h"
#include "game/social/leaderboard/leaderboard_manager.h"
#include "game/social/people.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(LeaderboardController);
REGISTER_COMPONENT(LeaderboardCellController);

void LeaderboardController::createAndPopup() { UIManager::Instance().Open<LeaderboardController>(); }

void LeaderboardController::Open() {
    UIPopupBase::Open();
    run(*this, refreshTab());
}

void LeaderboardController::changeTab(std::size_t tab) {
    // Tabs are locked while a board is under way, because refreshTab() reads _tab again after its
    // wait. A switch in between would put the answer into another tab's table.
    if (isNetWorking || tab == _tab) return;
    _tab = tab;
    run(*this, refreshTab());
}

Flow<> LeaderboardController::refreshTab() {
    // The order must match the numbers given to changeTab() and the order of tableViews and
    // tabButtons.
    static constexpr std::array rankTypes{"friends", "country", "global"};
    for (std::size_t tab = 0; tab < rankTypes.size(); ++tab) {
        tableViews[tab].object().setActive(tab == _tab);
        setAtlasSprite(tabButtons[tab], leaderboardAtlas,
                       tab == _tab ? "rank_tab_select" : "rank_tab_unselect");
    }
    if (createdList[_tab]) co_return;

    isNetWorking = true;
    const auto board = co_await LeaderboardManager::Instance().getLeaderboardByType(rankTypes[_tab]);
    isNetWorking = false;
    // A failed board leaves createdList unset, so coming back to the tab asks again.
    if (!board) co_return;
    createdList[_tab] = true;
    tableViews[_tab].Init(
        row, static_cast<int>(board->size()), [this, ranks = *board](SimpleLoopScrollItem& item) {
            item.object().getOrAdd<LeaderboardCellController>().show(ranks[item.Index], *this);
        });
}

void LeaderboardCellController::show(Shared<RankInfo> rank, LeaderboardController& controller) {
    _rank = std::move(rank);
    _controller = controller;
    const Shared<KPlayer>& holder = _rank->player;
    // Ranks count from 0: rank 2 is place 3, the last with a medal. The sum is 64 bits wide, so
    // the largest rank can't overflow.
    const std::int64_t place = _rank->rank + std::int64_t{1};
    const bool hasMedal = holder && place >= 1 && place <= 3;
    rankLabel->setText(std::to_string(place));
    rankSprite->object().setActive(hasMedal);
    if (hasMedal) setAtlasSprite(*rankSprite, atlas, fmt::format("rank_{}", place));

    selfBgCell->setActive(holder && isSelf(*holder));
    playerNode->setActive(holder != nullptr);
    inviteButton->setActive(!holder);
    if (!holder) return showInviteReward(*spinLabel);
    showPlayer(*player, holder);
    starLabel->setText(Util::toThreeParts(holder->stars));
}

void LeaderboardCellController::tap() {
    // A cell that hasn't been shown has no controller, and no _rank to read either.
    if (!_controller || _controller->IsClosing()) return;
    if (_rank->player && !isSelf(*_rank->player)) {
        run(*_controller, LeaderboardManager::Instance().visit(_rank->player->_id, _controller.get()));
        // The popup isn't closed here, because visit() gives up if it is closing when the island
        // arrives.
        return;
    }
    if (_rank->player) GameManager::Instance().SwitchToIsland(false);
    else InviteController::createAndPopup("leaderboard");
    _controller->Close();
}
