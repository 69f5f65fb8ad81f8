/*
 * Carries a spin from the press of the button to the payout. The bet is taken and the reels start
 * before the server answers; its reply then decides where they stop, what is won and how far the
 * quest has come. slotState goes from ready through spinning to settle, and a spin starts only
 * from ready, so two can't overlap. After a good reply the way back to ready is the
 * ZezizoSlotAnimEnd event that follows the progress animation; after a failed one PlaySpin calls
 * FinishSettle itself.
 */
#include "game/activities/questslot/quest_spin_layer.h"

#include <algorithm>

#include "engine/widgets/animator.h"
#include "game/activities/questslot/popups/quest_info_screens.h"
#include "game/activities/questslot/quest_scene_controller.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/messages/quest.h"
#include "game/net/net_error_code.h"
#include "game/net/protocol_sequencer.h"
#include "game/slot/reels/spinning_reels.h"
#include "game/store/shelves/small_stores.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(ZezizoSpinLayer);

namespace {

// That is ten times the bet: 200 coins have to bring at least 2000 to count as big.
constexpr int64_t bigWinRate = 1000;  // percent of the bet
constexpr int captainSymbol = KSymbolId::SYMBOL_ID_SKERRIN_QUEST_SKERRIN;
constexpr int wheelSymbol = KSymbolId::SYMBOL_ID_SKERRIN_QUEST_BONUS;

bool startsWheel(const QuestSpinResult& result) { return result.item->itemType == ItemType::QuestBonusWheel; }

int64_t winRateOf(const QuestSpinResult& result) {
    // Both rates are percentages of the bet, but a wheel result keeps its rate in a field of its
    // own, while a payout has it as the item count.
    return startsWheel(result) ? result.bonusWinRate : result.item->itemCount;
}

int64_t gainOf(const QuestSpinResult& result) {
    // The product comes before the division so that part rates count: 250 percent of 200 is 50000
    // / 100 = 500, while 250 / 100 first would leave 2 and pay 400.
    return saturatedProduct(winRateOf(result), result.bet) / 100;
}

void itemBreath(Object& symbol) {
    // The steps add up to 1.1 seconds, the time showSlotSymbolAnim waits when it plays this.
    Sequence(symbol)
        .append(scaleTo(symbol, 1.2f, 0.3))
        .append(scaleTo(symbol, 1, 0.15))
        .wait(0.1)
        .append(scaleTo(symbol, 1.2f, 0.3))
        .append(scaleTo(symbol, 1, 0.25));
}

}  // namespace

void ZezizoSpinLayer::init(const ZezizoQuestActivity& activity, ZezizoSceneController& controller,
                           SpinButton& spinButton) {
    quest = activity;
    _controller = controller;
    _spinButton = spinButton;
    reels().Strips().SlotsQuest = true;
    reels().Init(
        [this](Object& object, const KSlotSymbol& symbol, bool blur) { dressSymbol(object, symbol, blur); });
    spinButton.SetCheckUI(false);  // it lies on a screen itself, below whatever covers it
    spinButton.setHandler(*this);
    spinButton.OnClickEvent.listen(*this, [this] { Spin(); });
    EventManager::Instance().AddListener(EventKeys::ZezizoSlotAnimEnd,
                                         {this, &ZezizoSpinLayer::FinishSettle});
}

SpinningReels& ZezizoSpinLayer::reels() const { return object().getOrAdd<SpinningReels>(); }

void ZezizoSpinLayer::dressSymbol(Object& object, const KSlotSymbol& symbol, bool blur) const {
    if (!quest) return;
    Image& picture = object.getOrAdd<Image>();
    picture.setSprite(quest->getSymbolSprite(blur ? symbol.symbolBlurPath : symbol.symbolPath));
    picture.setNativeSize();
    // Blurred symbols keep the still picture, as do those for which getIconAnim has no template.
    // Otherwise the still one turns transparent beneath its moving child.
    if (const Ref<Template> moving = blur ? nullptr : quest->getIconAnim(symbol.symbolId)) {
        moving->instantiate(&object);
        picture.setAlpha(0);
    }
}

// The button

void ZezizoSpinLayer::Spin() {
    // A press during auto spin ends the series without starting a spin; one that is under way
    // still plays to its end.
    if (_autoSpin) StopAutoSpin();
    else StartSpin();
}

bool ZezizoSpinLayer::CanSpin() const {
    return quest && KProfileManager::Instance().Coins() >= quest->getCurrentBet();
}

void ZezizoSpinLayer::AutoSpin() {
    // If a spin is running, StartSpin does nothing, but the flag stays set and FinishSettle
    // carries on from there.
    if (!std::exchange(_autoSpin, true)) StartSpin();
}

