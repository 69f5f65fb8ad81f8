/*
 * Plays the voyage on its deck as one chain of flows. begin takes up a dead or finished voyage
 * where it stopped, or starts a round, in which the cups whirl until the draw has come and then
 * wait for a tap. A tap leads to pick, which opens the cup and goes on to the next round, the
 * offer to revive, the final popup or home. clickFlag is the lock on all this: a cup can be
 * picked, the way back taken or the scene left only while it is true, so pick and onClickBack
 * clear it before they wait.
 */
#include "game/activities/voyage/deck/voyage_ui_controller.h"

#include "game/activities/activity_manager.h"
#include "game/activities/activity_screens.h"
#include "game/activities/voyage/deck/voyage_dice_item_controller.h"
#include "game/activities/voyage/deck/voyage_map_controller.h"
#include "game/activities/voyage/deck/voyage_reward_board_controller.h"
#include "game/activities/voyage/deck/voyage_reward_item_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/activities/voyage/voyage_treasure_revive_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/app/scenes/event_scene.h"
#include "game/content/audio_manager.h"
#include "game/flow/popup_order.h"
#include "game/net/net_error_code.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/guide_views.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/until_answered.h"

// The voyage's scene is its screen and no more.
class VoyageSceneController : public EventSceneController {
public:
    bool OnShow(ActivityBase*) override;
    bool canLeaveScene() const override;
    void Release() override;

private:
    Ref<VoyageUIController> _voyageUIController;
};

// False when there is no voyage to play or its view is incomplete, as createAndPop then gives no
// screen.
bool VoyageSceneController::OnShow(ActivityBase*) {
    _voyageUIController = VoyageUIController::createAndPop();
    return static_cast<bool>(_voyageUIController);
}

// Without a screen nothing holds the player back. With one, the scene stays while cups move, a
// popup waits for an answer or the server is asked.
bool VoyageSceneController::canLeaveScene() const {
    return !_voyageUIController || _voyageUIController->canLeaveScene();
}

void VoyageSceneController::Release() {
    if (_voyageUIController) _voyageUIController->Close();
    EventSceneController::Release();
}
REGISTER_COMPONENT(VoyageSceneController);

Ref<VoyageUIController> VoyageUIController::createAndPop() {
    constexpr int mostStages = 1000;
    const auto voyage = VoyageTreasureActivity::getVoyageTreasureActivity();
    // The length has to be from 1 to 1000 stages, so 0 or 1001 opens no screen at all.
    if (!voyage || voyage->getStageLength() < 1 || voyage->getStageLength() > mostStages) return nullptr;
    const auto screen = openActivityScreen<VoyageUIController>(voyage->getUIPrefabPath(), voyage);
    // Open fills the cups in refreshUI and returns before that when the view has no template for
    // them. An empty last slot therefore tells that the screen was left half built, and it is
    // closed again.
    if (!screen || screen->diceItemList.back()) return screen;
    screen->Close();
    return nullptr;
}

void VoyageUIController::Open(Shared<VoyageTreasureActivity> voyage) {
    UISceneBase::Open();
    // Pushed before the early return below, so that the pop in destroyed has its match even when
    // the view turns out to be incomplete.
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::voyage);
    _activity = std::move(voyage);
    view = object().getOrAdd<VoyageUIHelper>();
    if (!view->diceItemPrefab.get()) return;

    view->infoEvent.listen(*this,
                           [this] { VoyageInfoController::createAndPopup(_activity->getIntroducePath()); });
    view->closeEvent.listen(*this, [this] { run(*this, onClickBack()); });
    refreshUI();
    if (const auto music = ActivityAudio::find(view->audioList, "vot_bgm"))
        AudioManager::Instance().playMusic(music);
    LogManager::Instance().logVotStart(_activity->getActivityId(), _activity->getGuid());
    run(*this, begin());
}

void VoyageUIController::destroyed() {
    // At shutdown the store may be gone before the screen, and asking for its instance must not
    // bring it back.
    if (StoreManager::InstanceExists()) StoreManager::Instance().popLogicScene();
}

