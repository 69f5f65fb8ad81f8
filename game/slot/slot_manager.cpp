#include "game/slot/slot_manager.h"

#include "engine/app.h"
#include "engine/base/log.h"
#include "engine/platform/input.h"
#include "game/activities/activity_manager.h"
#include "game/activities/boosts/coin_boom_activity.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/bet_popups.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_order.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/island/player_island_loader.h"
#include "game/slot/slot_activity_controller.h"
#include "game/slot/slot_coin_king_controller.h"
#include "game/slot/slot_operation_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(SlotManager);

// Goes on whether or not the guide was opened, and doesn't wait for the player to finish it.
Flow<Then> guideBet(CheckRun&) {
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    if (slot && KProfileManager::Instance().IslandId() >= ConfigManager::Instance().betOpenIsland)
        slot->CheckGuideBet();
    co_return Then::GoOn;
}
static const PopupCheck betGuideOnNewIsland{NewIslandCheck::GuideBet, guideBet};

static bool isSlotShown() { return SceneManager::Instance().getShowSceneName() == "slot"; }

static void hideActivityDrawer() {
    if (const auto topBar = TopUIController::Current()) topBar->hideActivityStorage();
}

template <class T>
static T* placeUnder(Object& parent, const Ref<Template>& prefab) {
    // Gives null without a prefab, so the widgets placed with it are optional and are tested
    // before use.
    return prefab ? prefab->instantiate(&parent).get<T>() : nullptr;
}

// The machine

void SlotManager::Init(PlayerIslandLoader& islandLoader) {
    GameManager::Instance().slotManager = this;
    // If the loader has no machine to give, the one already mounted stays.
    if (const Ref<Object> machine = islandLoader.ObtainSlotObj()) {
        // The name is empty before the first machine, so that one neither unloads a bundle nor
        // counts as a change of island. Later the old controller is released before its island's
        // bundle is unloaded.
        const std::string previous = std::exchange(_islandName, islandLoader.Data().Name);
        if (_slotController) _slotController->Release();
        if (!previous.empty()) ResManager::Instance().UnloadSlotBundle(previous);
        // A change that hasn't been shown yet survives a further Init; OnEnterSlot takes it and
        // clears it.
        _islandChanged |= !previous.empty() && previous != _islandName;
        BindMachine(*machine);
    }
    // A second pass would add the listeners and the timer again, and each event would be handled
    // twice.
    if (++showCount > 1) return;
    RegisterEvents();
    every(*this, 1, [this] { RefreshSpinLeftTime(); });
    addCheck();
}

void SlotManager::BindMachine(Object& machine) {
    const KProfileManager& profile = KProfileManager::Instance();
    machine.setParent(&*machineHolder);
    machine.resetTransform();
    machine.setActive(true);
    _slotController = machine.getOrAdd<KSlotOperationController>();
    // Must be set before DressSpinButton, which looks for the island's pictures in it. A machine
    // without one is allowed: getSlotSprite then gives null.
    _slotAtlasController = machine.get<KSlotAtlasController>();

    spinBtn->showAutoSpinLabel(spinController->CanAutoSpin());
    DressSpinButton();
    spinController->ResetIslandSymbolObjPool();

    // The bar and the raid target hang under holders of the machine's own panel, so they are made
    // anew for each machine.
    _activityController =
        placeUnder<KSlotActivityController>(*panel().activityHolder, activityProgressPrefab);
    if (_activityController) _activityController->initCollectActivity(true);
    _coinKingController = placeUnder<SlotCoinKingController>(*panel().coinKingHolder, coinKingPrefab);
    // No parameter means no animation.
    RefreshCoinKing(nullptr);

    panel().AddBetAction = [this] { OnClickBet(); };
    panel().RefreshBetButton(profile.IslandId());
    panel().superBetNode->object().setActive(profile.showSuperBet());
    panel().superBetLabel->setText(LocaleManager::L(EnumTextKey::betmulti_on));
    panel().SetSpinResult("");
    // The result starts at no size; ShowSpinResult makes it grow.
    panel().m_resultLabel->object().setScale({0, 0, 1});
    RefreshBetLabel();
    RefreshSpins(false);
}

