/*
 * Shows the state of an attempt and hands the button clicks to PlayController, holding no rules of
 * the game except when help is pointed out. Open connects buttons, prices and the gem count once;
 * after that PlayController calls the show methods as the attempt moves on. showNewAttempt resets
 * what the last attempt left behind, and offerHelp and the stop methods switch the two help
 * buttons and their hands.
 */
#include "game/activities/save_dog/level/play_ui_controller.h"

#include "game/activities/activity_screens.h"
#include "game/activities/save_dog/level/play_controller.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(PlayUIController);

// Half transparent shows that the button can't be pressed; the Group is added if the button has
// none.
static void offer(Button& button, bool offered) {
    button.interactable = offered;
    button.object().getOrAdd<Group>().setAlpha(offered ? 1 : 0.5f);
}

Ref<PlayUIController> PlayUIController::createAndPop(PlayController& controller,
                                                     const SaveTheDogActivity& activity) {
    return openActivityScreen<PlayUIController>(activity.getPlayUIPath(), controller, activity);
}

void PlayUIController::Open(PlayController& controller, const SaveTheDogActivity& activity) {
    UISceneBase::Open();
    homeEvent.listen(controller, [&controller] { controller.onClickHome(); });
    againEvent.listen(controller, [&controller] { controller.onClickAgain(); });
    tipEvent.listen(controller, [&controller] { controller.onClickTip(); });
    skipEvent.listen(controller, [&controller] { controller.onClickSkip(); });
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &PlayUIController::OnItemChanged});
    costGemLabel1->setText(fmt::format("-{}", activity.getHintGem()));
    costGemLabel2->setText(fmt::format("-{}", activity.getSkipGem()));
    refreshGemNum(KProfileManager::Instance().Gems(), false);
}

void PlayUIController::refreshGemNum(int gems, bool animate) {
    // Counts from the number last shown, which is why originGems is updated only afterwards.
    if (animate) EffectManager::showNumChangeAnim(*gemLabel, originGems, gems);
    else gemLabel->setText(Util::toThreeParts(gems));
    originGems = gems;
}

void PlayUIController::OnItemChanged(const ItemChangeEventParam& change) {
    // The new total comes from the profile; the event only tells which kind of item changed.
    if (change.ItemType == ItemType::Gem) refreshGemNum(KProfileManager::Instance().Gems(), true);
}

void PlayUIController::showNewAttempt(int level, int seconds) {
    levelLabel->setText(LocaleManager::LFormat(EnumTextKey::equip_level, level));
    timeLabel->setText(std::to_string(seconds));
    showRunning(false);
    winTip->setActive(false);
    failedTip->setActive(false);
}

void PlayUIController::offerHelp(int failures, bool lineShows) {
    constexpr int failuresForHint = 3, failuresForSkip = 5;
    offer(*tipButton, !lineShows);
    offer(*skipButton, true);
    // At most one hand shows: none up to 2 failures, the hint's at 3 and 4, the skip's from 5 on.
    // While a line shows already, the hint and its hand are off.
    tipGuideHand->setActive(!lineShows && failures >= failuresForHint && failures < failuresForSkip);
    skipGuideHand->setActive(failures >= failuresForSkip);
}

// An empty text hides the whole node.
void PlayUIController::showTextTip(std::string text) {
    textTipNode->setActive(!text.empty());
    tipLabel->setText(std::move(text));
}

void PlayUIController::stopHint() {
    offer(*tipButton, false);
    tipGuideHand->setActive(false);
}

void PlayUIController::stopSkip() {
    offer(*skipButton, false);
    skipGuideHand->setActive(false);
}

void PlayUIController::showRunning(bool running) {
    lockNode->setActive(running);
    clock->setActive(running);
}

void PlayUIController::showTime(float left, int seconds) {
    // Counts whole seconds begun: 7.2 left shows 8 and 0.3 shows 1. The last call comes just below
    // zero, say at -0.01, and shows 0.
    timeLabel->setText(std::to_string(static_cast<int>(std::floor(left)) + 1));
    // At least 1, so that a countdown set to 0 doesn't divide by zero.
    clockFace->setFill(left / static_cast<float>(std::max(seconds, 1)));
}

void PlayUIController::showResult(bool won) { (won ? winTip : failedTip)->setActive(true); }
