/*
 * Fills one row of the track and keeps its look in step with the record. setCellData ties the row
 * to its screen, its activity and its index, after which the refresh methods only redraw state.
 * Claims and the offer of the pass go back to the screen. For a replay, setLastStatus first draws
 * the row as not yet reached; the two animations build on that look, and popClaimButtons returns
 * to the real state through refreshStatus.
 */
#include "game/activities/battle_pass/battle_pass_cell_controller.h"

#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"
#include "game/activities/battle_pass/battle_pass_tips.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"

// Needs a fresh cell, since it adds listeners and reward items without removing earlier ones.
void BattlePassCellController::setCellData(BattlePassIntroduceController& owner,
                                           const BattlePassActivity& pass, int row) {
    screen = owner;
    activity = pass;
    index = row;
    view = object().getOrAdd<BattlePassCellHelper>();
    view->clickFreeEvent.listen(*this, [this] { screen->onClaimReward(index, false); });
    view->clickPassEvent.listen(*this, [this] { screen->onClaimReward(index, true); });
    view->clickLockEvent.listen(*this, [this] { onClickLock(); });
    view->textLabel1->setText(LocaleManager::L(EnumTextKey::common_claim));
    view->textLabel2->setText(LocaleManager::L(EnumTextKey::common_claim));
    view->stageLabel->setText(std::to_string(index));
    // The index picks straight from both lists, so each must have an entry for every row, row 0
    // included.
    showRewards(*view->rewardNode1, pass.getFreeItems()[index]);
    showRewards(*view->rewardNode2, pass.getPassItems()[index]);
    // Comes after both showRewards calls, because they are what sets dynamicCard.
    refreshDynamicCard();
    refreshStatus();
}

void BattlePassCellController::showRewards(Object& parent, const Items& items) {
    // A lone item is drawn at full size and several at 0.8. A box takes 0.75 of that: 0.75 alone,
    // 0.6 beside another item.
    const float scale = items.size() < 2 ? 1 : 0.8f;
    for (const Shared<Item>& item : items) {
        RewardItemController& cell = RewardItemController::createRewardItem(parent, item);
        cell.object().setScale(item->itemType == ItemType::Box ? scale * 0.75f : scale);
        if (item->itemType == ItemType::DynamicCard) dynamicCard = cell;
    }
}

void BattlePassCellController::refreshStatus() {
    if (!activity) return;
    const bool reached = activity->finishStage(index), bought = activity->isPassActive();
    const bool freeClaimed = activity->isClaimedReward(index, false),
               passClaimed = activity->isClaimedReward(index, true);
    view->lockImage->setActive(!bought);
    view->numBack1->object().setActive(!reached);
    view->numBack2->object().setActive(reached);
    view->freeFinishImage->setActive(freeClaimed);
    view->passFinishImage->setActive(passClaimed);
    view->freeClaimButton->setActive(reached && !freeClaimed);
    // With a stage reached but no pass bought, the free side can offer its button while this one
    // stays hidden behind the lock.
    view->passClaimButton->setActive(bought && reached && !passClaimed);
    view->progressImage->setFill(reached ? 1 : 0);
    showMarkers(activity->isShowCurStage(index));
}

// Switches one side from button to finish mark without reading the record; the other side is left
// as it is.
void BattlePassCellController::refreshClaimStatus(bool isPass) {
    (isPass ? view->passClaimButton : view->freeClaimButton)->setActive(false);
    (isPass ? view->passFinishImage : view->freeFinishImage)->setActive(true);
}

void BattlePassCellController::refreshDynamicCard() {
    if (dynamicCard && activity) dynamicCard->setDynamicCardFixed(activity->getDynamicCardId());
}

void BattlePassCellController::playUnlock() {
    if (Object* burst = activity ? placePassView(*activity.get(), "UnlockAnim", *view->unlockNode) : nullptr)
        burst->destroyAfter(2.5);
}

void BattlePassCellController::onClickLock() {
    if (!activity || activity->isPassActive()) return;
    // Row 0 leads to the purchase; the other rows only show a short tip at their lock.
    if (index == 0) screen->onActive();
    else BattlePassTextTipController::createAndPopup(view->lockImage->worldPosition(), 0.3f, 0.5f);
}

// The replay

void BattlePassCellController::showMarkers(bool shown) {
    view->splitImage1->object().setActive(shown);
    view->splitImage2->object().setActive(shown);
}

void BattlePassCellController::hideMarkers() { showMarkers(false); }

// The lock is left alone, as buying isn't part of the replay.
void BattlePassCellController::setLastStatus(int lastStage) {
    for (const auto* mark :
         {&view->freeFinishImage, &view->passFinishImage, &view->freeClaimButton, &view->passClaimButton})
        (*mark)->setActive(false);
    view->progressImage->setFill(0);
    view->numBack1->object().setActive(true);
    view->numBack2->object().setActive(false);
    showMarkers(index == lastStage);
}

Flow<> BattlePassCellController::curProgressAnim() {
    showMarkers(true);
    view->splitImage1->setFill(0);
    view->splitImage2->setFill(0);
    // Not awaited, so both marks fill together; only the second one is waited for.
    fillTo(*view->splitImage1, 1, 0.75);
    co_await fillTo(*view->splitImage2, 1, 0.75);
    co_await seconds(0.6);
}

Flow<> BattlePassCellController::lastProgressAnim(bool needAdaptScroll) {
    fillTo(*view->splitImage1, 0, 0.75);
    co_await fillTo(*view->splitImage2, 0, 0.75);
    // The next row takes the middle. After the last stage, index + 1 lies beyond the track, which
    // scrolls to the bank instead.
    if (needAdaptScroll) screen->scrollViewAdapt(true, index + 1);
    view->numBack2->object().setActive(true);
    view->numBack2->setFill(0);
    co_await seconds(0.5);
    // The stud fills from 0.22 to 0.44 s, within the 0.66 s that the bar below takes.
    fillTo(*view->numBack2, 1, 0.22).delay(0.22);
    co_await fillTo(*view->progressImage, 1, 0.66);
    popClaimButtons();
}

void BattlePassCellController::popClaimButtons() {
    refreshStatus();
    for (Object* button : {&*view->freeClaimButton, &*view->passClaimButton}) {
        // refreshStatus may just have shown the button, so it is shrunk to nothing at once and
        // stays unseen during the 0.75 s wait.
        button->setScale(0.0f);
        Sequence(*button)
            .wait(0.75)
            .append(scaleTo(*button, 1.1f, 0.35))
            .append(scaleTo(*button, 0.95f, 0.1))
            .append(scaleTo(*button, 1, 0.1));
    }
}