void VoyageUIController::refreshUI() {
    for (int index = 0; auto& cup : diceItemList) {
        // Each cup learns its index, 0 to 3, which it has to hand back to onClickCup.
        cup = view->diceItemPrefab.get()->instantiate(&*view->diceNode).add<VoyageDiceItemController>();
        cup->init(_activity, *this, index++);
    }
    rewardBoardController = object().add<VoyageRewardBoardController>();
    rewardBoardController->init(_activity, *view);
    mapController = view->mapHelper->object().add<VoyageMapController>();

    Skeleton& audience = *view->backgroundAnim;
    audience.play("audience_normal", true);
    // A happy or sad reaction plays once and then falls back to the normal loop. The name is
    // checked because the loop completes too, and would otherwise be started afresh each time
    // round.
    audience.onComplete.listen(*this, [&audience](const std::string& name) {
        if (name != "audience_normal") audience.play("audience_normal", true);
    });
}

Flow<> VoyageUIController::begin() {
    co_await nextFrame();  // the view has fitted itself to the screen: tips and the guide point at it
    // Has to come before the branches: the offer to revive and the release of the cups both ask
    // the map for the stage it shows.
    mapController->initMap(_activity);
    if (_activity->isDead()) {
        // The clown was found before the screen was left, so the cup opened then is restored and
        // the question is put again, with no new round.
        diceItemList[_activity->getCacheViewIndex()]->recoverLastStage();
        co_return co_await offerRevive();
    }
    if (_activity->isFinish())
        co_return VoyageFinalController::createAndPopup(_activity->getFinalPopPath(), _activity);

    // Also set by startNewRound, but the guide may come first and keep the player waiting here.
    setQuitBtnEnable(_activity->getStage() > 0);
    const GuideStep step = _activity->costsGems() ? GuideStep::VoyageGemStart : GuideStep::VoyageStart;
    if (!GuideUtil::IsGuideFinished(step)) co_await guideVoyageStart(step);
    co_await startNewRound(false);
}

Flow<> VoyageUIController::guideVoyageStart(GuideStep step) {
    UIGuider& guider = UIGuider::Instance();
    // The callbacks hold copies of these, and the flow waits for one after the other, so the three
    // steps can't overlap.
    const Later<bool> greeted, tapped, read;
    guider.setInGuide(true);
    guider.GetOrCreateDialogGuide().Show(LocaleManager::L(EnumTextKey::vot_guide_desc), {0, -100}, false,
                                         [greeted] { greeted.set(true); });
    co_await greeted;

    guider.GuideCircle({*view->infoButton, Vec2(100)}, {.pointer = GuidePointer::Hand, .scale = 0.7f},
                       [tapped] { tapped.set(true); });
    co_await tapped;
    guider.Hide();
    // Noted before the rules open: who leaves while reading them isn't guided again.
    GuideUtil::SetGuideFinished(step);

    // The answer comes even when the rules can't be opened, so the wait below ends in that case
    // too.
    VoyageInfoController::createAndPopup(_activity->getIntroducePath(), [read](bool) { read.set(true); });
    co_await read;
}

// A round

Flow<> VoyageUIController::startNewRound(bool isNext) {
    const int stage = _activity->getStage();
    setQuitBtnEnable(stage > 0);
    // Between two stages the cups' motion is split in two, and the ship sails on the map in
    // between. At the start of a session there is nothing to clear away and the ship stays put.
    if (isNext) {
        co_await withAllCups(&VoyageDiceItemController::startNextRound);
        playSound("vot_ship");
        co_await mapController->mapMoveAnim();
        co_await withAllCups(&VoyageDiceItemController::continueNextRound);
    } else {
        co_await withAllCups(&VoyageDiceItemController::startNewRound);
    }
    co_await whirl(_activity->isSpecialStage(stage));
    setDiceCupClickFlag(true);
}