void ZezizoSpinLayer::StopAutoSpin() {
    if (!std::exchange(_autoSpin, false)) return;
    // Between two automatic spins there is a half-second pause; without the cancel, the spin
    // already planned would still start.
    autoSpinTimer.cancel();
    if (_spinButton) _spinButton->stopAutoSpin();
}

// A spin

void ZezizoSpinLayer::StartSpin() {
    if (slotState != KSlotState::ready) return;
    // Tested before any coins are taken.
    if (!quest || !quest->isOpen()) return StopAutoSpin();  // the scene is about to be left
    if (CanSpin()) {
        run(*this, PlaySpin());
    } else {
        StopAutoSpin();
        showStore();
    }
}

Flow<> ZezizoSpinLayer::PlaySpin() {
    // Read once, so the cost, the request and a possible refund use the same amount.
    const int64_t bet = quest->getCurrentBet();
    // Set before the first wait, so that another press finds the state changed and is refused.
    slotState = KSlotState::spinning;
    KProfileManager::Instance().CostCoins(bet, "quest_spin");
    // Without a payout the event makes the panel clear the last win and turn its wheel to rest.
    EventManager::Instance().TriggerEvent(EventKeys::ShowQuestSpinResult);
    reels().Start();

    const Shared<QuestSpinResult> result = co_await SendSpinRequest(bet);
    // The reels are already turning, so they have to be stopped even without a result; they then
    // get an empty list.
    co_await reels().StopOn(result ? result->targetIndices : List<int32_t>());
    slotState = KSlotState::settle;
    // ShowSpinResult leads to FinishSettle through the event, so calling it here as well would
    // finish the spin twice.
    if (result) co_await ShowSpinResult(result);
    else FinishSettle();
}

Flow<Shared<QuestSpinResult>> ZezizoSpinLayer::SendSpinRequest(int64_t bet) {
    C2SQuestSpin spin;
    spin.bet = bet;
    spin.questIndex = quest->getQuestIndex();
    // The number moves on after a successful answer; after a failure the next spin goes out under
    // the same one.
    spin.seq = ProtocolSequencer::QuestSeq();
    const auto answer = co_await request<S2CQuestSpin>(spin);
    // Also for an answer that can't be shown: under its number the server would only repeat it.
    if (answer.succeeded()) ProtocolSequencer::AddSequence(ProtocolSequencer::Quest);
    if (!answer.succeeded() || !isSound(*answer->spinResult)) {
        handleErrorSpinResult(answer, bet);
        co_return nullptr;
    }
    OnReceiveServerResult(*answer.reply);
    co_return answer->spinResult;
}

bool ZezizoSpinLayer::isSound(const QuestSpinResult& result) const {
    // The item is tested for null first because startsWheel reads through it.
    if (!result.item || (result.item->itemType != ItemType::QuestPayout && !startsWheel(result)))
        return false;
    // The loop below reads one index per reel, so the count has to match exactly. On a strip of 20
    // symbols, 0 to 19 are allowed.
    if (result.targetIndices.size() != SlotReels::reelCol) return false;
    for (int col = 0; col < SlotReels::reelCol; ++col)
        if (result.targetIndices[col] < 0 || result.targetIndices[col] >= reels().Strips().GetReelLen(col))
            return false;
    return true;
}

void ZezizoSpinLayer::OnReceiveServerResult(const S2CQuestSpin& reply) {
    const QuestSpinResult& result = *reply.spinResult;
    // The gain is noted before the balance is compared with the server's, since the coins
    // themselves are added later, when payGain clears the note.
    won = std::make_unique<OnTheWay>(Item(ItemType::Coin, gainOf(result)));
    KProfileManager::Instance().checkCoins(reply.coins);
    if (!quest) return;
    // Read before the update, which may bring the next stage; the log should name the one in which
    // the spin was played.
    const int questIndex = quest->getQuestIndex();
    if (reply.activityData) quest->updateActivityData(reply.activityData);
    _controller->refreshRaidProtect();
    LogManager::Instance().logQuestSpin(_autoSpin ? "auto" : "press", startsWheel(result) ? "wheel" : "coins",
                                        static_cast<int>(winRateOf(result)), result.bet, gainOf(result),
                                        questIndex, quest->getQuestsName(), quest->getInstanceId());
}

void ZezizoSpinLayer::handleErrorSpinResult(const Answer<S2CQuestSpin>& answer, int64_t bet) {
    constexpr int cannotConnect = 90008;
    KProfileManager& player = KProfileManager::Instance();
    StopAutoSpin();
    // A missing answer and a successful one with an unusable result get the same notice. For
    // insufficient coins there is none, as FinishSettle opens the store if the balance doesn't
    // cover the bet.
    if (!answer || answer.succeeded())
        NoticeController::Show("Notice", NetErrorCode::getDescription(cannotConnect));
    else if (answer->errorCode != NetErrorCode::Common::INSUFFICIENT_COINS)
        NoticeController::Show("Notice", answer.errorText());
    // The bet is returned first and a positive balance from the server then replaces the sum: 800
    // coins plus a bet of 200 make 1000, but a reported 950 wins.
    player.AddCoins(bet, "net_error_return");
    if (answer && answer->coins > 0) player.SetCoins(answer->coins);
}

