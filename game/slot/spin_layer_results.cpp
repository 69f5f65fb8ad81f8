// What a spin pays, once its reels stand.
#include <algorithm>

#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/net/messages/slot.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/slot/spin_amounts.h"
#include "game/slot/spin_layer.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"

namespace {

// Needs a result that has an item, since the text comes from it and the bet. coinBoomValue stays 0
// unless coins from a boom were paid on top, and then it carries the sum of both amounts, not the
// boom alone.
void announceResult(const KSpinResult& result, int64_t coinBoomValue = 0) {
    SpinResultEventParam param;
    param.SpinResultText = result.item->DisplayText(result.bet);
    param.coinBoomValue = coinBoomValue;
    EventManager::Instance().TriggerEvent(EventKeys::ShowSpinResult, param);
}

// The win level matters for coins alone. A spin that won nothing gets the same name as a coin win
// of level None, and a type without a case here gets an empty name.
std::string resultName(ItemType won, SlotWinLevel level) {
    switch (won) {
        case ItemType::Coin: return SlotReels::getTargetWinLevelStr(level);
        case ItemType::Shield: return std::string(ItemChangeReason::SLOT_SHIELD);
        case ItemType::Spins: return std::string(ItemChangeReason::SLOT_SPIN);
        case ItemType::Attack: return std::string(ItemChangeReason::SLOT_ATTACK);
        case ItemType::Raid: return std::string(ItemChangeReason::SLOT_RAID);
        case ItemType::None: return SlotReels::getTargetWinLevelStr(SlotWinLevel::None);
        default: return "";
    }
}

}  // namespace

// Coins are paid without suspending, so that branch ends at once. A journey, shields or spins are
// announced and celebrated first, and the flow then lasts until the player is back or the gain has
// been shown. The reply comes as a shared pointer because the flow may outlive its caller's copy.
Flow<> KSkerrinSpinLayer::ShowSpinResult(Shared<S2CSpin> reply) {
    const Shared<KSpinResult> result = reply->spinResult;
    const ItemType won = wonType(*result);
    if (won == ItemType::Coin) co_return PayCoins(*reply);

    // A shield or spins win with a count of 0 is no gain: unless it is a journey, nothing is
    // announced and the flow ends here. A journey needs no count.
    const bool isGain = (won == ItemType::Shield || won == ItemType::Spins) && wonCount(*result) > 0;
    if (!isJourney(*result) && !isGain) co_return;
    announceResult(*result);
    reels().Celebrate([](int) { return true; });
    if (isJourney(*result)) co_await GoToTarget(result);
    else if (won == ItemType::Shield) co_await PayShields(result);
    else co_await PaySpins(wonCount(*result));
}

void KSkerrinSpinLayer::PayCoins(const S2CSpin& reply) {
    KProfileManager& profile = KProfileManager::Instance();
    const KSpinResult& result = *reply.spinResult;
    // The level is read from the strips and not from the reply, so this has to run while the reels
    // still show this spin.
    const SlotWinLevel level = reels().Strips().GetTargetWinLevel();
    const int64_t coins = timesBet(result.item, result);
    profile.AddCoins(coins, SlotReels::getTargetWinLevelStr(level));
    // A win of level None has been paid above like the others; it just goes without the coin
    // effect and the celebration.
    if (level != SlotWinLevel::None) {
        EffectManager::Instance().showSlotWinCoin(static_cast<int>(level));
        reels().Celebrate(
            [](int id) { return id == KSymbolId::SYMBOL_ID_TREASURE || id == KSymbolId::SYMBOL_ID_COIN; });
    }

    // A boom that is missing or pays something other than coins adds nothing here, and the result
    // goes out with the default boom value of 0.
    if (!reply.boomReward || reply.boomReward->itemType != ItemType::Coin) return announceResult(result);
    const int64_t boom = timesBet(reply.boomReward, result);
    // The boom is a second AddCoins with its own reason, which keeps it apart from the win itself.
    // With 500 won and a boom of 200, the profile gets 500 and then 200, and the event carries
    // 700.
    profile.AddCoins(boom, ItemChangeReason::COIN_BOOM);
    announceResult(result, saturatedSum(coins, boom));
}

// Pays without announcement, effects or waiting. The strips are not asked for a level, so the
// coins go under the name of level None, and the shields pass false where PayShields passes true.
// Spins, attacks and raids start nothing here.
void KSkerrinSpinLayer::PayUnseen(const S2CSpin& reply) {
    KProfileManager& profile = KProfileManager::Instance();
    const KSpinResult& result = *reply.spinResult;
    profile.AddCoins(wonCoins(reply), SlotReels::getTargetWinLevelStr(SlotWinLevel::None));
    if (wonType(result) == ItemType::Shield)
        profile.AddShields(wonCount(result), false, ItemChangeReason::SLOT_SHIELD);
}

Flow<> KSkerrinSpinLayer::PayShields(Shared<KSpinResult> result) {
    if (!GuideUtil::IsGuideFinished(GuideStep::SpinResultShield)) {
        // This lives until the end of the block, so it is gone before AddShields below adds the
        // same count to the profile.
        const OnTheWay won(Item(ItemType::Shield, wonCount(*result)));
        co_await Explain(GuideDialogId::SpinResultShield);
        GuideUtil::SetGuideFinished(GuideStep::SpinResultShield);
    }
    // A fresh Later must be in place before the shields are added: OnSlotItemAnimEnd sets
    // whichever one is held when the animation ends, and one that is already set would end the
    // wait at once.
    _itemShown = {};
    const bool added =
        KProfileManager::Instance().AddShields(wonCount(*result), true, ItemChangeReason::SLOT_SHIELD);
    // Without added shields or a top bar there is no animation to wait for, and the spin would
    // hang here.
    if (added && TopUIController::Current()) co_await _itemShown;
}

