// The cards' steps in the popup queues.
#include "game/cards/album/card_help_popups.h"
#include "game/cards/card_manager.h"
#include "game/cards/season/season_card_activity.h"
#include "game/cards/season/season_notices.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/local_storage.h"
#include "game/data/profile_manager.h"
#include "game/data/table_manager.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/flow/rewards/pending_rewards.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"

// Takes all waiting rewards for completed sets, then those for completed albums, and shows them in
// one go. The queue waits until they have been shown.
Flow<Then> checkCardPackCompleteReward(CheckRun&) {
    using Reason = Reward::RewardReason;
    Rewards rewards;
    for (Reason reason : {Reason::CardPackCompleted, Reason::SeasonalAlbumCompleted})
        while (auto reward = PendingRewards::Instance().takeOldest(reason))
            rewards.push_back(std::move(reward));
    const Later<bool> shown;
    // The flow goes on only when this callback has run, so ShowCardPackRewards has to call it for
    // an empty list as well.
    CardManager::Instance().ShowCardPackRewards(rewards, [shown] { shown.set(true); });
    co_await shown;
    co_return Then::GoOn;
}

Flow<Then> checkCardTip(CheckRun&) {
    constexpr std::string_view shown = "showCardTip";
    // The island must match exactly: a player who is already past it gets no tip.
    if (KProfileManager::Instance().IslandId() == ConfigManager::Instance().cardOpenIsland &&
        !LocalStorage::GetBool(shown)) {
        // Saved before the popup opens, so a tip cut short by the end of the game doesn't come
        // again.
        LocalStorage::SetBool(shown, true);
        co_await closed(UIManager::Instance().Open<CardTipsController>());
    }
    co_return Then::GoOn;
}

// This and the next lead into the album, so no other popup follows them.
Flow<Then> checkCardForChestUnlock(CheckRun&) {
    const auto& boxes = TableManager::getCardForChestCfg();
    // The test for an empty table has to stand first, since boxes[0] is read next. The popup marks
    // the guide step itself when it opens, which makes this a single showing although the check
    // stands in two queues.
    if (boxes.empty() || KProfileManager::Instance().IslandId() < boxes[0]->islandStart ||
        GuideUtil::IsGuideFinished(GuideStep::CardForChestUnlock))
        co_return Then::GoOn;
    CardForChestIntroduceController::createAndPopup({});
    co_return Then::Stop;
}

// Announces a season once, by comparing its name with the last one announced. With A stored and B
// running, B is stored, then A's farewell is shown if its files are still there, and B's
// introduction follows.
Flow<Then> checkSeasonCardOpen(CheckRun&) {
    constexpr std::string_view lastShown = "curSeason";
    const SeasonCardActivity* season = SeasonCardActivity::getCurSeasonCardActivity();
    const std::string before = LocalStorage::GetString(lastShown);
    // Nothing is stored while the season's resources are missing, so a later run can still
    // announce it.
    if (!season || !season->isResExist() || season->getActivityName() == before) co_return Then::GoOn;
    LocalStorage::SetString(lastShown, season->getActivityName());

    // The player may have opened something while the notice before it closed.
    const auto introduce = [path = season->getIntroducePath()] {
        openInTurn(CardManager::Instance(), [path] { SeasonIntroducePopController::createAndPopup(path); });
    };
    // With no earlier season, or with its files gone, there is nothing to build the farewell from,
    // and the introduction comes at once.
    if (!before.empty() &&
        ResManager::Instance().IsDownloadResExist(ResUtil::ContentPath(ResManager::ActivityPath, before)))
        SeasonExpiredPopController::createAndPopup(
            ResUtil::ContentPath(ResManager::ActivityPath, before, "/ExpiredPopup"), introduce);
    else introduce();
    co_return Then::Stop;
}

static const PopupCheck cardChecks[] = {
    {LoginCheck::CardPackCompleteReward, checkCardPackCompleteReward},
    {LoginCheck::SeasonCardOpen, checkSeasonCardOpen},
    {LoginCheck::OldUserCardForChestUnlock, checkCardForChestUnlock},
    {NewIslandCheck::CardTip, checkCardTip},
    {NewIslandCheck::CardForChestUnlock, checkCardForChestUnlock},
};

// Invites to the group at most once a day, by the server's clock, and on about one call in three.
void CheckManager::checkPopCardGroup() {
    constexpr std::string_view lastDay = "popGroupTime";
    const int today = TimeUtil::getDayByTs(ServerClock::now());
    if (LocalStorage::GetInt(lastDay) == today || Util::getRandomNum(0, 1000) % 3 != 0) return;
    // The day is stored only when the draw succeeds, so after a failed draw the next call on the
    // same day draws again.
    LocalStorage::SetInt(lastDay, today);
    openInTurn(*this, CardGroupController::createAndPopup);
}
