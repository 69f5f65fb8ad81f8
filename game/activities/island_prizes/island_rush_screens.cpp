/*
 * Shows the track of islands and offers the prizes that wait on it. Open draws what has been
 * claimed and starts offerPrizes, which climbs to the waiting prize, hides the track and opens the
 * prize popup. claimPrize sends the claim and stores the records that come back, and
 * rewardAnimOver marks the popup as paid. That flag returns to offerPrizes, which then shows the
 * track again with the new state or closes it.
 */
#include "game/activities/island_prizes/island_rush_screens.h"

#include <fmt/format.h>

#include "game/activities/activity_claim.h"
#include "game/activities/activity_request.h"
#include "game/activities/countdown.h"
#include "game/activities/small_event_holders.h"
#include "game/analytics/log_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(IslandRushRewardController);

// How much of the rope is filled, by the number of islands reached.
static constexpr float progressValue[IslandRushActivity::mostIslands + 1] = {0, 0.15f, 0.35f, 0.55f, 0.75f};

void IslandRushIntroduceController::Open(const IslandRushActivity& rush) {
    UIPopupBase::Open();
    _activity = rush;
    view = object().getOrAdd<IslandRushIntroduceHelper>();
    view->closeEvent.listen(*this, [this] {
        // offerPrizes clears the flag while it presents a prize, and the button does nothing then.
        if (logicCanCloseFlag) Close();
    });
    view->textLabel1->setText(LocaleManager::L(EnumTextKey::island_rush_desc));
    showEndsIn(*view->timeLabel, rush);
    view->timeLabel->object().setActive(!rush.isPermanentActivity());
    refreshProgress(rush);
    refreshReward(rush);
    LogManager::Instance().logActivityShow(rush.getActivityName());
    run(*this, offerPrizes());
}

void IslandRushIntroduceController::refreshProgress(const IslandRushActivity& rush) {
    const std::vector<int>& islands = rush.getIslandIdList();
    // Draws what was claimed, not what was reached, so that climb still has the step to the new
    // island to animate.
    const std::size_t claimed = rush.countUpTo(rush.getRewardIslandId());
    for (std::size_t slot = 0; slot < view->islandLabel.size(); ++slot) {
        const bool exists = slot < islands.size();
        view->islandLabel[slot].setText(
            exists ? fmt::format("{} {}", LocaleManager::L(EnumTextKey::common_island), islands[slot]) : "");
        showReached(slot, slot < claimed);
        // showReached has just put a lock on this slot, which has no island to lock.
        if (!exists) view->lockNode[slot].setActive(false);
    }
    // The list holds at most mostIslands entries, so claimed stays within the table; two claimed
    // islands fill 0.35 of the rope.
    view->progressImage->setFill(progressValue[claimed]);
    view->cursorNode->setPosition({view->cursorNode->position().x, cursorHeight(claimed), 0});
}

void IslandRushIntroduceController::refreshReward(const IslandRushActivity& rush) {
    for (std::size_t slot = 0; slot < view->cellHelperList.size(); ++slot)
        view->cellHelperList[slot].object().getOrAdd<IslandRushCellController>().setCellData(rush, slot);
}

void IslandRushIntroduceController::showReached(std::size_t slot, bool reached) {
    view->lockNode[slot].setActive(!reached);
    view->finishNode[slot].setActive(reached);
}

float IslandRushIntroduceController::cursorHeight(std::size_t islands) const {
    // On a rope 400 high, two islands put the cursor at 0.35 * 400 + 8 = 148.
    return progressValue[islands] * view->progressImage->object().size().y + 8;
}

Flow<> IslandRushIntroduceController::offerPrizes() {
    std::optional<std::size_t> paidSlot;  // which a record that lags behind must not bring up again
    // An empty optional is less than one with a value: no waiting prize ends the loop, and an
    // empty paidSlot lets any index pass. After slot 1 is paid, a record that still yields 1 is
    // not greater, so the loop ends.
    while (_activity->indexToClaim() > paidSlot) {
        const std::size_t slot = *_activity->indexToClaim();
        logicCanCloseFlag = false;
        co_await climb(slot);
        FakeHide();
        co_await seconds(0.3);

        // The event can go during the waits. The track is hidden by now, so a way out that doesn't
        // reach popup has to close it.
        if (!_activity) co_return Close();
        const Items prize = _activity->getIslandRushReward(slot);
        const bool paid = co_await IslandRushRewardController::createAndPopup(prize, *_activity.get(), *this);
        if (!paid || !_activity || !_activity->isOpen()) co_return Close();

        paidSlot = slot;
        refreshProgress(*_activity.get());
        refreshReward(*_activity.get());
        popup();
    }
    logicCanCloseFlag = true;
}