// Leaves the profile alone: the gain is logged and handed to the listeners of ItemChanged, and the
// flow then waits for their animation to end. _itemShown is renewed before the event, as a
// listener may answer while the event is still being sent.
Flow<> KSkerrinSpinLayer::PaySpins(int32_t spins) {
    LogManager::Instance().logPropGet(ItemType::Spins, spins, std::string(ItemChangeReason::SLOT_SPIN));
    ItemChangeEventParam gain;
    gain.ItemType = ItemType::Spins;
    gain.anim = true;
    gain.itemNum = spins;
    _itemShown = {};
    EventManager::Instance().TriggerEvent(EventKeys::ItemChanged, gain);
    co_await _itemShown;
}

// The spin ends when the player is back and has seen the popups that waited.
Flow<> KSkerrinSpinLayer::GoToTarget(Shared<KSpinResult> result) {
    // Picks one of each pair below: guide step, dialog, sign and destination. Whatever isn't a
    // raid is treated as an attack.
    const bool isRaid = wonType(*result) == ItemType::Raid;
    AudioManager::Instance().playMusic(AudioNames::BgmAction);
    const GuideStep step = isRaid ? GuideStep::SpinResultRaid : GuideStep::SpinResultAttack;
    if (!GuideUtil::IsGuideFinished(step)) {
        co_await Explain(isRaid ? GuideDialogId::SpinResultRaid : GuideDialogId::SpinResultAttack);
        if (isRaid) co_await Explain(GuideDialogId::RaidCoinKing);
        // Marked after the dialogs have been understood, so a flow that is cut short shows them
        // again next time.
        GuideUtil::SetGuideFinished(step);
    }
    EffectManager& effects = EffectManager::Instance();
    const Finish sign = isRaid ? effects.showRaidAnim() : effects.showAttackAnim();
    co_await sign;

    // Set before the switch, so that item animations that end while the player is away can't pass
    // for the return.
    _away = true;
    // Both names share one Later. onFailed keeps its own handle, so a late failure answers this
    // journey and not whatever _itemShown holds by then.
    const Later<bool> back = _itemShown = {};
    const auto onFailed = [back] { back.set(false); };
    if (isRaid) GameManager::Instance().SwitchToRaid(onFailed);
    else GameManager::Instance().SwitchToAttack(result->targetInfo, onFailed);
    const bool wasThere = co_await back;
    // After a real visit nothing is undone here. The lines below take back the departure when the
    // switch failed, and stop auto spin so that it doesn't run straight on.
    if (wasThere) co_return;

    _away = false;
    AudioManager::Instance().playMusic(AudioNames::BgmIsland);
    StopAutoSpin();
}

Flow<> KSkerrinSpinLayer::Explain(GuideDialogId dialog) {
    UIGuider& guider = UIGuider::Instance();
    Object& spot = dialog == GuideDialogId::RaidCoinKing ? *coinKingCenter : *slotCenter;
    // A Later of its own rather than _itemShown, so that the end of an item animation can't
    // dismiss the dialog. Touching the highlighted spot doesn't hide it either; the dialog's
    // callback lets the flow go on.
    const Later<bool> understood;
    guider.GuideRect(spot, {.touchToHide = false});
    guider.GuideDialog(dialog, true, [understood] { understood.set(true); });
    co_await understood;
    guider.Hide();
}

// Every animated gain ends with this event, so it counts only while a spin waits for its own.
void KSkerrinSpinLayer::OnSlotItemAnimEnd() {
    // Sets through a copy of the handle, since the flow that wakes up may replace _itemShown.
    if (!_away) Later<bool>(_itemShown).set(true);
}

void KSkerrinSpinLayer::logSpinEvent(const S2CSpin& reply) const {
    LogManager& log = LogManager::Instance();
    const Shared<TargetInfo>& coinKing = GameManager::Instance().RaidTarget;
    const KSpinResult& result = *reply.spinResult;
    // Takes the first activity that collects a symbol and counts that symbol on the reels: with
    // symbol 7 collected and 7, 3, 7 showing, symbols is 2. Without such an activity it is 0.
    const auto collecting = std::ranges::find_if(
        reply.activityList, [](const auto& data) { return data && data->collectionSymbolId > 0; });
    const auto symbols = collecting == reply.activityList.end()
                             ? 0
                             : std::ranges::count(result.symbolIds, (*collecting)->collectionSymbolId);
    // Nothing is logged without a raid target. A coin win that collected no symbol is logged just
    // when the "logCoin" switch is on.
    if (!coinKing || (wonType(result) == ItemType::Coin && symbols == 0 && !log.getLogSwitch("logCoin")))
        return;
    // An item count of -1 tells a spin without an item from one whose count is 0.
    log.logSlotSpin(_autoSpin ? "auto" : "press",
                    resultName(wonType(result), reels().Strips().GetTargetWinLevel()),
                    result.item ? result.item->itemCount : -1, result.bet,
                    coinKing->target ? coinKing->target->_id : Str(), coinKing->raidCoins,
                    static_cast<int>(TimeUtil::getTimeStamp() - net_start_time), static_cast<int>(symbols));
}
