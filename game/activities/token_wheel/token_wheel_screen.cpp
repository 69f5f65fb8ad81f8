/*
 * Holds what the open and the locked wheel have in common: setup, input, prize cells and the
 * wheel's way in and out. A derived Open calls begin first, since that fetches the view and
 * records the resting heights to which button and wheel return. Taps and the back key reach the
 * derived screen through onClickSpin and onClickBack, until isLeaving is set. The locked screen
 * uses the same view without bag, time, level and amounts, and answers a spin by rattling its
 * lock.
 */
#include "game/activities/token_wheel/token_wheel_screen.h"

#include <algorithm>

#include "engine/platform/input.h"
#include "game/core/device_helper.h"
#include "game/data/config_manager.h"
#include "game/data/profile_manager.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(TokenWheelItemHelper);
REGISTER_COMPONENT(TokenWheelSceneHelper);

void TokenWheelScreen::begin() {
    logicCanCloseFlag = false;
    backAlpha = 0;
    UIPopupBase::Open();
    view_ = object().getOrAdd<TokenWheelSceneHelper>();
    buttonOY = view().spinButton->position().y;
    _centerOriginY = view().centerNode->position().y;
    view().clickEvent.listen(*this, [this] { pressButton(); });
    view().backEvent.listen(*this, [this] {
        if (!isLeaving) onClickBack();
    });
    refreshTokens();
}

void TokenWheelScreen::update(float) {
    if (Input::backWentDown() && ConfigManager::Instance().escapeEnabled && !isLeaving && canResponseEscape())
        onClickBack();
}

void TokenWheelScreen::pressButton() {
    if (isLeaving) return;
    Object& button = *view().spinButton;
    // A quick second tap stops the running bounce and puts the button back at its resting height,
    // so each bounce starts from there.
    _buttonSeq.kill();
    button.setPosition({button.position().x, buttonOY, 0});
    _buttonSeq = Sequence(button)
                     .append(moveYTo(button, buttonOY - 30, 0.08))
                     .append(moveYTo(button, buttonOY, 0.08))
                     .asTween();
    onClickSpin();
}

void TokenWheelScreen::showPrizes(const Items& prizes, bool withAmounts) {
    for (std::size_t slot = 0; slot < view().itemList.size(); ++slot) {
        Object& place = *view().itemList[slot].rewardNode;
        // Comes before the test, so a slot with no prize in the new list loses its old cell too.
        place.destroyChildren();
        if (slot < prizes.size() && prizes[slot])
            createRewardItem(place, prizes[slot]).rewardLabel->object().setActive(withAmounts);
    }
}

RewardItemController& TokenWheelScreen::createRewardItem(Object& parent, const Shared<Item>& item) {
    RewardItemController& cell = RewardItemController::createRewardItem(parent, item);
    const float baseScale = item->itemType == ItemType::Box        ? BoxManager::getBoxItemScale(item->itemId)
                            : item->itemType == ItemType::WildCard ? 1.2f
                                                                   : 1.0f;
    // A wild card ends up at 0.7 * 1.2 = 0.84, an ordinary item at 0.7.
    cell.object().setScale(0.7f * baseScale);
    cell.rewardLabel->object().setSize({100, 50});
    return cell;
}

void TokenWheelScreen::refreshTokens() {
    view().tokenLabel->setText(std::to_string(KProfileManager::Instance().Tokens()));
}

float TokenWheelScreen::hiddenY() const {
    constexpr float designHeight = 1136;  // a tablet shows as much, scaled down
    // Half the height plus a margin above the resting place: a height of 1136 or less gives 568 +
    // 400 = 968 over it.
    return _centerOriginY + std::max(DeviceHelper::Instance().getUIScreenSize().y, designHeight) / 2 + 400;
}

Flow<> TokenWheelScreen::enterAnim() {
    view().canvasGroup->setAlpha(0);
    // Not awaited, so the view fades in while the wheel comes down; the delay of 0 lets all prizes
    // pop together.
    fadeTo(*view().canvasGroup, 1, 0.5);
    return lowerWheel(0);
}

// The prizes pop in from the last slot to the first.
Flow<> TokenWheelScreen::lowerWheel(double secondsBetweenPrizes) {
    const Hold touches = UIManager::Instance().LockTouches();
    Object& wheel = *view().centerNode;
    wheel.setPosition({wheel.position().x, hiddenY(), 0});
    // Shrunk to nothing before the descent, so the prizes appear only once the wheel hangs in
    // place.
    for (const auto& slot : view().itemList) slot->rewardNode->setScale(0.0f);
    co_await seconds(0.4);
    co_await moveYTo(wheel, _centerOriginY, 0.3);

    double delay = 0;
    for (std::size_t slot = view().itemList.size(); slot-- > 0; delay += secondsBetweenPrizes) {
        Object& prize = *view().itemList[slot].rewardNode;
        Sequence(prize).wait(delay).append(scaleTo(prize, 1.1f, 0.25)).append(scaleTo(prize, 1, 0.15));
    }
    // The loop adds one gap too many. With twelve slots and 0.15 delay ends at 1.8, the last prize
    // starts at 1.65, and its pop of 0.4 is over at 2.05.
    co_await seconds(delay - secondsBetweenPrizes + 0.4);
}

Flow<> TokenWheelScreen::exitAnim(bool canvasFade) {
    const Hold touches = UIManager::Instance().LockTouches();
    for (const auto& slot : view().itemList) {
        Object& prize = *slot->rewardNode;
        Sequence(prize).append(scaleTo(prize, 1.1f, 0.1)).append(scaleTo(prize, 0, 0.15));
    }
    co_await seconds(0.3);
    // Started in either case; with the fade, its 0.6 seconds outlast the 0.5 of the ascent, so
    // waiting for the fade covers both.
    const Tween ascent = moveYTo(*view().centerNode, hiddenY(), 0.5);
    if (canvasFade) co_await fadeTo(*view().canvasGroup, 0, 0.6);
    else co_await ascent;
}

void TokenWheelLockSceneController::Open(const Items& prizes) {
    begin();
    view().lockNode->setActive(true);
    view().bagNode->setActive(false);
    view().timeNode->setActive(false);
    if (Object* levelDisplay = view().lvLabel->object().parent()) levelDisplay->setActive(false);
    showPrizes(prizes, false);
    run(*this, enterAnim());
}

void TokenWheelLockSceneController::onClickSpin() {
    if (!rattling.done()) return;
    view().animator->setTrigger("Lock");
    // The timer does nothing when it ends; while it runs, further taps don't trigger the lock
    // again.
    rattling = after(*this, 0.5, [] {});
}

Flow<> TokenWheelLockSceneController::leave() {
    isLeaving = true;
    co_await exitAnim(true);
    Close();
}
