/*
 * Runs each spin as one flow, PlaySpin, while slotState goes from ready to spinning, to settle and
 * back to ready. The bet is taken and the reels turn before the server answers. A successful
 * answer updates the profile and the activities at once, but coins and shields wait until the
 * reels have stopped. A failure becomes a substitute result that wins nothing, so both cases land
 * and settle on the same path. A request that got no answer stays in _unanswered and goes out
 * again with a later spin.
 */
#include "game/slot/spin_layer.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_checks.h"
#include "game/activities/activity_manager.h"
#include "game/activities/battle_pass/battle_pass_activity.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/net/messages/slot.h"
#include "game/net/net_error_code.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_amounts.h"
#include "game/social/social_reward_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(KSkerrinSpinLayer);

namespace {

constexpr double WAIT_RESPONSE_TIMEOUT = 10, autoSpinPause = 0.5;  // seconds
constexpr int activityReelsId = 2;
constexpr int lastTutorialSpin = 18, firstSpinWithOffers = 20;

// The event's picture or the island's, else the one that all islands share.
Ref<Sprite> symbolSprite(const KSlotSymbol& symbol, bool blur) {
    const std::string& name = blur ? symbol.symbolBlurPath : symbol.symbolPath;
    const int id = symbol.symbolId;
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    Ref<Sprite> own;
    // Only the sharp raid and treasure pictures come from the island; their blurred ones fall
    // through to the shared atlas.
    if (id >= KSymbolId::SYMBOL_ID_ACTIVITY) own = ActivityManager::Instance().getActivitySymbolSprite(name);
    else if (slot && !blur && (id == KSymbolId::SYMBOL_ID_RAID || id == KSymbolId::SYMBOL_ID_TREASURE))
        own = slot->getSlotSprite(name);
    if (own) return own;
    const Ref<Atlas> common = Resources::load<Atlas>("caribbean_slots_atlas");
    return common ? common->sprite(name) : nullptr;
}

void dressSymbol(Object& object, const KSlotSymbol& symbol, bool blur) {
    constexpr float smear = 1.45f;
    object.getOrAdd<Image>().setSprite(symbolSprite(symbol, blur));
    // The height is reckoned from the width, so dressing the same object again doesn't add up: a
    // width of 100 gives 145 when blurred and 100 when sharp.
    object.setSize(object.size().x * Vec2(1, blur ? smear : 1));
}

bool namesOtherStrips(const KSpinResult& result, const SlotReels& strips) {
    // A reelsId of zero or less names no strips, so the present ones stay.
    return result.reelsId > 0 && result.reelsId != strips.ReelsId();
}

// None on strips that the app doesn't have.
std::vector<int> stopsOf(const KSpinResult& result, const SlotReels& strips) {
    if (namesOtherStrips(result, strips)) return {};
    return {result.targetIndices.begin(), result.targetIndices.end()};
}

}  // namespace

void KSkerrinSpinLayer::created() {
    // Set before Init, so the reels start out with the strips that fit the present event.
    reels().Strips().SlotsActivity = ActivityManager::Instance().useActivityReel();
    reels().Init(dressSymbol);
    m_spinButton->setHandler(*this);
    m_spinButton->OnClickEvent.listen(*this, [this] { Spin(); });

    EventManager& events = EventManager::Instance();
    events.AddListener(EventKeys::SlotItemAnimEnd, {this, &KSkerrinSpinLayer::OnSlotItemAnimEnd});
    events.AddListener(EventKeys::OnReturnToSlot, {this, &KSkerrinSpinLayer::OnReturnToSlot});
    onPush<S2CSpin>(*this, [this](const S2CSpin& push) { OnReceiveServerResult(push); });
}

// The strips and their pictures

SpinningReels& KSkerrinSpinLayer::reels() const { return object().getOrAdd<SpinningReels>(); }

void KSkerrinSpinLayer::resetReelConfig(bool isActivity) {
    const char* flag = isActivity ? "True" : "False";
    // Sets the flag and compares it in one step; the strips are reloaded only if it really
    // changed.
    if (std::exchange(reels().Strips().SlotsActivity, isActivity) == isActivity)
        return logInfo("no need to change the reels , isActivity = {}", flag);
    logInfo("reels has changed , isActivity == {}", flag);
    reels().ReloadStrips();
    reels().RefreshPictures(KSymbolId::SYMBOL_ID_ACTIVITY);
}