void SlotManager::RegisterEvents() {
    const std::pair<std::string_view, EventListener> listeners[] = {
        {EventKeys::OnEnterSlot, {this, &SlotManager::OnEnterSlot}},
        {EventKeys::OnReturnToSlot, {this, &SlotManager::OnReturnToSlot}},
        {EventKeys::StartSwitchIsland, {this, &SlotManager::OnStartSwitchIsland}},
        {EventKeys::MasterChanged, {this, &SlotManager::RefreshCoinKing}},
        {EventKeys::ItemChanged, {this, &SlotManager::OnItemChanged}},
        {EventKeys::BetChanged, {this, &SlotManager::OnBetChanged}},
        {EventKeys::SuperBet, {this, &SlotManager::OnSuperBet}},
        {EventKeys::ShowSpinResult, {this, &SlotManager::ShowSpinResult}},
        {EventKeys::ActivityStart, {this, &SlotManager::OnActivityStartOrEnd}},
        {EventKeys::ActivityEnd, {this, &SlotManager::OnActivityStartOrEnd}},
        {EventKeys::ActivityValueChanged, {this, &SlotManager::OnActivityValueChanged}},
        {EventKeys::CollectActivityRefresh, {this, &SlotManager::OnCollectActivityRefresh}},
    };
    for (const auto& [event, listener] : listeners) EventManager::Instance().AddListener(event, listener);
    KProfileManager::Instance().onSpinsFlownIn.listen(*this,
                                                      [this](int spins) { addSpinTextMoveTips(spins); });
}

void SlotManager::addCheck() {
    logInfo("showCount === {}", showCount);
    // Until the server's guide is finished there are no login popups, and the button is not locked
    // for them.
    if (!GuideUtil::IsServerGuideFinish()) return CheckManager::Instance().cacheBindFBReward();
    // Presses stay off until the login popups are through. The callback holds a reference, as the
    // slot may be gone by then.
    setClickEnabled(false);
    CheckManager::Instance().showAfterLoginPop([slot = Ref<SlotManager>(this)] {
        if (slot) slot->setClickEnabled(true);
    });
}

KSlotOperationController& SlotManager::panel() const {
    return _slotController ? *_slotController : standIn<KSlotOperationController>();
}

SlotCoinKingController& SlotManager::coinKing() const {
    return _coinKingController ? *_coinKingController : standIn<SlotCoinKingController>();
}

KSlotActivityController* SlotManager::ActivityController() const { return _activityController.get(); }

Ref<Sprite> SlotManager::getSlotSprite(std::string_view name) const {
    const Ref<Atlas> atlas = _slotAtlasController ? _slotAtlasController->slotAtlas.get() : nullptr;
    return atlas ? atlas->sprite(name) : nullptr;
}

// Coming and leaving

void SlotManager::Hide() {
    holder->setActive(false);
    UIGuider::Instance().Hide();
}

// More than a question: the drawer closes even when the answer is no, and stopAuto ends the auto
// spin. A spin still under way gives false all the same, so a press in the middle of an auto spin
// may only stop it, and a later one gets through.
bool SlotManager::canLeaveSlotUI(bool stopAuto) {
    hideActivityDrawer();
    if (!clickFlag) return false;
    if (stopAuto) spinController->StopAutoSpin();
    return !spinController->isAutoSpin() && spinController->getSlotState() == KSlotState::ready;
}

void SlotManager::setClickEnabled(bool enabled) {
    clickFlag = enabled;
    spinBtn->setClickEnabled(enabled);
    // The super bet popup is announced again whenever presses come back, for instance after the
    // login popups; OnSuperBet closes an open one first.
    if (enabled && panel().superBetNode->object().isActive())
        EventManager::Instance().TriggerEvent(EventKeys::SuperBet);
}

void SlotManager::update(float) {
    if (!Input::backWentDown() || !isSlotShown()) return;
    if (!ConfigManager::Instance().escapeEnabled || !UIManager::Instance().canTouchPanel()) return;
    logInfo("{} click escape", object().name());
    // Asked last because of its side effects: a key press turned away above must not stop the auto
    // spin.
    if (canLeaveSlotUI(true))
        NoticeController::Show(
            "Notice", LocaleManager::L(EnumTextKey::common_exit_desc), [] { App::quit(); }, -1, [] {});
}

void SlotManager::OnEnterSlot() {
    LogManager::Instance().LogBeginner("slot", "enter");
    showCoinKing();
    // The first spin's guide takes the place of all the checks below, and a change of island stays
    // noted for a later visit.
    if (!GuideUtil::IsGuideFinished(GuideStep::Spin)) return GuideFirstSpin();
    CheckWeakGuideSpin();
    // Taking the flag shows the island's popups once for each change. The pet check is left out
    // while presses are off, as they are during the login popups.
    if (std::exchange(_islandChanged, false)) CheckManager::Instance().showSwitchIslandPopup();
    else if (clickFlag) CheckManager::Instance().checkPetDefenseInSlot(false);
}

void SlotManager::GuideFirstSpin() {
    UIGuider& guider = UIGuider::Instance();
    // Without the mask the pointer and the dialog still appear.
    if (const auto prefab = Resources::load<Template>("Guide/GuideSpinMask")) {
        Object& mask = prefab->instantiate();
        guider.SetCustomMask(&mask);
        auto& opening = mask.getOrAdd<CustomGuideMaskController>();
        opening.spot = spinBtn->object();
        // The mask gets the press and hands it on to the button, if that still exists.
        opening.OnClickSpin = [button = Ref<SpinButton>(*spinBtn)] {
            if (button) button->guideClickSpin();
        };
    }
    guider.WeakGuide(spinBtn->object());
    guider.GuideDialog(GuideDialogId::Spin);
}

