/*
 * Holds the voyage's popups, which ask or tell the player something and report back with one bool.
 * begin stores the voyage and the callback, the buttons set the answer and close, and DestroySelf
 * passes the answer on. When a view can't be opened, createAndPopup answers in its place or goes
 * home directly, so that a flow waiting for the player doesn't hang. What true means differs:
 * staying ashore for the poster, giving up for the two questions.
 */
#include "game/activities/voyage/voyage_popups.h"

#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/app/game_manager.h"
#include "game/core/release_order.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

void VoyagePopup::begin(Voyage voyage, Callback callback) {
    // The default for these popups. One that may be closed in other ways sets the flag back after
    // begin, as the poster does.
    logicCanCloseFlag = false;
    backAlpha = 190;
    UIPopupBase::Open();
    activity = std::move(voyage);
    closeCallback = std::move(callback);
}

void VoyagePopup::DestroySelf() {
    UIPopupBase::DestroySelf();
    // Taken out of the member first, so that the callback runs at most once. During the release at
    // a restart it is dropped, since it would start flows or switch scenes in a game that is being
    // torn down.
    const Callback callback = std::exchange(closeCallback, {});
    if (callback && !ReleasedAtRestart::isReleasing()) callback(answer);
}

// The poster

void VoyageIntroduceController::createAndPopup(const std::string& path, Voyage voyage, Callback callback) {
    // The callback is passed as a copy, because it is still needed here when opening fails.
    if (!openActivityScreen<VoyageIntroduceController>(path, voyage, callback) && callback) callback(true);
}

void VoyageIntroduceController::Open(Voyage voyage, Callback callback) {
    begin(std::move(voyage), std::move(callback));
    // The answer starts as true, so every way of closing the poster counts as staying ashore
    // unless onClick enters the voyage.
    logicCanCloseFlag = answer = true;
    auto& view = object().getOrAdd<VoyageIntroduceHelper>();
    view.clickEvent.listen(*this, [this] { onClick(); });
    view.closeEvent.listen(*this, [this] { Close(); });
    showEndsIn(*view.timeLabel, *activity);
}

void VoyageIntroduceController::onClick() {
    if (!once()) return;
    // With a left time below 1 entering isn't even tried and the answer stays true. It becomes
    // false only when entering succeeds.
    answer = activity->getLeftTime() < 1 || !VoyageTreasureActivity::enterVoygeTreasure(false);
    Close();
}

// The rules

void VoyageInfoController::createAndPopup(const std::string& path, Callback callback) {
    if (!openActivityScreen<VoyageInfoController>(path, callback) && callback) callback(false);
}

void VoyageInfoController::Open(Callback callback) {
    // Copied and not moved, since the test further down still needs it.
    begin(nullptr, callback);
    auto& view = object().getOrAdd<VoyageInfoHelper>();
    view.clickEvent.listen(*this, [this] { Close(); });
    view.tipsLabel1->setText(LocaleManager::L(EnumTextKey::vot_info_desc_choose));
    view.tipsLabel2->setText(LocaleManager::L(EnumTextKey::vot_info_desc_mind));
    view.tipsLabel3->setText(LocaleManager::L(EnumTextKey::vot_info_desc_reward));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_got_it));
    // Only a caller who waits for the reading, such as the guide, gets the pointer at the button.
    if (!callback) return;
    after(*this, 1, [this, &view] {
        // The player may have closed the rules during the delay, and then no pointer must appear.
        // The flag remembers that this popup put one up.
        weakGuide = !IsClosing();
        if (weakGuide) UIGuider::Instance().WeakGuide(view.buttonLabel->object());
    });
}

void VoyageInfoController::DestroySelf() {
    // Hides the pointer only if it came from here, so that another guide's isn't taken away.
    if (std::exchange(weakGuide, false) && UIGuider::InstanceExists()) UIGuider::Instance().Hide();
    VoyagePopup::DestroySelf();
}

// Giving up

void VoyageConfirmController::createAndPopup(const std::string& path, int leftCount, Callback callback,
                                             Shared<Item> item) {
    // Without the question the player's first word counts.
    if (!openActivityScreen<VoyageConfirmController>(path, leftCount, callback, item)) callback(true);
}

void VoyageConfirmController::Open(int leftCount, Callback callback, const Shared<Item>& item) {
    begin(nullptr, std::move(callback));
    auto& view = object().getOrAdd<VoyageConfirmHelper>();
    view.playOnEvent.listen(*this, [this] { Close(); });
    view.giveUpEvent.listen(*this, [this] {
        answer = true;
        Close();
    });

    // None, one and several stages left have texts of their own, so 3 uses the general one with
    // the number 3. A negative count leaves the label alone.
    if (leftCount >= 0) {
        const EnumTextKey key = leftCount == 0   ? EnumTextKey::vot_popup_desc_just0
                                : leftCount == 1 ? EnumTextKey::vot_popup_desc_just1
                                                 : EnumTextKey::vot_popup_desc_just;
        view.tipLabel->setText(LocaleManager::LFormat(key, leftCount));
    }
    // Needs both a place in the view and an item. A box keeps its size, other items are enlarged
    // to 1.2.
    if (view.rewardNode && item) {
        Object& cell = RewardItemController::createRewardItem(*view.rewardNode, item).object();
        cell.setScale(item->itemType == ItemType::Box ? 1 : 1.2f);
    }
}

// The end

void VoyageFinalController::createAndPopup(const std::string& path, Voyage voyage) {
    // Without the popup there is nothing to tap, so the player is taken home at once.
    if (!openActivityScreen<VoyageFinalController>(path, voyage)) GameManager::Instance().SwitchToPlayer();
}

void VoyageFinalController::Open(Voyage voyage) {
    begin(std::move(voyage), [](bool) { GameManager::Instance().SwitchToPlayer(); });
    object().getOrAdd<VoyageFinalHelper>().exitEvent.listen(*this, [this] { run(*this, onExit()); });
}

Flow<> VoyageFinalController::onExit() {
    if (!once()) co_return;
    // The server is told before closing, because the callback given in begin leaves for home as
    // the popup goes.
    co_await activity->quitActivity(VoyageTreasureActivity::QuitType::Finish);
    Close();
}

// After a new start

void VoyageTreasureArchiveController::createAndPopup(const std::string& path, Voyage voyage,
                                                     Callback callback) {
    // Counts as giving up, which lets the login queue go on.
    if (!openActivityScreen<VoyageTreasureArchiveController>(path, voyage, callback)) callback(true);
}

void VoyageTreasureArchiveController::Open(Voyage voyage, Callback callback) {
    begin(std::move(voyage), std::move(callback));
    auto& view = object().getOrAdd<VoyageTreasureArchiveHelper>();
    view.playOnEvent.listen(*this, [this] { onPlayOn(); });
    view.giveUpEvent.listen(*this, [this] { run(*this, onGiveUp()); });
}

void VoyageTreasureArchiveController::onPlayOn() {
    if (!once()) return;
    // Enters the voyage as a tap on its entrance would. The answer isn't touched, so the waiting
    // check stops the queue.
    activity->onEntranceClicked();
    Close();
}

Flow<> VoyageTreasureArchiveController::onGiveUp() {
    answer = true;
    if (!once()) co_return;
    co_await activity->quitActivity(VoyageTreasureActivity::QuitType::ForceGiveUp);
    // Looked at after the request, which may take a while. A voyage that is still open keeps its
    // state.
    if (!activity->isOpen()) activity->clearCurrentVoyageTreasure(false);
    // Last, so that the waiting check goes on only when the voyage has been given up.
    Close();
}
