/*
 * Runs the wheel that a video pays for. A tap plays the video; its reward starts `runWheel`, which
 * asks the server for the prize, turns the wheel to it and opens the claim popup. That popup
 * closes the wheel once the prize has landed. The wheel may go while the flow waits, so the flow
 * holds a `Ref` and checks it after each wait.
 */
#include "game/store/ads/ad_wheel_controller.h"

#include <array>

#include "game/analytics/item_change_reason.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/net/messages/daily.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/store/ad_manager.h"
#include "game/store/ads/video_entrances.h"
#include "game/store/notices.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(AdWheelController);
REGISTER_COMPONENT(AdClaimController);

// The reward on each segment: large and small ones take turns.
static constexpr std::array resultArr{0, 4, 2, 6, 1, 5, 3, 7};

// One turn at a time, also across popups: two requests with one number would get one prize twice.
static Routine runningWheel;

Ref<AdWheelController> AdWheelController::createAndPopup(std::function<void()> closeCallback) {
    const auto popup = UIManager::Instance().Open<AdWheelController>();
    whenClosed(popup, std::move(closeCallback));
    return popup;
}

void AdWheelController::Open() {
    backAlpha = 200;
    UIPopupBase::Open();
    const AdSlot* slot = AdManager::Instance().getRewardAdSlot(AdManager::SLOT_SCENE);
    if (!slot) return delayClose();

    const List<std::int32_t>& prizes = slot->getSpinWheelRewards();
    // Segment 1 shows `prizes[4]`, the fifth highest. A segment whose prize is missing from a
    // short list is left blank.
    for (std::size_t g = 0; g < resultArr.size(); ++g) {
        const auto reward = static_cast<std::size_t>(resultArr[g]);
        commonValueList[g].setText(reward < prizes.size() ? fmt::format("+{}", prizes[reward]) : "");
    }
    if (!prizes.empty())
        maxLabel->setText(LocaleManager::LFormat(EnumTextKey::common_count_spins2, prizes[0]));
}

// While busy the wheel can neither be closed by the player nor tapped for another video.
void AdWheelController::setBusy(bool busy) {
    logicCanCloseFlag = !busy;
    adButton->setActive(!busy);
}

void AdWheelController::onClickAd() {
    const auto spin = [wheel = Ref(*this)](bool rewarded) {
        // A rewarded video keeps the wheel busy for the turn; one without a reward gives the
        // button back.
        if (wheel) wheel->setBusy(rewarded);
        // The turn is run on the manager and not on the popup, so the prize is fetched even if the
        // wheel has gone.
        if (rewarded) runningWheel = run(AdManager::Instance(), runWheel(wheel));
    };
    // Asked first, so that no video is spent while an earlier turn still waits for its prize.
    if (runningWheel.isRunning() ||
        !AdManager::Instance().showRewardVideoOrTip(AdManager::SLOT_SCENE, spin, *adButton))
        return;
    setBusy(true);
    if (TopUIController* bar = TopUIController::Current()) bar->videoSpinController->hideEntrance();
}

Flow<> AdWheelController::runWheel(Ref<AdWheelController> wheel) {
    C2SRunSpinWheel ask;
    ask.adId = AdManager::Instance().getRewardAdSlot(AdManager::SLOT_SCENE)->getConfigId();
    ask.seq = ProtocolSequencer::SpinWheelSeq();
    const auto answer = co_await requestUntilAnswered<S2CRunSpinWheel>(ask);
    // The wheel is still busy here, and closing it after the notice is the way out.
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        if (wheel) wheel->Close();
        co_return;
    }

    const OnTheWay prize(answer->items);
    // Moves on only after a good answer, so a refused turn keeps its number. It comes before the
    // spin, so the next turn has a new number however this animation ends.
    ProtocolSequencer::AddSequence(ProtocolSequencer::SpinWheel);
    // The same array that labelled the segments goes in, so the wheel stops where the label shows
    // the prize.
    if (wheel && !wheel->IsClosing())
        co_await wheel->commonTurntable->SpinToReward(resultArr, answer->gridIndex);
    AdClaimController::createAndPopup(wheel, answer->items);
}

// Without its wheel the prize just flies: the server has booked it.
void AdClaimController::createAndPopup(const Ref<AdWheelController>& wheel, const Items& items) {
    if (wheel && !wheel->IsClosing() && UIManager::Instance().Open<AdClaimController>(wheel, items)) return;
    EffectManager::Instance().showRewardAnim(items, ItemChangeReason::AD_REWARD);
    // No claim popup is there to close the wheel, so it is done here.
    if (wheel) wheel->Close();
}

void AdClaimController::Open(const Ref<AdWheelController>& wheel, const Items& items) {
    backAlpha = 200;
    ClaimPopup::Open(std::string(ItemChangeReason::AD_REWARD));
    // The items go in as already paid, and this class has no `claim` of its own: the turn was the
    // claim.
    holdPaid({.items = items});
    _controller = wheel;
    // Hidden rather than closed, so the wheel's close callback waits until the prize has landed.
    // `createAndPopup` has checked that the wheel is there.
    wheel->FakeHide(true);
    RewardGrid::show(*rewardNode, items);
}

Flow<> AdClaimController::present(Items) {
    FakeHide();
    co_return ShowMask();  // light enough to see them land
}

void AdClaimController::rewardAnimOver(const Items&) {
    if (_controller) _controller->Close();
    Close();
}