// They all take the same time.
Flow<> VoyageUIController::withAllCups(Flow<> (VoyageDiceItemController::*motion)()) {
    // Cups 1 to 3 run on their own and only cup 0 is waited for. A motion that took longer on one
    // of the others would still be running when the next step begins.
    for (std::size_t i = 1; i < diceItemList.size(); ++i) run(*this, (*diceItemList[i].*motion)());
    co_await (*diceItemList[0].*motion)();
}

Flow<> VoyageUIController::whirl(bool golden) {
    Skeleton& cups = golden ? *view->goldenDiceAnim : *view->diceAnim;
    // Cleared before the request starts, or an answer that comes at once would be wiped out and
    // the cups would whirl forever.
    netOverFlag = false;
    run(*this, askForDraw());
    cups.object().setActive(true);
    // The flag is looked at only after a full turn, so the animation is never cut short and runs
    // at least once. If a turn takes 1 second and the draw comes after 1.2, the whirl ends at 2.
    do co_await seconds(cups.play(golden ? "dice_rotation_2" : "dice_rotation_1"));
    while (!netOverFlag);
    cups.object().setActive(false);
}

Flow<> VoyageUIController::askForDraw() {
    co_await _activity->openDiceCup();
    // Set after a failed request as well, so the whirl ends either way. The error shows only when
    // the player picks a cup.
    netOverFlag = true;
}

void VoyageUIController::setDiceCupClickFlag(bool flag) {
    clickFlag = flag;
    // Turning the clicks off is just the flag. Turning them on also tells the activity which stage
    // is on show and lets the cups show their dice.
    if (!flag) return;
    _activity->setShowStage(mapController->getCurrentShowStage());
    for (const auto& cup : diceItemList) cup->showDice();
}

void VoyageUIController::setQuitBtnEnable(bool enable) {
    view->quitButton->interactable = enable;
    // When disabled the button is dimmed to 150 of 255, about 59 percent.
    view->quitButton->object().getOrAdd<Group>().setAlpha(enable ? 1 : 150 / 255.0f);
}

// The pick

// The player may have opened them while a cup showed what it held, also once more.
static Flow<> rulesRead() {
    while (const auto rules = UIManager::Instance().FindUI<VoyageInfoController>()) co_await closed(rules);
}

void VoyageUIController::onClickCup(int index) {
    // After a revive the clicks are back without a new round, so a cup that is still open has to
    // be refused here.
    if (clickFlag && !diceItemList[index]->isOpen()) run(*this, pick(index));
}

Flow<> VoyageUIController::pick(int index) {
    // Off before the first wait: until this pick is over, further taps on cups and on the way back
    // find the flag false.
    setDiceCupClickFlag(false);
    // One more try for a draw that failed during the whirl. If the error remains, the player reads
    // the notice and is taken home with no cup opened.
    if (_activity->getNetErrorCode() != 0) co_await _activity->openDiceCup();  // it may have passed
    if (const int errorCode = _activity->getNetErrorCode()) co_return co_await handleNetError(errorCode);

    const Shared<Item> item = _activity->getCurrentReward();
    _activity->setOpenStage(index);
    // Before the cup's own motion is waited for, so that the sounds and the audience go along with
    // it.
    onOpenDiceCup(item);
    co_await diceItemList[index]->openDiceCup(item);
    // A clown never gets to the board. If the player revives, the same round goes on with the
    // other cups.
    if (_activity->isDead()) co_return co_await offerRevive();

    rewardBoardController->addOneItem(item, false);
    co_await seconds(0.5);
    co_await rulesRead();
    // The final popup leads home by itself when it closes, so this flow simply ends. Otherwise the
    // next round starts from here, and the chain goes on until the last stage or a clown.
    if (_activity->isFinish()) VoyageFinalController::createAndPopup(_activity->getFinalPopPath(), _activity);
    else co_await startNewRound(true);
}