void SlotManager::CheckWeakGuideSpin() {
    // Players in the middle of the guide are pointed to the button only while they have spins.
    if (!GuideUtil::IsServerGuideFinish() && KProfileManager::Instance().Spins() > 0)
        UIGuider::Instance().WeakGuide(spinBtn->object());
}

void SlotManager::OnReturnToSlot(const ReturnToSlotEventParam& from) {
    CheckManager::Instance().showAfterRaidPop();
    if (from.SceneType == SceneType::Attack) LogManager::Instance().LogBeginner("attack", "return_slot");
    if (from.SceneType == SceneType::Raid) {
        // The event comes back to RefreshCoinKing through the listener, which then changes the
        // target with the animation.
        animParam change;
        change.anim = true;
        EventManager::Instance().TriggerEvent(EventKeys::MasterChanged, change);
    }
    CheckWeakGuideSpin();
}

void SlotManager::showCoinKing() { coinKing().RestartAvatar(); }

void SlotManager::RefreshCoinKing(const animParam* param) {
    // The parameter only chooses the animation; the target itself is read from the game manager at
    // this moment.
    coinKing().Refresh(GameManager::Instance().RaidTarget, param && param->anim);
}

// The bet

void SlotManager::CheckGuideBet() {
    if (GuideUtil::IsGuideFinished(GuideStep::ChangeBet)) return;
    if (!isSlotShown()) {  // the player has gone back to the island meanwhile
        // The next OnEnterSlot then runs the new island's checks again, and the bet guide is one
        // of them.
        _islandChanged = true;
        return;
    }
    UIGuider::Instance().GuideRect(panel().m_betButton->object(), {.pointer = GuidePointer::Hand},
                                   [slot = Ref<SlotManager>(this)] {
                                       if (slot) slot->OnClickBet();
                                   });
}

void SlotManager::OnClickBet() {
    // The same conditions as in canLeaveSlotUI, but a running auto spin is left alone and the bet
    // just doesn't change.
    if (clickFlag && !spinController->isAutoSpin() && spinController->getSlotState() == KSlotState::ready) {
        AudioManager::Instance().playEffectSound(AudioNames::ChangeBet);
        KProfileManager::Instance().AddBet();
    }
    // The first press completes the guide's step, even if the bet could not change just then.
    if (!GuideUtil::IsGuideFinished(GuideStep::ChangeBet)) {
        GuideUtil::SetGuideFinished(GuideStep::ChangeBet);
        UIGuider::Instance().Hide();
    }
    hideActivityDrawer();
}

void SlotManager::OnBetChanged() {
    const int32_t bet = KProfileManager::Instance().Bet();
    // The badge is hidden first and comes back through showBadge, which the popup is given to
    // call.
    coinKing().hideBet();
    // Closes the popup of the bet before, so quick presses don't pile them up.
    UIManager::Instance().CloseUI<BetChangeController>();
    const auto showBadge = [king = _coinKingController] {
        if (king) king->refreshBet();
    };
    // A bet of 1, or a change made while another scene is shown, gets no popup; refreshBet then
    // runs at once.
    if (bet > 1 && isSlotShown()) BetChangeController::createAndPopup(bet, showBadge);
    else showBadge();
    RefreshBetLabel();
}

void SlotManager::RefreshBetLabel() { panel().RefreshBet(KProfileManager::Instance().Bet()); }

void SlotManager::OnSuperBet() {
    Object& marker = panel().superBetNode->object();
    marker.setActive(KProfileManager::Instance().showSuperBet());
    // When the marker goes out, a popup that is already open is left as it is.
    if (!marker.isActive()) return;
    UIManager::Instance().CloseUI<SuperBetShowController>();
    if (isSlotShown()) SuperBetShowController::createAndPopup(EffectManager::placeOf(marker));
}

// The result

void SlotManager::ShowSpinResult(const SpinResultEventParam* result) {
    Object& label = panel().m_resultLabel->object();
    // The last result may still be moving, and its coin boom may still be waiting to replace the
    // text. Both must end before the new text is set.
    killTweens(label);
    coinBoomSeq.stop();
    panel().ShowIdleSign(!result);
    // No result means that the old one is cleared away: the label shrinks and the idle sign is
    // back.
    if (!result) {
        scaleTo(label, {0, 0, 1}, 0.12);
        return;
    }
    panel().SetSpinResult(result->SpinResultText);
    label.setScale({0, 0, 1});
    Sequence(label)
        .append(scaleTo(label, 1.15f, 0.14))
        .append(scaleTo(label, 0.95f, 0.03))
        .append(scaleTo(label, 1, 0.03));
    // The coin boom's label is a child of the result label and would grow along with it, still
    // showing the last sum.
    if (_coinBoomResultLabel) _coinBoomResultLabel->setText("");
    if (result->coinBoomValue > 0) coinBoomSeq = run(panel(), ShowCoinBoom(result->coinBoomValue));
}