// What it brings

Flow<> ZezizoSpinLayer::ShowSpinResult(Shared<QuestSpinResult> result) {
    // A line without a gain skips the payout, yet its progress is still shown because the spin
    // itself may count for the mission.
    if (startsWheel(*result)) co_await payWheel(result);
    else if (gainOf(*result) > 0) co_await payLine(result);
    co_await _controller->showProgressAnim();
}

void ZezizoSpinLayer::payGain(int64_t gain, bool longCount, std::string_view reason) {
    won.reset();
    KProfileManager::Instance().AddCoins(gain, reason);
    SpinResultEventParam payout;
    payout.SpinResultText = Util::toThreeParts(gain);
    payout.coinValue = gain;
    payout.coinBoomValue = longCount ? 1 : 0;
    EventManager::Instance().TriggerEvent(EventKeys::ShowQuestSpinResult, payout);
}

// The captain's coins come when he has laughed, all others at once.
Flow<> ZezizoSpinLayer::payLine(Shared<QuestSpinResult> result) {
    const bool hasCaptain = std::ranges::count(result->symbolIds, captainSymbol) > 0;
    const bool isBig = winRateOf(*result) >= bigWinRate;
    const auto addCoins = [&](bool longCount) { payGain(gainOf(*result), longCount, "quest_activity"); };
    // Exactly one of the two calls runs, so the gain is added once.
    if (!hasCaptain) addCoins(false);
    co_await showSlotSymbolAnim(result->symbolIds);
    if (hasCaptain) addCoins(isBig);
    if (isBig) co_await showBigWin();
}

Flow<> ZezizoSpinLayer::payWheel(Shared<QuestSpinResult> result) {
    const bool isBig = winRateOf(*result) >= bigWinRate;
    co_await showSlotSymbolAnim(result->symbolIds);
    co_await _controller->showWheelAnim(result->bonusGridIndex);
    // Paid after the wheel has stopped, so the count doesn't give away the prize.
    payGain(gainOf(*result), isBig, std::to_string(quest.id()));
    if (isBig) co_await showBigWin();
    else co_await seconds(1.2);
}

Flow<> ZezizoSpinLayer::showSlotSymbolAnim(List<int32_t> symbolIds) {
    // isSound doesn't check this list, so it is cut or filled with zeros to one entry per reel
    // before being indexed. The list is a copy and the result stays unchanged.
    symbolIds.resize(SlotReels::reelCol);
    const bool hasCaptain = std::ranges::count(symbolIds, captainSymbol) > 0;
    // Wheel symbols must fill all reels to be celebrated, while a single captain is enough for his
    // animation and sound.
    const bool allWheels = std::ranges::count(symbolIds, wheelSymbol) == SlotReels::reelCol;
    reels().Celebrate([](int) { return false; });  // the lights alone
    for (int col = 0; col < SlotReels::reelCol; ++col) {
        Object& symbol = reels().GetSpinSymbol(col, SpinningReels::centerRow);
        Skeleton* iconAnim = symbol.inChildren<Skeleton>();
        if (!hasCaptain && !allWheels) itemBreath(symbol);
        else if (iconAnim && allWheels) iconAnim->play("bonus_ani_1");
        else if (iconAnim && symbolIds[col] == captainSymbol) iconAnim->play("skerrin_ani_1");
    }
    if (hasCaptain || allWheels)
        AudioManager::Instance().playEffectSound(hasCaptain ? AudioNames::SymbolSkerrin
                                                            : AudioNames::SymbolWheel);
    co_await seconds(hasCaptain || allWheels ? 1.5 : 1.1);
}

Flow<> ZezizoSpinLayer::showBigWin() {
    // Waits for the popup to close, so the progress animation doesn't run behind it.
    if (quest) co_await closed(ZezizoQuestBigWinController::createAndPopup(*quest.get()));
}

void ZezizoSpinLayer::FinishSettle() {
    // Must come before StartSpin can run again, which refuses in other states.
    slotState = KSlotState::ready;
    // This applies after a single press too: when the coins left don't cover the current bet, the
    // store opens at once.
    if (!CanSpin()) {
        StopAutoSpin();
        showStore();
    } else if (_autoSpin) {
        autoSpinTimer = after(*this, 0.5, [this] { StartSpin(); });
    }
}

void ZezizoSpinLayer::showStore() {
    if (quest) StoreZezizoController::createAndPopup(quest->getProducts());
}
