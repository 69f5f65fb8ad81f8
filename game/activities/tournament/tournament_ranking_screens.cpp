/*
 * Fills the two ranking popups of a tournament and the rows they share. Both hand their list to
 * showList, which drops null entries, finds the player's own row and lets the scroll view fill its
 * cells by index through showRow. The running ranking also owns a progress bar. When it opens with
 * the animation, it stays locked from Open until the flow started in ShowOver has played the bar.
 * The end ranking shows the same list without a bar.
 */
#include "game/activities/tournament/tournament_ranking_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_holders.h"
#include "game/activities/tournament/tournament_info_screens.h"
#include "game/activities/tournament/tournament_progress_controller.h"
#include "game/content/res_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_rank_info.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/list_rows.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(TournamentMainCellController);

// Matches the three click events bound in created and the image and label slots filled in show, so
// all of them have to change together.
static constexpr int rewardSlots = 3;

static bool isOwnRow(const ActivityRankInfo& row) {
    return row.player && std::string(row.player->_id) == std::string(KProfileManager::Instance().UserId());
}

// Gives the first match and skips null entries, so it also works on a list that showList has not
// cleaned.
int ownRowOf(const RankList& rankList) {
    for (int index = 0; index < std::ssize(rankList); ++index)
        if (rankList[index] && isOwnRow(*rankList[index])) return index;
    return -1;
}

// A row

void TournamentMainCellController::created() {
    view = object().getOrAdd<TournamentMainCellHelper>();
    view->clickReward1.listen(*this, [this] { onClickReward(0); });
    view->clickReward2.listen(*this, [this] { onClickReward(1); });
    view->clickReward3.listen(*this, [this] { onClickReward(2); });
}

void TournamentMainCellController::show(const ActivityRankInfo& row, TournamentActivity& event) {
    // Ranks count from 0, so rank 0 shows as 1 with rankIcon1, and rank 3 shows as 4 without a
    // medal. The value is widened before the addition so that the largest int can't overflow.
    const std::int64_t place = std::int64_t{row.rank} + 1;
    const bool hasMedal = place >= 1 && place <= 3;
    view->rankLabel->setText(std::to_string(place));
    view->rankSprite->object().setActive(hasMedal);
    if (hasMedal) view->rankSprite->setSprite(event.getSpriteByName(fmt::format("rankIcon{}", place)));

    view->nameLabel->setText(row.player ? std::string(row.player->name) : "");
    // A row without a player gets an empty one, so that a reused cell doesn't keep the avatar of
    // the row it showed before.
    view->avatar->Init(row.player ? row.player : std::make_shared<KPlayer>());
    view->countLabel->setText(Util::toThreeParts(row.collectCount));
    view->selfBgCell->setActive(isOwnRow(row));
    view->bgCell->setActive(!isOwnRow(row));

    // hasRankReward has to be asked before the reward list is indexed by rank. A rank without a
    // reward leaves the items empty, which hides the whole reward node below.
    rewards = event.hasRankReward(row.rank) ? event.getTournamentRewardItems()[row.rank] : Items();
    view->rewradNode->setActive(!rewards.empty());
    for (int slot = 0; slot < rewardSlots; ++slot) {
        const Shared<Item> item = rewardIn(slot);
        view->rewardImages[slot].object().setActive(item != nullptr);
        event.showRewardSmallIcon(item, &view->rewardImages[slot], view->rewardLabels[slot], 52, true);
    }
}

Shared<Item> TournamentMainCellController::rewardIn(int slot) const {
    // Fills the slots from the right. With two rewards, slot 0 gives 0 + 2 - 3 = -1 and stays
    // empty, while slots 1 and 2 take rewards 0 and 1. With five, the last three show, from index
    // 2. The signed size is needed for the negative result.
    const auto index = slot + std::ssize(rewards) - rewardSlots;
    return index >= 0 ? rewards[index] : nullptr;
}

void TournamentMainCellController::onClickReward(int slot) {
    // Looks the item up in the rewards of the latest show call, so a reused cell answers for the
    // row it shows now. Only wild cards and boxes open a tip; a tap on another item or an empty
    // slot does nothing.
    const Shared<Item> item = rewardIn(slot);
    if (item && (item->itemType == ItemType::WildCard || item->itemType == ItemType::Box))
        RewardTipController::createAndPopup({item}, view->rewardImages[slot].object().worldPosition(), 0.3f);
}

// The list

void TournamentRankingScreen::showList(TournamentListHelper& holder, RankList rankList,
                                       const TournamentActivity& event) {
    list = holder;
    _activity = event;
    _rankList = std::move(rankList);
    // Has to come before the own row is looked up and the view gets its size: showRow dereferences
    // entries unchecked, and selfIndex must count the same rows as the scroll view.
    std::erase(_rankList, nullptr);
    const Ref<Template> row =
        ResManager::Instance().LoadActivityPrefab(event.getActivityName(), "TournamentMainCell");
    // Without a row template nothing can be pinned, so the index stays -1 and updateSelfItem keeps
    // the pinned place hidden.
    selfIndex = row ? ownRowOf(_rankList) : -1;
    if (selfIndex >= 0) showRow(addRow(row, *holder.selfInfo), selfIndex);

    holder.rankView->Init(row, static_cast<int>(_rankList.size()),
                          [this](SimpleLoopScrollItem& item) { showRow(item.object(), item.Index); });
    // Scrolling alone would leave the pinned row in its initial state until the first move, so it
    // is also updated once right away.
    holder.rankView->onScroll.listen(*this, [this] { updateSelfItem(); });
    updateSelfItem();
}

