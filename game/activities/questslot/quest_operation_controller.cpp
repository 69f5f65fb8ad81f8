/*
 * Shows the bet, the mission with its progress, the payout and the bonus wheel around the reels.
 * What is on display is kept apart from the activity's record, so after a spin showProgressAnim
 * can compare the two, move the bar from the old value to the new and then open a full gift box.
 * Payouts arrive as events, while the wheel and the progress are flows that the caller awaits.
 * init has to run before anything else, because the tap handlers use the controller unchecked;
 * checkEnter then works through waiting gift, tutorial and free items in that order.
 */
#include "game/activities/questslot/quest_operation_controller.h"

#include <algorithm>
#include <array>

#include "game/activities/questslot/popups/quest_claim_popups.h"
#include "game/activities/questslot/popups/quest_info_screens.h"
#include "game/activities/questslot/popups/quest_reward_list.h"
#include "game/activities/questslot/quest_scene_controller.h"
#include "game/activities/questslot/quest_top_controller.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/game_util.h"
#include "game/core/util.h"
#include "game/data/records/activity_data.h"
#include "game/data/table_manager.h"
#include "game/flow/popup_order.h"
#include "game/flow/popup_turn.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(ZezizoSlotOperationController);

namespace {

// The position is the slot on the wheel and the value is the reward index: reward 5 lies in slot
// 2. Labels and spinning both use this table, since otherwise the wheel could stop at a rate other
// than the one paid.
constexpr std::array resultArr{7, 2, 5, 1, 6, 3, 4, 0};  // the win rate that each slot of the wheel shows

// A step of the tutorial. With a hand the player must tap its target; without, anywhere.
Later<bool> explain(Object& target, EnumTextKey text, float tipAbove, bool hand,
                    GuideHole hole = GuideHole::Rect) {
    // The callback keeps its own copy, so the tap can be reported after this function has
    // returned. The guide stays on screen after the tap; the caller hides it when its last step is
    // done.
    const Later<bool> tapped;
    const GuideTip tip{.text = LocaleManager::L(text), .above = tipAbove, .touchAny = !hand};
    const GuideStyle style{.pointer = hand ? GuidePointer::Hand : GuidePointer::None, .scale = 0.7f};
    UIGuider::Instance().GuideWithTip(
        target, tip, style, [tapped] { tapped.set(true); }, hole);
    return tapped;
}

}  // namespace

void ZezizoSlotOperationController::init(const ZezizoQuestActivity& activity,
                                         ZezizoSceneController& controller) {
    quest = activity;
    _controller = controller;
    // _maxBet is still 0 here, so any bets would look like a rise; false keeps the high bet tip
    // away on entry.
    refreshSlotsUI(false);
    initTurntable();
    EventManager::Instance().AddListener(EventKeys::ShowQuestSpinResult,
                                         {this, &ZezizoSlotOperationController::ShowSpinResult});
    if (bgmAudio.get()) AudioManager::Instance().playMusic(bgmAudio.get(), true, false);
}

// The player's taps

void ZezizoSlotOperationController::onChangeBet(int direction) {
    // The bet stays fixed while the reels turn or auto spin is on.
    if (!quest || !_controller->canChangeBet()) return;
    const List<int64_t> bets = quest->getBetList();
    const auto current = std::ranges::find(bets, quest->getCurrentBet());
    const auto next = current - bets.begin() + direction;
    // With bets 100, 200 and 500 and 200 chosen, +1 leads to index 2 and so to 500; one more step
    // gives index 3 and is ignored. A bet missing from the list isn't moved from here.
    if (current != bets.end() && next >= 0 && next < std::ssize(bets)) {
        quest->setCurrentBet(bets[next]);
        AudioManager::Instance().playSound(AudioNames::ChangeBet);
    }
    // This runs even without a step, so a bet that isn't in the list is replaced by the lowest.
    refreshBet();
}

void ZezizoSlotOperationController::onClickInfo() {
    // canLeaveScene comes first because asking also stops auto spin, even when the reels are still
    // turning and the popup doesn't open.
    if (_controller->canLeaveScene() && quest) ZezizoQuestPayTableController::createAndPopup(*quest.get());
}

void ZezizoSlotOperationController::onClickRewardList() {
    if (_controller->canLeaveScene() && quest) ZezizoRewardListController::createAndPopup(*quest.get());
}

// What it shows