// A spin keeps its strips, or it would show something else than it pays. The next reply names the new ones.
void KSkerrinSpinLayer::resetActivitySymbolObjPool() {
    if (slotState == KSlotState::ready) resetReelConfig(ActivityManager::Instance().useActivityReel());
    // Needed even at rest: resetReelConfig returns early when the kind of strips stays the same,
    // though a new event may bring another picture.
    reels().RefreshPictures(KSymbolId::SYMBOL_ID_ACTIVITY);
}

void KSkerrinSpinLayer::ResetIslandSymbolObjPool() {
    reels().RefreshPictures(KSymbolId::SYMBOL_ID_RAID);
    reels().RefreshPictures(KSymbolId::SYMBOL_ID_TREASURE);
}

// The button

bool KSkerrinSpinLayer::CanSpin() const {
    return KProfileManager::Instance().Spins() >= KProfileManager::Instance().Bet();
}

bool KSkerrinSpinLayer::CanAutoSpin() const {
    return KProfileManager::Instance().IslandId() >= ConfigManager::Instance().autoSpinOpen;
}

void KSkerrinSpinLayer::Spin() {
    if (_autoSpin) StopAutoSpin();
    else StartSpin();
    if (const auto topBar = TopUIController::Current()) topBar->hideActivityStorage();
}

void KSkerrinSpinLayer::AutoSpin() {
    // During a spin this only sets the flag, and FinishSettle starts the next spin.
    if (!std::exchange(_autoSpin, true) && slotState == KSlotState::ready) StartSpin();
}

void KSkerrinSpinLayer::StopAutoSpin() {
    // Without auto spin this does nothing, so the error paths can call it without asking first.
    if (!std::exchange(_autoSpin, false)) return;
    // Otherwise the pause that FinishSettle began would still start one more spin.
    _settleTimer.cancel();
    m_spinButton->stopAutoSpin();
}

// A spin

void KSkerrinSpinLayer::StartSpin() {
    // Stands before the checks, so a press finishes this guide step even if no spin can start.
    if (!GuideUtil::IsGuideFinished(GuideStep::Spin)) {
        GuideUtil::SetGuideFinished(GuideStep::Spin);
        LogManager::Instance().LogNewGuideSlot();
    }
    if (slotState == KSlotState::settle && UIGuider::Instance().inGuide)
        return;  // its dialog wants an answer
    UIGuider::Instance().Hide();
    if (slotState != KSlotState::ready) return;
    if (CanSpin()) {
        run(*this, PlaySpin());
    } else {
        StopAutoSpin();
        CheckManager::Instance().showLackSpinTips([] {});
    }
}

// What the counters get only when the reels have shown it.
static Items bookedBy(const S2CSpin& reply) {
    // Shields beyond what the player can hold turn into spins and are left out here: of 3 shields
    // with 1 too many, 2 are booked.
    const int32_t shields = wonType(*reply.spinResult) == ItemType::Shield ? wonCount(*reply.spinResult) : 0;
    const int32_t tooMany = KProfileManager::Instance().shieldToExtraSpin(shields);
    return Items{std::make_shared<Item>(ItemType::Coin, wonCoins(reply)),
                 std::make_shared<Item>(ItemType::Shield, shields - tooMany)};
}

Flow<> KSkerrinSpinLayer::PlaySpin() {
    // Read once, so that the cost, the request and a refund agree even if the bet changes during
    // the wait.
    const int32_t bet = KProfileManager::Instance().Bet();
    // Leaves ready before the spins are taken: from here on a press starts no second spin and a
    // redraw of the counter asks for no refill.
    slotState = KSlotState::spinning;
    KProfileManager::Instance().CostSpins(bet, ItemChangeReason::SLOT);
    EventManager::Instance().TriggerEvent(EventKeys::ShowSpinResult);
    LogManager::Instance().LogNewbieSpin(GuideUtil::GetSpinCount() + 1);
    reels().Start();

    const Answer<S2CSpin> answer = co_await SendSpinRequest(bet);
    const bool answered = answer.succeeded();
    const Shared<S2CSpin> spin = answered ? answer.reply : handleErrorSpinResult(answer, bet);
    if (answered) HandleSpinResult(*spin);
    // Must follow HandleSpinResult, which may load other strips; the stops are positions on the
    // strips of that answer.
    const Later<bool> stopped = reels().StopOn(stopsOf(*spin->spinResult, reels().Strips()));
    logSpinEvent(*spin);
    // Lives from here until the reels have stopped, and is ended before ShowSpinResult begins to
    // pay.
    auto won = std::make_unique<OnTheWay>(bookedBy(*spin));
    co_await stopped;
    won.reset();

    slotState = KSlotState::settle;
    co_await ShowSpinResult(spin);
    if (std::exchange(isActivityValueChange, false)) co_await showChangedValues();
    FinishSettle(answered);
}

