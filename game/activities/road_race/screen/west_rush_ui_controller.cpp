/*
 * Runs the race screen from its opening to the end of each spin. Open fills the counters, the
 * wheel and the bar, then starts a flow that opens the boxes already due and shows the guide. A
 * spin asks the server first, turns the wheel to the reply and then lets the road move the runner,
 * so the race's record is ahead of the scene until the move ends. Both flows are kept in working,
 * through which isBusy() turns away taps on spin, bet and back.
 */
#include "game/activities/road_race/screen/west_rush_ui_controller.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/road_race/road/west_rush_scene_manager.h"
#include "game/activities/road_race/screen/west_rush_rule_controller.h"
#include "game/analytics/log_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/on_the_way.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/store/packs/pack_activities.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"

REGISTER_COMPONENT(WestRushUIController);

Ref<WestRushUIController> WestRushUIController::createAndPop(WestRushSceneManager& scene,
                                                             const WestRushActivity& event) {
    return openActivityScreen<WestRushUIController>(event.getUIPrefabPath(), scene, event);
}

void WestRushUIController::Open(WestRushSceneManager& scene, const WestRushActivity& event) {
    UISceneBase::Open();
    sceneManager = scene;
    race = event;
    activityName = event.getActivityName();
    EventManager::Instance().AddListener(EventKeys::ItemChanged,
                                         {this, &WestRushUIController::onItemChanged});
    EffectManager::Instance().tokenCustomNode = *tokenHolder;

    const auto& bets = event.getBetList();
    // A remembered bet that isn't in the list gives way to the first one: with bets 1, 2 and 5, a
    // remembered 3 becomes 1. front() needs a list that isn't empty, which isPlayable() demands.
    if (std::ranges::count(bets, race->getCurrentBet()) == 0) race->setCurrentBet(bets.front());
    wheel->init(*this, event.getGrids());
    refreshBet(race->getCurrentBet(), false);
    coinLabel->show(KProfileManager::Instance().Coins());
    spinLabel->show(KProfileManager::Instance().Spins());
    refreshLeftStep();
    refreshTime();
    every(*this, 1, [this] { refreshTime(); });
    // The bar starts from the scene's step and not from the record's, which can be ahead of the
    // runner.
    progress->init(event, scene.getStep());

    if (const auto music = ActivityAudio::find(audioList, "westrush_bgm"))
        AudioManager::Instance().playMusic(music, true, false);
    StoreManager::Instance().pushLogicScene(StoreManager::LogicScene::westrush);
    LogManager::Instance().logActivityShow(activityName);
    working = run(*this, openBoxesThatAreDue());
}

void WestRushUIController::destroyed() {
    // The name is set in Open, so while it is empty no logic scene has been pushed and none may be
    // popped. The store itself can be gone before the screen is.
    if (!activityName.empty() && StoreManager::InstanceExists()) StoreManager::Instance().popLogicScene();
}

// What it shows

void WestRushUIController::refreshBet(int newBet, bool anim) {
    bet = newBet;
    betLabel->setText("x" + std::to_string(bet));
    wheel->refreshBet(bet, anim);
}

void WestRushUIController::refreshTime() {
    timeNode->setActive(race && race->isOpen());
    if (race) timeLabel->setText(race->getLeftTimeInStr());
}

void WestRushUIController::refreshLeftStep() {
    if (race) tokenLabel->setText(std::to_string(race->getSteps()));
}

void WestRushUIController::onItemChanged(const ItemChangeEventParam& change) {
    // The totals are read from the profile and not added up from the event, so several changes in
    // a row still end at the right number.
    if (change.ItemType == ItemType::Coin) coinLabel->countTo(KProfileManager::Instance().Coins());
    if (change.ItemType == ItemType::Spins) spinLabel->countTo(KProfileManager::Instance().Spins());
    if (change.ItemType == ItemType::TrailWheelToken) refreshLeftStep();
}

