/*
 * Runs the pass's main screen, from building the track to claiming and buying. Open stores the
 * activity and a copy of its track, then builds the rows, whose claim buttons call back into
 * onClaimReward. A claim's reply updates the activity first, then the row, and then come the
 * reward animation and the replay of any badges gained. Buying starts in onActive, and
 * onActivePassOver redraws the rows for it. Screen and pass may both go away during a request, so
 * the claim holds references that it tests after waiting.
 */
#include "game/activities/battle_pass/battle_pass_introduce_controller.h"

#include "engine/drawing/screen.h"
#include "game/activities/activity_request.h"
#include "game/activities/activity_screens.h"
#include "game/activities/battle_pass/battle_pass_bank.h"
#include "game/activities/battle_pass/battle_pass_buy_controller.h"
#include "game/activities/battle_pass/battle_pass_cell_controller.h"
#include "game/activities/battle_pass/battle_pass_holders.h"
#include "game/activities/battle_pass/battle_pass_tips.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/battle_pass.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"

void BattlePassIntroduceController::Open(const BattlePassActivity& pass, bool showAnim) {
    UIPopupBase::Open();
    activity = pass;
    // Track and view must be set before adaptUI and refreshUI, which read them.
    track = pass.getTrack();
    view = object().getOrAdd<BattlePassIntroduceHelper>();
    view->activeEvent.listen(*this, [this] { onActive(); });
    view->closeEvent.listen(*this, [this] { Close(); });
    view->infoEvent.listen(*this, [this] { showQuests(0); });
    view->desEvent.listen(*this, [this] {
        if (activity) openActivityScreen<BattlePassDesController>(activity->getViewPath("DesPopup"));
    });
    createCustomCoinSpinGemNode(true);
    createPetItemNode();
    setCustomEffectNode();
    Screen::fit(*this, [this] { adaptUI(); });
    refreshUI(pass);

    const int lastTotal = pass.getLastTotalCollectCount(), total = pass.getTotalCollectCount();
    if (showAnim && lastTotal < total) run(*this, replayAtOpening(lastTotal, total));
    // The flag is exchanged only on an opening without replay, so one with a replay doesn't use up
    // this showing of the quests.
    if (!showAnim && !std::exchange(ActivityManager::Instance().showBattlePassProgressOnce, true))
        after(*this, 0, [this] { showQuests(2); });  // first this screen comes to the front
    LogManager::Instance().logActivityShow(pass.getActivityName());
}

void BattlePassIntroduceController::DestroySelf() {
    removeCustomEffectNode();
    UIPopupBase::DestroySelf();
}

// On a tablet the head is drawn smaller, and still as wide as the screen.
void BattlePassIntroduceController::adaptUI() {
    Object& back = view->titleBack->object();
    back.setSize({DeviceHelper::Instance().IsPad() ? 900 : 640, back.size().y});
}

// Meant to run once per opening, as it appends rows and never clears them.
void BattlePassIntroduceController::refreshUI(const BattlePassActivity& pass) {
    view->textLabel1->setText(LocaleManager::L(EnumTextKey::battlepass_free));
    view->textLabel2->setText(LocaleManager::L(EnumTextKey::battlepass_pass));
    view->textLabel3->setText(LocaleManager::L(EnumTextKey::battlepass_activate));
    showEndsIn(*view->timeLabel, pass);

    Object& list = *view->scrollView->content;
    // Row 0 comes before stage 1, and the last stage is included: a maxStage of 30 makes 31 rows,
    // each with an index equal to its stage.
    for (int index = 0; index <= track.maxStage(); ++index) {
        Object* cell = placePassView(pass, "RewardCell", list);
        // Without the template the list stays short or empty; row() then gives null for the rest.
        if (!cell) break;
        rows.emplace_back(cell->add<BattlePassCellController>())->setCellData(*this, pass, index);
    }
    bonusCell = BattlePassBonusCellController::createCellItem(pass, list);
    // Lays the new rows out before the scroll below.
    if (auto* layout = list.get<LayoutGroup>()) layout->rebuild();

    showProgress(pass.getTotalCollectCount());
    refreshActiveButton();
    scrollViewAdapt(false, pass.getCurStage());
}

// Everything is worked out from the total, so the replay can pass an earlier one and get the head
// as it was then.
void BattlePassIntroduceController::showProgress(int total) {
    refreshCurStageLabel(track.stageOf(total));
    view->bar().show(track.progressOf(total), track.lengthOf(track.stageOf(total)));
}

void BattlePassIntroduceController::refreshCurStageLabel(int stage) {
    view->currentStage->setText(std::to_string(stage));
    view->bonusSpinLabel->setText(std::to_string(track.unitRewardSpins));
    view->stageNode->setActive(stage <= track.maxStage());
    view->spinNode->setActive(stage > track.maxStage());
}

// Loops over the rows rely on the null past the end to stop.
BattlePassCellController* BattlePassIntroduceController::row(int index) const {
    return index >= 0 && index < std::ssize(rows) ? rows[index].get() : nullptr;
}