// One whose answer was lost goes out again as it was. With another bet it comes first, and only the way to an island
// makes it take the new one's place.
Flow<Answer<S2CSpin>> KSkerrinSpinLayer::SendSpinRequest(int32_t bet) {
    net_start_time = TimeUtil::getTimeStamp();
    // With a bet of 5 unanswered and 10 chosen now, the 5 is asked for first. If that gets no
    // answer again, the new spin fails too and its bet is given back. An attack or raid is
    // returned as the result of the new spin.
    if (_unanswered && _unanswered->spin.bet != bet) {
        const Answer<S2CSpin> earlier = co_await Ask(_unanswered->spin);
        if (!earlier || (earlier.succeeded() && isJourney(*earlier->spinResult))) co_return earlier;
        if (earlier.succeeded()) {
            HandleSpinResult(*earlier.reply);
            PayUnseen(*earlier.reply);
            // The server's count that HandleSpinResult took over knows nothing of the new spin
            // yet, so its bet is taken out of that count again.
            KProfileManager::Instance().CostSpins(bet, {});
        }
    }
    C2SSpin spin;
    spin.bet = bet;
    // Read only now, because handling an earlier answer has moved the sequence on.
    spin.seq = ProtocolSequencer::SpinSeq();
    if (std::exchange(UIGuider::Instance().guideMoreBetOver, false))
        spin.hint = C2SSpin::SpinHint::BetUnlockGuide;
    // A spin still unanswered at this point has the same bet, and is sent with its old sequence
    // number.
    co_return co_await Ask(_unanswered ? _unanswered->spin : spin);
}

Flow<Answer<S2CSpin>> KSkerrinSpinLayer::Ask(C2SSpin spin) {
    const bool isRepeated = _unanswered.has_value();
    // Stored before sending, so a request that times out is still there to be repeated. Any
    // answer, even a refusal, clears it below.
    if (!isRepeated) _unanswered = {spin, std::make_shared<EarlyTotals>()};
    const Answer<S2CSpin> answer = co_await request<S2CSpin>(spin, {.timeout = WAIT_RESPONSE_TIMEOUT});
    if (!answer) co_return answer;
    if (isRepeated && answer.succeeded()) {
        co_await TakePresentSpins(*answer->spinResult);
        _unanswered->totals->takeOut(bookedBy(*answer.reply));
    }
    _unanswered.reset();
    co_return answer;
}

// A repeated answer tells the count of then, which holds what the spin has won.
Flow<> KSkerrinSpinLayer::TakePresentSpins(KSpinResult& result) {
    const Answer<S2CRefreshSpins> present =
        co_await request<S2CRefreshSpins>(C2SRefreshSpins(), {.timeout = 4});
    // Without a present count, the old one is kept only if it is higher than the profile's:
    // against 45 in the profile, 50 stays and 40 becomes -1, which stands for unknown.
    if (present.succeeded()) result.spins = present->spins;
    else if (result.spins <= KProfileManager::Instance().Spins()) result.spins = -1;
    result.spinsRecoverTime = present.succeeded() ? present->spinsRecoverTime : -1;
}

// The result of a spin that has been given up.
void KSkerrinSpinLayer::OnReceiveServerResult(const S2CSpin& push) {
    if (!push.usable()) return;
    if (!push.Succeed()) {
        StopAutoSpin();
        NoticeController::Show("Notice", push.showErrorMsg());
    } else if (slotState == KSlotState::ready) {
        // While a spin runs, the sequence is left to HandleSpinResult.
        ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    }
}

void KSkerrinSpinLayer::HandleSpinResult(const S2CSpin& reply) {
    KProfileManager& profile = KProfileManager::Instance();
    const KSpinResult& result = *reply.spinResult;
    const ItemType won = wonType(result);
    // Also tells SlotManager::RequestRefill that a refill count asked for earlier is outdated.
    ProtocolSequencer::AddSequence(ProtocolSequencer::Spin);
    if (reply.recoverSpinCount > 0)
        LogManager::Instance().logPropGet(ItemType::Spins, reply.recoverSpinCount,
                                          std::string(ItemChangeReason::SPIN_AUTO_RECOVER));
    if (!result.item || result.bet < 1) StopAutoSpin();

    if (reply.raidTarget) {
        // Stored before the event goes out, so its listeners find the new target.
        GameManager::Instance().RaidTarget = reply.raidTarget;
        animParam change;
        change.anim = true;
        if (won != ItemType::Raid) EventManager::Instance().TriggerEvent(EventKeys::MasterChanged, change);
    }
    if (namesOtherStrips(result, reels().Strips())) resetReelConfig(result.reelsId == activityReelsId);
    updateActivities(reply);

    // Won spins are in the total already; the counter learns of them from their animation.
    const int32_t count = wonCount(result);
    // Surplus shields are paid as spins, so a shield win holds the counter back too as soon as one
    // shield is left over.
    const bool shownLater = count > 0 && (won == ItemType::Spins ||
                                          (won == ItemType::Shield && profile.shieldToExtraSpin(count) > 0));
    profile.RefreshSpins(result.spins, shownLater);
    profile.RefreshRecoverTime(result.spinsRecoverTime);
    if (!reply.triggerStore.empty()) StoreManager::Instance().updateTriggerStore(reply.triggerStore);
    logInfo("{}", writeJson(result.ToJson()));
}