// Without a payout a new spin begins.
void ZezizoSlotOperationController::ShowSpinResult(const IEventParam* param) {
    // A count from the previous spin may still be running, so it is ended before the label goes
    // back to zero.
    resultLabel->finish();
    resultLabel->show(0);
    // The cast gives null both for a missing parameter and for one of another type, and either
    // counts as a new spin.
    const auto* payout = dynamic_cast<const SpinResultEventParam*>(param);
    resultLabel->object().setActive(payout != nullptr);
    if (nameLabel) nameLabel->setActive(!payout);
    if (!payout) return turntable->TurnToRest();

    // coinBoomValue serves as a flag for the long count here; its size doesn't matter.
    const bool bigWin = payout->coinBoomValue > 0;
    if (!bigWin) AudioManager::Instance().playEffectSound(AudioNames::CoinUpdate);
    resultLabel->countTo(payout->coinValue, bigWin ? 3 : 1.2);
}

void ZezizoSlotOperationController::refreshSlotsUI(bool levelUp) {
    // A bet list that isn't empty also proves that there is a current stage, which the helpers
    // below use without a check.
    if (!quest || quest->getBetList().empty()) return;
    // Read before refreshBet overwrites it, for the comparison at the end. If a new stage lifts
    // the highest bet from 500 to 1000, the tip appears at the plus button.
    const int64_t oldMaxBet = _maxBet;
    shownStage = quest->getQuestIndex();
    progressMaxValue = quest->getCurrentQuestItem()->questParam;
    refreshBet();
    refreshMission();
    refreshGift();
    refreshProgress(quest->getProgress());
    if (levelUp && oldMaxBet < _maxBet)
        ZezizoHighBetController::createAndPopup(btnAddBet->object().worldPosition());
}

void ZezizoSlotOperationController::refreshBet() {
    const List<int64_t> bets = quest->getBetList();
    if (bets.empty()) return;
    const int64_t bet =
        std::ranges::count(bets, quest->getCurrentBet()) > 0 ? quest->getCurrentBet() : bets.front();
    quest->setCurrentBet(bet);  // a reconnect brings back the stored one, which must be the one that shows
    // At the end of the list the button is disabled and gets the picture with "2" added, such as
    // "btn_add2". With a single bet this happens to both buttons.
    const auto dress = [&](Button& button, bool atEnd, const std::string& picture) {
        button.interactable = !atEnd;
        button.object().getOrAdd<Image>().setSprite(quest->getOwnSprite(atEnd ? picture + "2" : picture));
    };
    betLabel->setText(Util::toThreeParts(bet));
    dress(*btnAddBet, bet == bets.back(), "btn_add");
    dress(*btnMinusBet, bet == bets.front(), "btn_minus");
    _maxBet = bets.back();
}

void ZezizoSlotOperationController::refreshMission() {
    using enum EnumTextKey;
    // progressMaxValue has to belong to the current stage already, so refreshSlotsUI sets it
    // before calling this.
    const std::string coins = Util::formatNumber(progressMaxValue);
    switch (quest->getCurrentQuestItem()->questType) {
        case QuestItem::Spins:
            return missionLabel->setText(LocaleManager::LFormat(skerrin_quest_mission_0, progressMaxValue));
        case QuestItem::CoinsWon:
            return missionLabel->setText(LocaleManager::LFormat(skerrin_quest_mission_1, coins));
        case QuestItem::CoinsBet:
            return missionLabel->setText(LocaleManager::LFormat(skerrin_quest_mission_2, coins));
    }
}

void ZezizoSlotOperationController::refreshGift() {
    missionNode->setActive(!quest->isAllDone());
    if (allDoneNode) allDoneNode->setActive(quest->isAllDone());
    // checkUnClaimedGift hides the icon while its popup is open, and this brings it back.
    giftIcon->object().setActive(true);
    giftIcon->setSprite(quest->getGiftBoxSprite(shownStage));
    goldenCard->setActive(quest->getCurrentQuestItem()->holds(ItemType::RandomCard));
}

// The mission's progress

int ZezizoSlotOperationController::percentOf(int64_t value) const {
    // This also keeps a target of 0 from becoming a division by zero. Below the target the
    // fraction is cut: 199 of 200 gives 99.
    if (value >= progressMaxValue) return 100;
    return static_cast<int>(static_cast<float>(value) / static_cast<float>(progressMaxValue) * 100);
}

void ZezizoSlotOperationController::showPercent(float percent) {
    spinProgress->setFill(percent / 100);
    if (progressCursor)
        progressCursor->setPosition({(percent / 100 - 0.5f) * spinProgress->object().rect().size().x,
                                     progressCursor->position().y, 0});
    spinProgressLabel->setText(LocaleManager::Percent(static_cast<int>(percent)));
}