// That stage's row comes to the middle of the view.
void BattlePassIntroduceController::scrollViewAdapt(bool anim, int stage) {
    constexpr float titleCellHeight = 120, rewardCellHeight = 202, bonusCellHeight = 326, gap = 1;
    ScrollView& list = *view->scrollView;
    const float height = list.object().size().y;
    const float maxOffset = titleCellHeight + rows.size() * (rewardCellHeight + gap) - height + 20;
    const float middle = titleCellHeight + gap + stage * (rewardCellHeight + gap) + rewardCellHeight / 2;
    const float target = stage > track.maxStage() ? maxOffset + bonusCellHeight
                                                  : std::min(stage <= 1 ? 0 : middle - height / 2, maxOffset);
    const auto scrollTo = [&list](float y) { list.scrollTo({0, y}); };
    // A scroll still under way would pull against the new one.
    scrolling.kill();
    if (anim) scrolling = valueTo(list, list.offset().y, target, 0.5, scrollTo);
    else scrollTo(target);
}

void BattlePassIntroduceController::showQuests(float closeTime) {
    if (!activity) return;
    openActivityScreen<BattlePassInfoController>(activity->getViewPath("InfoPopup"), *activity.get(),
                                                 view->battlePassIcon->worldPosition(), *this, closeTime);
}

// Claiming

void BattlePassIntroduceController::onClaimReward(int rewardIndex, bool isPass) {
    // One claim at a time for the whole screen, both sides included. The flag is set only if there
    // is an activity, since claimReward is what clears it.
    if (!activity || std::exchange(netFlag, true)) return;
    // Run on the manager rather than on this screen, so that closing the screen doesn't cut off
    // the handling of the reply.
    run(ActivityManager::Instance(), claimReward(*this, activity, rewardIndex, isPass));
}

Flow<> BattlePassIntroduceController::claimReward(Ref<BattlePassIntroduceController> screen,
                                                  ActivityRef<BattlePassActivity> pass, int rewardIndex,
                                                  bool isPass) {
    // Copied before the wait, as the pass may be gone when the name is needed again.
    const std::string name = pass->getActivityName();
    C2SClaimPassReward ask;
    ask.rewardIndex = rewardIndex;
    ask.passActive = isPass;
    const auto answer = co_await requestForActivity<S2CClaimPassReward>(ask, name, "claim pass reward");
    // Cleared ahead of the error check, so a failed claim can be tried again.
    if (screen) screen->netFlag = false;
    if (!answer.succeeded()) {
        NoticeController::Show("", answer.errorText());
        co_return;
    }

    // Read on both sides of the update, to learn what the claim brought: 40 before and 55 after
    // replays 40 to 55, while equal totals replay nothing.
    const int lastTotal = pass ? pass->getTotalCollectCount() : 0;
    ActivityManager::Instance().updateActivitys(answer->activityList);
    const int total = pass ? pass->getTotalCollectCount() : 0;
    // Marked after the update, so that the incoming data can't overwrite the mark.
    if (pass) pass->markClaimed(rewardIndex, isPass);
    if (BattlePassCellController* claimed = screen ? screen->row(rewardIndex) : nullptr) {
        claimed->refreshClaimStatus(isPass);
        claimed->refreshDynamicCard();
    }
    // The entrance listens to this and redraws its red dot, even if this screen has closed.
    EventManager::Instance().TriggerEvent(EventKeys::RefreshBattlePassRedDot);
    LogManager::Instance().logPassReward(pass.id(), rewardIndex, isPass);

    const RewardOptions options{.cardPackRewards = answer->cardPackRewards, .needShowDynamicCard = true};
    co_await EffectManager::Instance().showRewardAnim(answer->items, name, options);
    // The screen may have closed during the reward animation, hence the second test.
    if (screen && lastTotal < total) co_await screen->showValueChanged(lastTotal, total);
}

// Buying

void BattlePassIntroduceController::onActive() {
    if (activity && !activity->isPassActive())
        BattlePassBuyController::createAndPopup(*activity.get(), *this);
}

void BattlePassIntroduceController::onActivePassOver() {
    if (!activity) return;
    for (int index = 0; row(index); ++index) {
        row(index)->refreshStatus();
        // The burst plays only near the current stage: at stage 10, on rows 8 to 12.
        if (std::abs(index - activity->getCurStage()) <= 2) row(index)->playUnlock();
    }
    refreshActiveButton();
    if (bonusCell) bonusCell->refreshTextStatus();
}

// Changes the look in one direction only, and needs an activity, which both callers make sure of.
void BattlePassIntroduceController::refreshActiveButton() {
    if (!activity->isPassActive()) return;
    view->activeButton->setSprite("common_button_grey_middle");
    view->footLock->setSprite("common_check");
    view->textLabel3->setText(LocaleManager::L(EnumTextKey::battlepass_pass));
    view->textLabel3->outlineColor = Color{0.3f, 0.35f, 0.45f, 1};
}
