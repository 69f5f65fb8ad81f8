// The counter of spins: its countdown, its refill, and the spins that are won.
#include <fmt/format.h>

#include <algorithm>

#include "engine/widgets/animator.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/slot.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/slot/slot_manager.h"
#include "game/slot/slot_operation_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

// Reacts to spin changes only. An animated change plays ShowSpinsGain, which redraws the counter
// when the effect has flown; any other is drawn at once, and then onAnimFinish isn't called here.
void SlotManager::OnItemChanged(const ItemChangeEventParam& change) {
    if (change.ItemType != ItemType::Spins) return;
    if (change.extraParam == "changeToNotFull")
        KProfileManager::Instance().RefreshRecoverTime(ServerClock::now());
    if (change.anim) run(*this, ShowSpinsGain(change.itemNum, change.onAnimFinish));
    else RefreshSpins(false);
}

// Shows at most a full counter and puts the surplus in the extra label: with a maximum of 50, 60
// spins read "50/50" and "+10". Below the maximum that label holds the countdown instead.
void SlotManager::RefreshSpins(bool anim) {
    const int spins = KProfileManager::Instance().Spins(), most = KProfileManager::Instance().MAX_SPIN_COUNT;
    if (spins > most)
        panel().RefreshSpinExtraLabel(
            fmt::format("+{} {}", spins - most, LocaleManager::L(EnumTextKey::slot_spins)));
    else if (spins == most) panel().RefreshSpinExtraLabel(LocaleManager::L(EnumTextKey::slot_full));
    else RefreshSpinLeftTime();
    panel().RefreshSpinLabel(fmt::format("{}/{}", std::min(spins, most), most), spins, most, anim);
}

void SlotManager::RefreshSpinLeftTime() {
    constexpr int64_t refillMs = 3'600'000;
    const KProfileManager& profile = KProfileManager::Instance();
    if (profile.Spins() >= profile.MAX_SPIN_COUNT) return;

    // The sum saturates, so a huge recover time can't overflow into a refill that seems due.
    const int64_t msLeft = saturatedSum(profile.SpinsRecoverTime(), refillMs) - ServerClock::now();
    // Stays between 0 and 3599 seconds: an overdue refill shows zero, and a recover time ahead of
    // the clock never shows a full hour or more.
    const int64_t secondsLeft = std::clamp<int64_t>(msLeft, 0, refillMs - 1) / 1000;
    panel().RefreshSpinExtraLabel(LocaleManager::LFormat(EnumTextKey::slot_spins_regen,
                                                         profile.RECOVER_SPINS_EACH_TIME,
                                                         TimeUtil::second2String(secondsLeft, true)));
    const bool isAtRest = spinController->getSlotState() == KSlotState::ready;
    // _refill keeps redraws from sending a second request while one is out. A failed one changes
    // nothing, so the next redraw after its end asks again.
    if (msLeft <= 0 && isAtRest && !_refill.isRunning()) _refill = run(*this, RequestRefill());
}

// The answer of a spin brings the refill too, and a newer count than one that was asked for before it.
Flow<> SlotManager::RequestRefill() {
    // Remembered before the wait, to tell afterwards whether a spin has been answered meanwhile.
    const int32_t spinSeq = ProtocolSequencer::SpinSeq();
    const C2SRefreshSpins refresh;
    const Answer<S2CRefreshSpins> answer = co_await request<S2CRefreshSpins>(refresh, {.timeout = 4});
    if (!answer.succeeded()) co_return;
    // Logged before the check below, so the refill is recorded even when its count is dropped as
    // outdated.
    if (answer->recoverSpinCount > 0)
        LogManager::Instance().logPropGet(ItemType::Spins, answer->recoverSpinCount,
                                          std::string(ItemChangeReason::SPIN_AUTO_RECOVER));
    if (spinSeq != ProtocolSequencer::SpinSeq() || spinController->getSlotState() != KSlotState::ready)
        co_return;
    KProfileManager::Instance().RefreshRecoverTime(answer->spinsRecoverTime);
    KProfileManager::Instance().RefreshSpins(answer->spins);
}

// onAnimFinish is taken by value because the flow outlives its caller. The lock is a local of the
// flow, so touches stay blocked until the flow ends.
Flow<> SlotManager::ShowSpinsGain(int spins, std::function<void()> onAnimFinish) {
    constexpr float pace = 0.7f;
    const Hold lock = UIManager::Instance().LockTouches();
    co_await seconds(0.15);

    // One factor shortens the flight to 2.4 × 0.7 = 1.68 s, speeds the skeleton up to match and
    // shrinks the effect. The wait below runs even without an effect, so what follows keeps its
    // timing.
    constexpr double flight = 2.4 * pace;
    if (Object* effect = EffectManager::Instance().getEffectObject("Effect/Prefab/Spins_UI_tiliping")) {
        const Object& counter = *spinController->coinAnimCenter;
        const Vec3 place = EffectManager::placeOf(counter);
        const float machineScale =
            EffectManager::placeOf(counter, {0, 100}).y - place.y;  // below 1 on tablets
        effect->setWorldPosition(place);
        effect->setScale(pace * machineScale);
        effect->destroyAfter(flight);
        Skeleton& bolts = effect->getOrAdd<Skeleton>();
        bolts.timeScale = 1 / pace;
        bolts.play("Spins");
    }
    AudioManager::Instance().playEffectSound(AudioNames::SpinAnim);
    co_await seconds(flight);

    if (onAnimFinish) onAnimFinish();
    KProfileManager& profile = KProfileManager::Instance();
    AudioManager::Instance().playEffectSound(AudioNames::CollectSpin);
    RefreshSpins(true);
    addSpinTextMoveTips(spins);
    profile.computeMaxBet(spins);

    // Repeats the reckoning of RefreshSpinLabel to wait until the number has counted up. With a
    // maximum of 50 and a gain of 10 that makes 30, before is 20 and the count takes 2 × 10 / 50 =
    // 0.4 s. A counter that was full already gets 0.1 s.
    const int most = profile.MAX_SPIN_COUNT, before = std::max(profile.Spins() - spins, 0);
    const double countUp = before < most ? 2.0 * std::min(most - before, spins) / most : 0.1;
    co_await seconds(countUp + 0.5);
    // Comes last, as KSkerrinSpinLayer listens for it to learn that the gain has been shown.
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
}

// The counter is redrawn, without counting, only when the label has shrunk away.
void SlotManager::shieldToSpinAnim(int spins) {
    panel().shieldToSpinAnim(spins, [this] { RefreshSpins(false); });
}

void SlotManager::addSpinTextMoveTips(int spins) { panel().spinRewardAnim(spins); }