void TournamentRankingScreen::showRow(Object& cell, int index) {
    if (_activity) cell.getOrAdd<TournamentMainCellController>().show(*_rankList[index], *_activity.get());
}

void TournamentRankingScreen::updateSelfItem() {
    // Compares the lower edge of the own row with that of the visible part, taking all rows as
    // equally high. With 50 rows in 5000 units, row 9 ends at 1000. In a view 600 high the pinned
    // copy shows at offset 300, as 1000 > 901, and hides at 400, as 1000 > 1001 fails. It also
    // stays hidden once the row has scrolled out at the top. The minimum of 1 avoids a division by
    // zero for an empty list.
    const SimpleLoopScrollView& rows = *list->rankView;
    const float rowEnd = rows.content->size().y * static_cast<float>(selfIndex + 1) /
                         static_cast<float>(std::max<std::size_t>(_rankList.size(), 1));
    list->selfInfo->setActive(selfIndex >= 0 && rowEnd > rows.offset().y + rows.object().size().y + 1);
}

// While it runs

Ref<TournamentMainController> TournamentMainController::createAndPopup(const RankList& rankList,
                                                                       const TournamentActivity& event,
                                                                       bool animFlag) {
    return openActivityScreen<TournamentMainController>(event.getViewPath("TournamentMainPopup"), rankList,
                                                        event, animFlag);
}

void TournamentMainController::Open(const RankList& rankList, const TournamentActivity& event,
                                    bool animFlag) {
    view = object().getOrAdd<TournamentMainHelper>();
    progressController = event.createTournamentProgress(true);
    if (progressController) {
        progressController->placeIn(*view->progressNode, 1);
        progressController->setActivityId(event, this);
        // Rolled up before the popup appears, so that the bar can unroll once ShowOver runs.
        if (animFlag) progressController->resetProgress();
    }
    // The screen is locked only if there is a bar to play. The button handlers below check
    // _animFlag themselves, and playFirstAnim releases both flags.
    _animFlag = animFlag && progressController;
    logicCanCloseFlag = !_animFlag;

    view->clickEvent.listen(*this, [this] {
        if (!_animFlag && _activity) _activity->showDescription(view->btnInfo->worldPosition());
    });
    view->closeEvent.listen(*this, [this] {
        if (!_animFlag) Close();
    });
    view->tipLabel->setText(LocaleManager::L(EnumTextKey::event_gift_collected));
    showTimeLeft(*view->timeLabel, event, EnumTextKey::event_time_left);
    showList(*view, rankList, event);
    refreshCollectLabel();
    UIPopupBase::Open();
}

// Called again by reOpen, because the section index may have moved on while a gift was shown.
void TournamentMainController::refreshCollectLabel() {
    if (!_activity) return;
    view->collectLabel->setText(
        fmt::format("{}/{}", _activity->standing().collectRewardIndex, _activity->getCollectItems().size()));
}

void TournamentMainController::ShowOver() {
    UIPopupBase::ShowOver();
    // The running check keeps a repeated ShowOver from starting a second flow while the first
    // still waits on the bar. Once the flow has ended, _animFlag is false and it doesn't start
    // again.
    if (_animFlag && !firstAnim.isRunning()) firstAnim = run(*this, playFirstAnim());
}

Flow<> TournamentMainController::playFirstAnim() {
    // The lock is released only after the bar's flow has returned, including the gifts it pays.
    if (progressController) co_await progressController->showFirstProgressAnim();
    _animFlag = false;
    logicCanCloseFlag = true;
}

Flow<> TournamentMainController::reOpen() {
    refreshCollectLabel();
    popup();
    ShowMask();
    // The caller resumes only after this pause, which gives the screen time to come back.
    co_await seconds(0.35);
}

void TournamentMainController::DestroySelf() {
    // The bar is a UI object of its own, so it is closed explicitly, before the base destroys this
    // screen.
    if (progressController) progressController->Close();
    UIPopupBase::DestroySelf();
}

// At its end

Ref<TournamentEndController> TournamentEndController::createAndPopup(const RankList& rankList,
                                                                     const TournamentActivity& event) {
    return openActivityScreen<TournamentEndController>(event.getViewPath("TournamentEndPopup"), rankList,
                                                       event);
}

void TournamentEndController::Open(const RankList& rankList, const TournamentActivity& event) {
    // Stays false for as long as this popup lives; the close event calls Close directly.
    logicCanCloseFlag = false;
    auto& view = object().getOrAdd<TournamentEndHelper>();
    view.closeEvent.listen(*this, [this] { Close(); });
    view.tipLabel->setText(LocaleManager::L(EnumTextKey::event_tournament_end));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_continue));
    showList(view, rankList, event);
    UIPopupBase::Open();
}
