/*
 * Moves one cup of the table through a round. The cup closes and sinks, rises again, fades to show
 * its candidate, and is hidden until showDice(); a pick then makes it fly open. startNewRound()
 * does the first part in one go, while startNextRound() and continueNextRound() split it so that
 * the caller can act in between. _openStatus links the rounds: opening sets it, and closeDiceCup()
 * reads it to know whether the cup must fly back.
 */
#include "game/activities/voyage/deck/voyage_dice_item_controller.h"

#include "game/activities/voyage/deck/voyage_reward_item_controller.h"
#include "game/activities/voyage/deck/voyage_ui_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"

namespace {

// Where a cup stands, by its index. Scale and sibling index both grow from the back (0.8 and 0) to
// the front (1 and 3).
struct CupPlace {
    Vec3 position;
    float scale;
    int siblingIndex;
};
constexpr CupPlace cupPlaces[] = {
    {{0, 152.5f, 0}, 0.8f, 0}, {{200, 36, 0}, 0.9f, 1}, {{0, -80, 0}, 1, 3}, {{-200, 36, 0}, 0.9f, 2}};

// The cup rests at a height of 13. Lowered by 230 it is at -217, and its tray, which rests at 0,
// at -230.
constexpr float diceCupOriginY = 13, diceCupHeight = 230;

}  // namespace

void VoyageDiceItemController::init(Shared<VoyageTreasureActivity> voyage, VoyageUIController& screen,
                                    int index) {
    _activity = std::move(voyage);
    _controller = screen;
    _index = index;
    view = object().getOrAdd<VoyageDiceItemHelper>();
    view->clickEvent.listen(screen, [this] { _controller->onClickCup(_index); });
    EventManager::Instance().AddListener(EventKeys::VoyageRevive,
                                         {this, &VoyageDiceItemController::onRevive});

    object().setPosition(cupPlaces[index].position);
    object().setScale(cupPlaces[index].scale);
    object().setSiblingIndex(cupPlaces[index].siblingIndex);
    view->diceCupBack->object().setActive(false);
    setGolden();
}

void VoyageDiceItemController::setGolden() {
    const std::string cup =
        _activity->isSpecialStage(_activity->getStage()) ? "voyage_dice_cup_golden" : "voyage_dice_cup";
    view->diceCup->setSprite(_activity->getSpriteByName(cup));
    view->diceCupBack->setSprite(_activity->getSpriteByName(cup + "_back"));
}

void VoyageDiceItemController::setItem(const Shared<Item>& item, bool showAnim) {
    constexpr auto mode = VoyageRewardItemController::Mode::Prize;
    // The clown springs only when the cup is opened. As a candidate, without the animation, it is
    // shown as an icon in the reward cell.
    const bool clownSprings = showAnim && item && item->itemType == ItemType::None;
    // The cell is made for the first item and reused afterwards. A null item makes none, and one
    // that exists keeps its content but is hidden below.
    if (!rewardItemController)
        rewardItemController =
            VoyageRewardItemController::createRewardItem(*view->rewardNode, item, _activity, mode);
    else if (item) rewardItemController->setItem(item, mode);

    if (rewardItemController) rewardItemController->object().setActive(item && !clownSprings);
    view->clownAnim->object().setActive(clownSprings);
    if (clownSprings) view->clownAnim->play("clown_open");
}

// The cup's own tray gives way to the one that stays on the table, with the item on it.
void VoyageDiceItemController::uncover(bool uncovered) {
    view->rewardNode->setActive(uncovered);
    view->diceTrayBack->setActive(uncovered);
    view->diceTray->setActive(!uncovered);
}

// A round

Flow<> VoyageDiceItemController::startNewRound() {
    co_await closeDiceCup();
    co_await diceCupDown();
    co_await seconds(0.2);
    co_await continueNextRound();
}

Flow<> VoyageDiceItemController::startNextRound() {
    co_await closeDiceCup();
    co_await diceCupDown();
    // Changed once the cup is lowered, not while it closes.
    setGolden();
}

Flow<> VoyageDiceItemController::continueNextRound() {
    // One cup plays the sound for the four.
    if (_index == 0) _controller->playSound("vot_cup_rise");
    co_await slideTo(0);

    setItem(_activity->getCandidate(_index), false);
    uncover(true);
    // The back of the cup stays visible behind the item while the front fades.
    view->diceCupBack->object().setActive(true);
    co_await fadeTo(*view->diceCup, 0, 0.3);
    co_await seconds(1);
    co_await fadeTo(*view->diceCup, 1, 0.3);

    uncover(false);
    view->diceTrayBack->setActive(true);  // the whirl passes over it
    view->diceCupBack->object().setActive(false);
    // Hidden from here on; showDice() brings it back.
    view->diceNode->setActive(false);
}

Flow<> VoyageDiceItemController::closeDiceCup() {
    if (_openStatus) {
        _controller->playSound("vot_cup_fall");
        // Runs the opening path from its other end, hence the reversed flag compared with
        // openDiceCup(). Path and turn are not awaited, as the fade below takes the same 0.4
        // seconds.
        pathTo(*view->diceNode, Util::getAverageBezierPath(openPosition(), Vec3(0), _index == 3), 0.4,
               Space::Local);
        turnTo(*view->diceNode, Vec3(0), 0.4);
    }
    // A cup that was not open waits through this fade too, so closing takes equally long for open
    // and closed cups.
    co_await fadeTo(*view->diceCup, 1, 0.4);
    _openStatus = false;
}

Flow<> VoyageDiceItemController::diceCupDown() {
    uncover(false);
    co_await slideTo(-diceCupHeight);
}

Tween VoyageDiceItemController::slideTo(float height) {
    moveYTo(*view->diceTray, height, 0.4);
    // The tray's tween has the same length, so awaiting the cup's is enough for both.
    return moveYTo(view->diceCup->object(), diceCupOriginY + height, 0.4);
}

void VoyageDiceItemController::showDice() { view->diceNode->setActive(true); }

// The pick

Flow<> VoyageDiceItemController::openDiceCup(Shared<Item> item) {
    // Set before the first wait, so isOpen() is true as soon as the opening starts. The item must
    // not be null, since its type is read below.
    _openStatus = true;
    uncover(true);
    setItem(item, true);
    pathTo(*view->diceNode, Util::getAverageBezierPath(Vec3(0), openPosition(), _index != 3), 0.7,
           Space::Local);
    turnTo(*view->diceNode, openTilt(), 0.7);
    co_await fadeTo(*view->diceCup, 0, 1);

    // A prize leaves the cup: its cell is hidden and the flight starts from the same spot, lasting
    // as long as the wait below. The clown stays.
    if (item->itemType != ItemType::None && rewardItemController) {
        rewardItemController->object().setActive(false);
        _controller->flyRewardAnim(item, rewardItemController->object().worldPosition(), 0.5);
    }
    co_await seconds(0.5);
}

void VoyageDiceItemController::recoverLastStage() {
    // The final pose of openDiceCup() without its motion. With the flag set, the next
    // closeDiceCup() flies the cup back as after a real pick.
    _openStatus = true;
    uncover(true);
    setItem(Item::ITEM_NONE, true);
    view->diceNode->setPosition(openPosition());
    view->diceNode->setAngles(openTilt());
    view->diceCup->setAlpha(0);
}

void VoyageDiceItemController::onRevive() { view->clownAnim->object().setActive(false); }