void ZezizoSlotOperationController::refreshProgress(int64_t value) {
    // The stored value is where the next animation starts and what decides whether the gift is
    // due.
    progressValue = value;
    showPercent(static_cast<float>(percentOf(value)));
}

Flow<> ZezizoSlotOperationController::showProgressAnim() {
    if (!quest) co_return;
    // A stage change redraws the panel with the new progress at once, so the bar has nothing left
    // to animate below.
    if (quest->getQuestIndex() != shownStage) refreshSlotsUI(true);
    if (const int64_t value = quest->getProgress(); value > progressValue) {
        // Touches stay locked until this block ends, which is before the gift popup waits for the
        // player.
        const Hold lock = UIManager::Instance().LockTouches();
        const auto from = static_cast<float>(percentOf(progressValue)),
                   to = static_cast<float>(percentOf(value));
        co_await valueTo(*this, from, to, GameUtil::getDiffPercentTime(to / 100, from / 100),
                         [this](float percent) { showPercent(percent); });
        refreshProgress(value);
    }
    co_await checkUnClaimedGift();
}

// A refused claim may bring a later stage too, so the panel follows the record whatever the answer.
Flow<> ZezizoSlotOperationController::checkUnClaimedGift() {
    // The test uses the value on display, so the gift opens after the bar has been filled.
    if (!quest || quest->isAllDone() || progressValue < progressMaxValue) co_return;
    // Called for its side effect of stopping auto spin, so that no further spin starts behind the
    // popup; the answer isn't needed.
    _controller->canLeaveScene();
    giftIcon->object().setActive(false);
    co_await closed(
        ZezizoSectionRewardController::createAndPopup(*quest.get(), giftIcon->object().worldPosition()));
    refreshSlotsUI(true);
}

// The bonus wheel

void ZezizoSlotOperationController::initTurntable() {
    const List<int32_t>& winRates = TableManager::getQuestBonusWheelWinRates();
    for (std::size_t slot = 0; slot < resultArr.size(); ++slot) {
        const int rate = resultArr[slot];
        // Rates are percentages of the bet, so 500 is shown as x5. A slot whose rate the table
        // lacks stays blank. There must be a label for each of the eight slots.
        payoutLabelList[slot].setText(rate < std::ssize(winRates) ? fmt::format("x{}", winRates[rate] / 100)
                                                                  : "");
    }
    turntable->Rest();
}

Flow<> ZezizoSlotOperationController::onGetRewardIndex(int rewardIndex) {
    return turntable->SpinToReward(resultArr, rewardIndex);
}

// Entering

void ZezizoSlotOperationController::checkEnter() { run(*this, enter()); }

Flow<> ZezizoSlotOperationController::enter() {
    // The gift comes first because claiming it can change the stage that the tutorial then
    // explains.
    co_await checkUnClaimedGift();
    if (quest && !quest->isAllDone() && !GuideUtil::IsGuideFinished(GuideStep::ZezizoMission)) {
        // This turn ends with the block, before the next one is requested for the free items.
        const Turn turn = co_await nextTurn(*this, Moment::AnyMode);
        co_await guideStart();
    }
    const Turn turn = co_await nextTurn(*this, Moment::AnyMode);
    // The waits above can outlast the event, so the quest and its data are tested again.
    if (quest && quest->getActivityData() && quest->getActivityData()->freeItemsClaimed != 1)
        ZezizoStartUpController::createAndPopup(*quest.get());
}

Flow<> ZezizoSlotOperationController::guideStart() {
    using enum EnumTextKey;
    co_await explain(*betLabel->object().parent(), skerrin_quest_guide_1, 1.6f, false);
    co_await explain(*missionNode, skerrin_quest_guide_2, 1.7f, false);
    co_await explain(*missionNode, skerrin_quest_guide_3, 1.7f, true);
    // Recorded before the list opens, so leaving the scene from there doesn't bring these steps
    // back.
    GuideUtil::SetGuideFinished(GuideStep::ZezizoMission);
    UIGuider::Instance().Hide();
    // The list can run a tutorial step of its own, so the one for the info button waits until it
    // has closed.
    if (quest) co_await closed(ZezizoRewardListController::createAndPopup(*quest.get()));

    const auto topBar = _controller->getTopUIController();
    if (!topBar) co_return;
    co_await explain(*topBar->btnInfo, skerrin_quest_guide_5, -2, true, GuideHole::Circle);
    GuideUtil::SetGuideFinished(GuideStep::ZezizoInfo);
    UIGuider::Instance().Hide();
    if (quest) co_await closed(ZezizoQuestPayTableController::createAndPopup(*quest.get()));
}