Flow<> IslandRushIntroduceController::climb(std::size_t slot) {
    co_await seconds(0.6);
    // Not awaited, so the rope fills beside the cursor, and both take one second. The table is
    // indexed by the number of islands reached, hence slot + 1: slot 1 leads to 0.35.
    fillTo(*view->progressImage, progressValue[slot + 1], 1);
    co_await moveYTo(*view->cursorNode, cursorHeight(slot + 1), 1);
    showReached(slot, true);

    Object& cell = view->cellHelperList[slot].object();
    for (const auto& [scale, time] : {std::pair{0.85f, 0.21}, {1.15f, 0.25}, {1.0f, 0.21}}) {
        // The label's tween isn't awaited either, so label and cell pulse together.
        scaleTo(view->islandLabel[slot].object(), scale, time);
        co_await scaleTo(cell, scale, time);
    }
    co_await seconds(0.25);
    cell.getOrAdd<IslandRushCellController>().showFinishAnim();
    co_await seconds(0.45);
}

// A cell

IslandRushCellHelper& IslandRushCellController::view() const {
    return object().getOrAdd<IslandRushCellHelper>();
}

void IslandRushCellController::setCellData(const IslandRushActivity& rush, std::size_t index) {
    constexpr std::size_t mostItems = 4;
    object().setActive(index < rush.getIslandIdList().size());
    const bool claimed = index < rush.countUpTo(rush.getRewardIslandId());
    view().finishNode->setActive(claimed);
    view().finishCell->setActive(claimed);

    // Walks a copy, since destroying a child changes the list of children. The old cells must go
    // because a paid prize brings another call for the same slot.
    for (Object* old : std::vector(view().rewardNode->children())) old->destroyNow();
    const Items items = rush.getIslandRushReward(index);
    // Of a prize with six items the last two are left out here, though the popup receives them
    // all.
    for (std::size_t i = 0; i < std::min(items.size(), mostItems); ++i)
        RewardItemController::createRewardItem(*view().rewardNode, items[i]).setShowLoading();
}

void IslandRushCellController::showFinishAnim() {
    Object& mark = *view().finishNode;
    mark.setActive(true);
    mark.setScale(0.0f);
    scaleTo(mark, 1, 0.2);
}

// The prize

Later<bool> IslandRushRewardController::createAndPopup(const Items& items, const IslandRushActivity& rush,
                                                       UIPopupBase& track) {
    const Later<bool> outcome;
    // Without a popup nobody else would set the outcome, and offerPrizes would wait for ever.
    if (!UIManager::Instance().Open<IslandRushRewardController>(items, rush, track, outcome))
        outcome.set(false);
    return outcome;
}

void IslandRushRewardController::Open(const Items& items, const IslandRushActivity& rush, UIPopupBase& track,
                                      Later<bool> outcome) {
    RewardGridPopup::Open(
        items, [this, outcome] { outcome.set(paid); }, rush.getActivityName());
    _activity = rush;
    _controller = track;
}

// Takes the reference and the name by value and uses no field of the popup, so both last through
// the request.
Flow<Claim> IslandRushRewardController::claimPrize(ActivityRef<IslandRushActivity> rush, std::string name) {
    C2SClaimIslandRushReward ask;
    ask.activityId = rush.id();
    const auto answer = co_await requestForActivity<S2CClaimIslandRushReward>(ask, name, "quit");
    if (!answer.succeeded()) co_return ActivityClaim::refused(answer);
    ActivityClaim::takeRecords(rush.id(), answer->activityData, answer->activityList);
    // The records above are stored by id, but the config needs the event itself, which may have
    // gone during the request.
    if (rush) rush->updateActivityConfig(answer->activityConfig);
    co_return Claim::of(answer);
}

void IslandRushRewardController::rewardAnimOver(const Items& items) {
    // Set before either way of closing, because the outcome is taken from it.
    paid = true;
    if (ActivityManager::Instance().hasVoyageTreasure(items)) run(*this, playVoyage());
    else Close();
}

Flow<> IslandRushRewardController::playVoyage() {
    HideMask();
    if (_controller) _controller->HideMask();
    co_await ActivityClaim::playVoyage();
    // Checked again, as the track may have gone during the voyage. Only its mask comes back, since
    // this popup closes next.
    if (_controller) _controller->ShowMaskNow();
    Close();
}