void VoyageUIController::onOpenDiceCup(const Shared<Item>& item) {
    // The clown is the item whose type is None.
    const bool isClown = item->itemType == ItemType::None;
    view->backgroundAnim->play(isClown ? "audience_sad" : "audience_happy");
    playSound("vot_cup_click");
    playSound(isClown ? "vot_audience_upset" : "vot_audience_happy");

    // Logged as 1 or 0 with a clown and as -1 with a prize. With a price of 250, holdings of 300
    // give 1 and holdings of 200 give 0.
    const int canRevive = _activity->getHoldings() >= _activity->getRevivePrice();
    LogManager::Instance().logVotStage(mapController->getCurrentShowStage(), item, _activity->getGuid(),
                                       isClown ? canRevive : -1);
}

void VoyageUIController::flyRewardAnim(const Shared<Item>& item, Vec3 startPos, double flyTime) {
    constexpr auto mode = VoyageRewardItemController::Mode::Prize;
    // One flyer serves all flights and is only given the next item. If it can't be created the
    // flight is left out, but the prize still reaches the board, since pick adds it there.
    if (flyRewardItem) flyRewardItem->setItem(item, mode);
    else
        flyRewardItem =
            VoyageRewardItemController::createRewardItem(*view->rewardNode, item, _activity, mode);
    if (!flyRewardItem) return;

    Object& flyer = flyRewardItem->object();
    const Vec3 target = rewardBoardController->getNextItemGolbalPos(*item);
    flyer.moveToFront();
    flyer.setWorldPosition(startPos);
    flyer.setScale(1.2f);
    // The last flight ended by hiding the flyer, so it has to be shown again.
    flyer.setActive(true);
    Sequence(flyer)
        .append(scaleTo(flyer, 0.9f, flyTime))
        .join(pathTo(flyer, {target, startPos + Vec3(2, 0, 0), target}, flyTime))
        .call([&flyer] { flyer.setActive(false); });
}

Flow<> VoyageUIController::offerRevive() {
    // The rules may still be open over the cup, and the question must not come up on top of them.
    co_await rulesRead();
    const Later<bool> goesOn;
    VoyageTreasureReviveController::createAndPopup(
        _activity->getRevivePath(), _activity, mapController->getCurrentShowStage(),
        rewardBoardController->getOwnedItems(), [goesOn](bool answer) { goesOn.set(answer); });
    // On yes the cups are released without another draw.
    if (co_await goesOn) setDiceCupClickFlag(true);
    else co_await switchToHome();
}

// The ways home

Flow<> VoyageUIController::handleNetError(int errorCode) {
    co_await noticeRead(NetErrorCode::getDescription(errorCode));
    co_await switchToHome();
}

Flow<> VoyageUIController::onClickBack() {
    // Tests and clears in one go: a second tap does nothing, and no cup can be picked while the
    // question is open.
    if (!std::exchange(clickFlag, false)) co_return;
    const Later<bool> givesUp;
    VoyageConfirmController::createAndPopup(
        _activity->getConfirmPop2Path(), _activity->getSafeStageLeftCount(),
        [givesUp](bool answer) { givesUp.set(answer); }, _activity->getSpecialStageItem());
    // Playing on sets the flag directly and not through setDiceCupClickFlag, since the stage and
    // the cups haven't changed. Giving up leaves it false while the server is told and the scene
    // changes.
    clickFlag = !co_await givesUp;
    if (clickFlag) co_return;
    co_await _activity->quitActivity(VoyageTreasureActivity::QuitType::GiveUp);
    co_await switchToHome();
}

// After this frame: the switch ends the screen, and the island unloads its bundle.
Flow<> VoyageUIController::switchToHome() {
    co_await rulesRead();
    // It is run by the ActivityManager because this screen doesn't outlive the switch.
    after(ActivityManager::Instance(), 0, [] { GameManager::Instance().SwitchToPlayer(); });
}

void VoyageUIController::playSound(std::string_view name) const {
    // A sound that the bundle doesn't have is passed over in silence.
    if (const auto sound = ActivityAudio::find(view->audioList, name))
        AudioManager::Instance().playSound(sound);
}