RewardOptions WestRushUIController::rewardTargets() const {
    return {.coinHolder = *coinHolder, .spinHolder = *spinHolder};
}

int WestRushUIController::playSound(std::string_view name, bool loop) const {
    const Ref<SoundClip> sound = ActivityAudio::find(audioList, name);
    return sound ? AudioManager::Instance().playEffectSound(sound, loop) : 0;
}

void WestRushUIController::showDashTip() {
    Object& tip = dashTip->object();
    // The tweens of an earlier tip would move this one too and switch it off when they end. Place,
    // scale and alpha are set anew because that sequence leaves them at 360, 0.8 and 0.
    killTweens(tip);
    tip.setActive(true);
    tip.setPosition({0, 240, 0});
    tip.setScale(0.3f);
    dashTip->setAlpha(1);
    Sequence(tip)
        .append(scaleTo(tip, 0.8f, 0.8))
        .join(moveYTo(tip, 340, 1))
        .wait(0.3)
        .append(fadeTo(*dashTip, 0, 0.2))
        .join(moveYTo(tip, 360, 0.2))
        .call([&tip] { tip.setActive(false); });
}

// The arrival

// Those of an earlier visit, until one stays shut.
Flow<> WestRushUIController::openBoxesThatAreDue() {
    co_await seconds(0.4);
    // The variable tried holds the claimed count before the last attempt. With 1 claimed and two
    // boxes due it goes from -1 to 1 and 2, and the loop ends as no box is due. If the first
    // attempt fails, the count is still 1, which isn't above tried, so the same box isn't offered
    // for ever. The race is tested each round because it can go during the wait.
    for (int tried = -1; race && race->isBoxDue() && race->getClaimedCount() > tried;) {
        tried = race->getClaimedCount();
        co_await sceneManager->checkBoxReward(-1);
    }
    co_await checkGuide();
}

Flow<> WestRushUIController::checkGuide() {
    if (GuideUtil::IsGuideFinished(GuideStep::WestRushStart)) co_return;
    const auto tell = [](EnumTextKey text, const GuideSpot& spot, float above, bool transparent) {
        // The callback keeps a copy of tapped that shares its state with the one returned, so each
        // co_await below lasts until the player's tap.
        const Later<bool> tapped;
        UIGuider::Instance().GuideWithTip(
            spot, {.text = LocaleManager::L(text), .above = above, .touchAny = true, .showPlayerIcon = true},
            {.transparentMask = transparent}, [tapped] { tapped.set(true); });
        return tapped;
    };
    co_await tell(EnumTextKey::westrush_guide1, {}, 0, true);
    co_await tell(EnumTextKey::westrush_guide2, {*spinButton, Vec2(150)}, 2.1f, false);

    const WestRushGiftBox& finalBox = progress->getFinalBox();
    finalBox.showRewardTip(100);
    co_await tell(EnumTextKey::westrush_guide3, finalBox.object(), -2, true);

    UIManager::Instance().CloseUI<WestRushRewardTipController>();
    UIGuider::Instance().Hide();
    // Marked only after the third tap, so a guide that is broken off starts from the beginning on
    // the next visit.
    GuideUtil::SetGuideFinished(GuideStep::WestRushStart);
}

// A spin

void WestRushUIController::onClickSpin() {
    if (isBusy()) return;
    const auto refuse = [](EnumTextKey why) { NoticeController::Show("", LocaleManager::L(why)); };
    // The order decides which notice appears: a closed race comes before a finished road, and that
    // before a lack of tokens. A spin needs as many tokens as the bet, so at bet 5 a player with 5
    // starts it and one with 4 gets the offer. The last notice appears only when no offer could be
    // made.
    if (!race || !race->isOpen()) refuse(EnumTextKey::westrush_over);
    else if (race->getTrailCount() >= race->getMaxTrailIndex()) refuse(EnumTextKey::westrush_finish);
    else if (race->getSteps() >= bet) working = run(*this, spin());
    else if (!offerTokens()) refuse(EnumTextKey::westrush_no_tokens);
}