Shared<S2CSpin> KSkerrinSpinLayer::handleErrorSpinResult(const Answer<S2CSpin>& answer, int32_t bet) {
    KProfileManager& profile = KProfileManager::Instance();
    StopAutoSpin();
    NoticeController::Show("Notice", answer ? answer.errorText()
                                            : NetErrorCode::getDescription(
                                                  NetErrorCode::ClientErrorCode::CANNOT_CONNECT_SERVER));

    const Shared<KSpinResult> told = answer ? answer->spinResult : nullptr;
    // A count from the server goes first. Without one the bet is given back: 20 spins less a bet
    // of 5 left 15, and the gain makes them 20 again.
    if (told && told->spins >= 0) profile.RefreshSpins(told->spins);
    else profile.gain(ItemType::Spins, bet, {});
    if (told) profile.RefreshRecoverTime(told->spinsRecoverTime);

    // Carries a real spinResult because PlaySpin and bookedBy read it without a check. It has no
    // target indices, so the reels get no stops to land on.
    auto substitute = std::make_shared<S2CSpin>();
    substitute->spinResult = std::make_shared<KSpinResult>();
    substitute->spinResult->item = Item::ITEM_NONE;
    substitute->spinResult->bet = bet;
    return substitute;
}

void KSkerrinSpinLayer::updateActivities(const S2CSpin& reply) {
    ActivityManager& activities = ActivityManager::Instance();
    const KSpinResult& result = *reply.spinResult;
    if (auto* battlePass = BattlePassActivity::getBattlePassActivity())
        battlePass->updateCostSpinTask(result.bet);
    if (!reply.activityConfigs.empty()) activities.updateActivityConfigs(reply.activityConfigs);
    if (!reply.activityList.empty()) {
        activities.updateActivitys(reply.activityList);
        isActivityValueChange = true;
    }
    const auto symbols =
        static_cast<int>(std::ranges::count(result.symbolIds, KSymbolId::SYMBOL_ID_ACTIVITY));
    // The |= runs the check even if the flag is set already, and keeps what the activity list has
    // set above.
    if (auto* race = BoatRaceActivity::getBoatRaceActivity(); race && symbols > 0)
        isActivityValueChange |= race->checkRaceValueChanged(symbols, result.bet);
}

void KSkerrinSpinLayer::FinishSettle(bool answered) {
    CheckManager& checks = CheckManager::Instance();
    const int spinsDone = GuideUtil::GetSpinCount();
    if (const auto topBar = TopUIController::Current()) topBar->RefreshGuide();
    // The exact count and a real answer are both needed, so a failed spin at this count doesn't
    // end the guide.
    if (answered && spinsDone == lastTutorialSpin) {
        EventManager::Instance().TriggerEvent(EventKeys::OnFinishGuide);
        checks.showAfterGuideReward();
        SocialRewardManager::Instance().handleInviteLinkAfterGuide();
    }

    // Stands before CanSpin below, which measures the spins against the bet that this call may
    // lower.
    const bool betDropped = KProfileManager::Instance().checkMaxBet();
    if (betDropped) StopAutoSpin();
    // Must come before the timer and the dialogs, as StartSpin turns back in any other state.
    slotState = KSlotState::ready;
    if (_autoSpin) {
        // The state is ready during this pause, and a press in it ends auto spin through Spin
        // instead of starting one.
        _settleTimer = after(*this, autoSpinPause, [this] { StartSpin(); });
    } else {
        if (spinsDone >= firstSpinWithOffers && (betDropped || !CanSpin()))
            checks.showLackSpinTips(
                [] { EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh); });
        checks.checkPetDefenseInSlot(false);
    }
    if (const Ref<SlotManager> slot = GameManager::Instance().slotManager) slot->CheckWeakGuideSpin();
}