Flow<> SlotManager::ShowCoinBoom(int64_t coins) {
    Object& resultLabel = panel().m_resultLabel->object();
    // Made when first needed and then used again.
    if (!_coinBoomResultLabel) _coinBoomResultLabel = placeUnder<Text>(resultLabel, coinBoomLabelPrefab);
    // The plain result has not been touched yet, so without the label it simply stays.
    if (!_coinBoomResultLabel) co_return;
    // The result takes 0.14 + 0.03 + 0.03 = 0.2 seconds to pop up, so it stands still for 0.15
    // before the coins replace it.
    co_await seconds(0.35);

    Object& label = _coinBoomResultLabel->object();
    // Only the text is emptied. Switching the result label off would hide the coins under it too.
    panel().SetSpinResult("");
    _coinBoomResultLabel->setText(Util::toThreeParts(coins));
    label.setScale(1);
    EffectManager::Instance().showCoinBoomEffect("coinBoomCoin", EffectManager::placeOf(resultLabel));
    Sequence(label)
        .append(scaleTo(label, 0.9f, 0.03))
        .append(scaleTo(label, 1.1f, 0.03))
        .append(scaleTo(label, 1, 0.03));
}

// Events

// Each picture is the coin boom's, else the island's, else the one that all islands share.
void SlotManager::DressSpinButton() {
    const auto* coinBoom = CoinBoomActivity::getOpenCoinBoomActivity();
    const Ref<Atlas>& common = commonSlotTexturesAtlas;
    const std::pair<std::string, Image*> pictures[] = {
        {"spin_back", &*spinBtn->spinBack},
        {"spin_front", &*spinBtn->spinFront},
        {"spin_button_normal", &*spinBtn->spinButtonNormal},
        {"spin_button_click_green", &*spinBtn->spinButtonPressed},
        {"spin_button_words", &*spinBtn->autoSpinLabel}};
    for (const auto& [name, image] : pictures) {
        Ref<Sprite> sprite = coinBoom ? coinBoom->getActivitySpriteByName(name) : nullptr;
        if (!sprite) sprite = getSlotSprite(name);
        if (!sprite && common) sprite = common->sprite(name);
        // If none of the three has the picture, the button keeps the one it shows.
        if (sprite) image->setSprite(sprite);
    }
}

void SlotManager::OnActivityStartOrEnd(const ActivityIdParam& activity) {
    // Start and end both come here: once the coin boom is no longer open, the same call brings the
    // island's pictures back.
    if (activity.activityType == ActivityType::COIN_BOOM) DressSpinButton();
    else spinController->resetActivitySymbolObjPool();
}

void SlotManager::OnActivityValueChanged(const ActivityParam& change) {
    // The claim is the last test, so only a collect event's change is marked as taken, and one
    // that is already taken is not animated twice. A change passed over here doesn't get its
    // onAnimFinish called.
    if (!change.activity || !ActivityType::isCollectActivity(change.activity->getActivityType()) ||
        std::exchange(change.isTaken, true))
        return;

    // Keeps the id and not the event, which may end while the animation plays.
    const auto atEnd = [bar = _activityController, id = change.activity->getActivityId(),
                        done = change.onAnimFinish] {
        if (ActivityBase* activity = ActivityManager::Instance().getActivity(id);
            activity && activity->isOpen()) {
            activity->clearChangedValue();
            // The popup should have dealt with the reward by now. If one is still due, the bar is
            // drawn again from the event's data and the case is logged with its numbers.
            if (const auto& data = activity->getActivityData(); data && activity->hasSectionReward()) {
                if (bar) bar->initCollectActivity(false);
                logError("{}", ErrorLogType::COLLECT_REWARD_NOT_GET);
                LogManager::Instance().logError(
                    ErrorLogType::COLLECT_REWARD_NOT_GET,
                    fmt::format("current:{},max:{},section:{},id:{}", data->collectCount, data->collectMax,
                                data->collectRewardIndex, data->activityId));
            }
        }
        // Called even if the event has closed, so whoever waits for the animation can go on.
        if (done) done();
    };
    if (_activityController) _activityController->showIconAnim(*change.activity, atEnd);
    else atEnd();
}

void SlotManager::OnCollectActivityRefresh(const refrshActivityParam* param) {
    // A refresh without a parameter doesn't count as a login.
    if (_activityController) _activityController->initCollectActivity(param && param->fromLogin);
}