bool WestRushUIController::offerTokens() const { return SpecialOfferActivity::offer("trail_pack"); }

Flow<> WestRushUIController::spin() {
    const auto result = co_await WestRushActivity::runWheel(race, bet);
    refreshLeftStep();
    if (!result) co_return;
    std::optional<OnTheWay> find;  // until the runner stands on it
    if (result->trailItem) find.emplace(*result->trailItem);
    // With the scene at step 12, a record at 12 leaves nothing to walk, so neither the wheel nor
    // the runner moves. An item that came with the reply is still paid out below.
    if (result->moved && race->getTrailCount() > sceneManager->getStep()) {
        sceneManager->checkRoadChange();
        const int moves = co_await wheel->onGetRewardIndex(result->gridIndex);
        // The wheel's value and the bet are passed apart: a 3 at bet 5 goes in as 3 and 5, not as
        // 15. The bet is still the one sent to the server, since onClickBet() refuses while this
        // flow runs.
        co_await sceneManager->playerMove(
            {moves, bet, result->hasDash, moves == WestRushWheelController::megaMove, result->trailItem});
        hideSkipButton();
    }
    // This stands outside the branch so that the hold on the item also ends when no move was
    // played, and before the item's flight begins.
    find.reset();
    if (result->trailItem)
        EffectManager::Instance().showRewardAnim(std::vector{result->trailItem}, activityName + "_grid",
                                                 rewardTargets());
}

void WestRushUIController::onClickBet() {
    if (isBusy() || !race || race->getBetList().empty()) return;
    const auto& bets = race->getBetList();
    const auto current = std::ranges::find(bets, bet);
    // Takes the next bet and wraps at the end: with 1, 2 and 5, a 2 becomes 5 and a 5 becomes 1.
    // For a bet that isn't in the list the distance is 0, which leads to the first one too.
    race->setCurrentBet(bets.end() - current > 1 ? current[1] : bets.front());
    refreshBet(race->getCurrentBet(), true);
    AudioManager::Instance().playSound("change_bet");
}

// The skip

static void popUp(Object& icon) {
    icon.setScale(0.3f);
    Sequence(icon).append(scaleTo(icon, 1.15f, 0.08)).append(scaleTo(icon, 1, 0.04));
}

void WestRushUIController::showSkipButton() {
    if (!race) return;
    // A hide still pending from an earlier skip would take away the button that is being shown
    // now.
    skipping.cancel();
    skipButton->object().setActive(true);
    skipButton->setSprite(race->getSpriteByName("west_rush_btn_spin1"));
    skipIcon->setSprite(race->getSpriteByName("west_rush_skip_button1"));
    popUp(skipIcon->object());
}

void WestRushUIController::onClickSkip() {
    // A skip needs something to be running, and the timer turns away further taps for the second
    // after an accepted one.
    if (!isBusy() || !skipping.done() || !race) return;
    skipping = after(*this, 1, [this] { hideSkipButton(); });
    skipButton->setSprite(race->getSpriteByName("west_rush_btn_spin2"));
    skipIcon->setSprite(race->getSpriteByName("west_rush_skip_button2"));
    skipEffect->play();
    playSound("westrush_skip");
    sceneManager->skipFunction();
}

void WestRushUIController::hideSkipButton() {
    // Both the timer and the end of the move in spin() call this. Whichever comes second leaves
    // here, so the spin icon pops just once.
    if (!skipButton->object().isActive()) return;
    skipButton->object().setActive(false);
    popUp(*spinIcon);
}

// The other buttons

void WestRushUIController::onClickBack() {
    if (!isBusy()) SceneManager::Instance().SwitchBack();
}

void WestRushUIController::onClickInfo() {
    if (race) WestRushRuleController::createAndPopup(*race.get(), infoNode->worldPosition());
}
