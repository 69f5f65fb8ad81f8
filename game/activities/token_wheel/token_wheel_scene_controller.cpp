/*
 * Runs the open wheel: a spin asks the server for a turn, and the slot it names decides what is
 * played. The answer is first booked into the profile, the activity and the list of wins; then
 * token, wheel, slot and bag are animated, and a reset brings the new wheel down. _netFlag bars
 * another turn and leaving while the answer is awaited, and a hold on touches takes over during
 * the play. Leaving opens the claim popup for this visit's wins, if there are any, and closes the
 * screen afterwards.
 */
#include "game/activities/token_wheel/token_wheel_scene_controller.h"

#include "engine/base/log.h"
#include "game/activities/activity_screens.h"
#include "game/activities/countdown.h"
#include "game/activities/token_wheel/token_wheel_reward_controller.h"
#include "game/activities/token_wheel/token_wheel_tips.h"
#include "game/analytics/item_change_reason.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/release_order.h"
#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/hud/effects/burst.h"
#include "game/hud/effects/flights.h"
#include "game/net/messages/quest.h"
#include "game/net/protocol_sequencer.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/until_answered.h"

static constexpr int slotCount = TokenWheelActivity::gridCount;
static constexpr float slotAngle = 360.0f / slotCount;

void TokenWheelSceneController::Open(const TokenWheelActivity& activity) {
    begin();
    _activity = activity;
    // Taken now as text, because the event may be gone when the player leaves and the claim still
    // needs it.
    claimReason = TokenWheelActivity::claimReasonOf(activity);
    view().infoEvent.listen(*this, [this] { onClickInfo(); });

    // A last index of 3 gives (12 - 3) % 12 = 9 slots and an angle of -270 degrees, the same place
    // as the 90 that a win on slot 3 spins to. The outer remainder turns the 12 of index 0 into 0.
    const int slotsToFirst = (slotCount - activity.getLastIndex() % slotCount) % slotCount;
    view().turntable->SetAngle(-slotAngle * static_cast<float>(slotsToFirst));
    view().rewardNumLabel->setText("0");
    refreshWheel();
    refreshLv();
    if (_activity) showTimeLeft(*view().timeLabel, *_activity.get(), EnumTextKey::common_end_time);
    LogManager::Instance().logTokenWheelEnter(_activity.id());
    run(*this, enterAnim());
}

void TokenWheelSceneController::refreshWheel() {
    if (!_activity) return;
    showPrizes(_activity->getWheelItems(), true);
    for (int index = 0; const auto& slot : view().itemList)
        slot->completedImage->object().setActive(_activity->indexUsed(index++));
}

void TokenWheelSceneController::refreshLv() {
    if (!_activity) return;
    token_level = _activity->getTokenLevel();
    // Levels count from 0 but show from 1: with five levels, level 3 shows as 4 and level 4 as the
    // maximum. A wheel with a single level hides the display.
    const int levelCount = _activity->getLevelCount(), number = saturatedSum(token_level, 1);
    if (Object* levelDisplay = view().lvLabel->object().parent()) levelDisplay->setActive(levelCount != 1);
    view().lvLabel->setText(number == levelCount ? LocaleManager::L(EnumTextKey::token_wheel_level_max)
                                                 : LocaleManager::LFormat(EnumTextKey::equip_level, number));
}

void TokenWheelSceneController::onClickInfo() {
    if (_activity && !UIManager::Instance().ExistsUI<TokenWheelInfoPopController>())
        openActivityScreen<TokenWheelInfoPopController>(_activity->getInfoPop(),
                                                        view().lvLabel->object().worldPosition());
}

// A turn

void TokenWheelSceneController::onClickSpin() {
    if (_netFlag) return;
    // This and the token check come before the flag is set, since onClickBack does nothing while
    // it is.
    if (!_activity) return onClickBack();
    if (KProfileManager::Instance().Tokens() < 1) return _activity->showTipPop();
    _netFlag = true;
    // Run by the manager and not by this screen, so that the flow outlives the screen.
    run(ActivityManager::Instance(), runTokenWheel(this, _activity));
}

// The token and the record follow the server even when the screen is gone by then.
Flow<> TokenWheelSceneController::runTokenWheel(Ref<TokenWheelSceneController> screen,
                                                ActivityRef<TokenWheelActivity> activity) {
    const int tokensBefore = KProfileManager::Instance().Tokens();
    C2SRunTokenWheel turn;
    turn.activityId = activity.id();
    // The sequence moves on only once a turn has been booked below, so a failed turn doesn't use
    // up its number.
    turn.seq = ProtocolSequencer::TokenSeq();
    const auto answer = co_await requestUntilAnswered<S2CRunTokenWheel>(turn);
    // Cleared ahead of every exit below; a failed turn would otherwise leave both spinning and
    // leaving blocked.
    if (screen) screen->_netFlag = false;

    const Shared<ActivityData> record = answer.succeeded() ? answer->activityData : nullptr;
    // Looked up before the wheel's items are replaced below, as the index belongs to the wheel
    // that was spun.
    const Shared<Item> prize =
        record && activity ? activity->getWheelItemByIndex(record->lastIndex) : nullptr;
    if (!prize) {
        // A successful answer that yields no prize has no error of its own to show, so the text of
        // an empty answer stands in.
        NoticeController::Show("", answer.succeeded() ? Answer<S2C>().errorText() : answer.errorText());
        co_return;
    }

    ProtocolSequencer::AddSequence(ProtocolSequencer::Token);
    KProfileManager::Instance().CostTokens(1, ItemChangeReason::TOKEN_WHEEL);
    activity->updateActivityData(record);
    const Win win{record->lastIndex, prize, answer->reset == 1};
    // The next wheel's prizes are stored at once but not drawn until wheelResetAnim; a reset that
    // brings no list keeps the present one.
    if (win.resetsWheel && !answer->rewards.empty()) activity->updateWheelItems(answer->rewards);
    if (!screen) co_return;

    screen->rewardItemList.push_back(prize);
    run(*screen, screen->playTurn(win));
    LogManager::Instance().logTokenWheelSpin(activity.id(), win.index,
                                             static_cast<int>(screen->rewardItemList.size()),
                                             activity->getActivitySpinCount(), tokensBefore);
}

Flow<> TokenWheelSceneController::playTurn(Win win) {
    // Held until the flow ends, so a reset and its banner are covered as well.
    const Hold touches = UIManager::Instance().LockTouches();
    refreshTokens();
    run(*this, tokenFlyAnim());
    // Slot 3 asks for 90 degrees. Slot 0 would ask for 0, and gets a full turn of 360 instead.
    co_await view().turntable->Spin(win.index == 0 ? 360 : slotAngle * static_cast<float>(win.index));
    logInfo("onRotaryEnd === ");
    co_await rewardShowAnim(win);
    if (!win.resetsWheel) co_return;
    co_await wheelResetAnim();
    co_await upgradeAnim();
}

void TokenWheelSceneController::flash(Object& effect) {
    effect.setActive(true);
    after(effect, 1.5, [&effect] { effect.setActive(false); });
}

Flow<> TokenWheelSceneController::tokenFlyAnim() {
    Object& token = *view().tokenIcon;
    const Vec3 from = view().tokenStart->worldPosition(), to = view().tokenEnd->worldPosition();
    // The two control points lie a third and two thirds of the way up, both shifted by 2 in x,
    // which bends the path sideways. From y 0 to y 300 they are at 100 and 200.
    const float third = (to.y - from.y) / 3;
    token.setActive(true);
    token.setWorldPosition(from);
    punchScale(token, Vec3(1.6f, 1.6f, 1), 0.67).ease(Ease::InOutSine);
    co_await pathTo(token, {to, from + Vec3(2, third, 0), to + Vec3(2, -third, 0)}, 0.67).ease(Ease::Linear);
    AudioManager::Instance().playSound(AudioNames::TokenInlay);
    flash(*view().tokenEffect);
}

Flow<> TokenWheelSceneController::rewardShowAnim(Win win) {
    TokenWheelItemHelper& slot = view().itemList[win.index];
    // Both marks are made active but transparent, so that the fades below start from nothing.
    for (Image* mark : {&*slot.effectImage, &*slot.completedImage}) {
        mark->object().setActive(true);
        mark->setAlpha(0);
    }
    AudioManager::Instance().playSound(AudioNames::TokenGetReward);
    fadeTo(*slot.effectImage, 0.8f, 0.3);
    co_await scaleTo(*slot.rewardNode, 1.2f, 0.3);

    flash(*view().resultEffect);
    // Not awaited: the slot shrinks back and gets its completed mark while the prize is under way.
    run(*this, rewardFlyAnim(win));
    co_await seconds(0.15);
    fadeTo(*slot.effectImage, 0, 0.15);
    co_await scaleTo(*slot.rewardNode, 1, 0.15);
    co_await seconds(0.6);
    co_await fadeTo(*slot.completedImage, 1, 0.15);
    slot.effectImage->object().setActive(false);
    view().tokenIcon->setActive(false);
}

Flow<> TokenWheelSceneController::rewardFlyAnim(Win win) {
    // Built from win.item, because after a reset the activity's list already holds the next wheel.
    // The cell is a child of the bag but starts at the slot.
    Object &bag = *view().bagNode, &prize = createRewardItem(bag, win.item).object();
    prize.setWorldPosition(view().itemList[win.index].rewardNode->worldPosition());
    co_await Flights::intoBag(prize, bag, 1);
    // Counts arrivals, so the label changes when the prize lands and not when it is won.
    view().rewardNumLabel->setText(std::to_string(++rewardGainNum));
    co_await scaleTo(view().bagImage->object(), 1.1f, 0.08).ease(Ease::Linear);
    co_await scaleTo(view().bagImage->object(), 1, 0.08).ease(Ease::Linear);
}

Flow<> TokenWheelSceneController::wheelResetAnim() {
    co_await seconds(0.3);
    co_await exitAnim(false);
    // Swapped while the wheel is out of sight, so the player doesn't see prizes and marks change.
    refreshWheel();
    co_await lowerWheel(0.15);
}

Flow<> TokenWheelSceneController::upgradeAnim() {
    if (!_activity || _activity->getLevelCount() == 1) co_return;
    // token_level is still the level on display, as refreshLv runs last. If the record now says
    // the same, the wheel came back without a rise and the maximum banner shows; from 2 to 3 it is
    // the upgrade banner.
    Image& banner = _activity->getTokenLevel() == token_level ? *view().maxImage : *view().upgradeImage;
    Image& light = *view().upgradeLight;
    for (Image* image : {&banner, &light}) {
        image->object().setActive(true);
        image->setAlpha(0);
    }
    banner.object().setScale(0.0f);

    playBurst("daily_bonus_boom", *view().animNode, view().animNode->worldPosition());
    AudioManager::Instance().playSound(AudioNames::BattlePassLevelUp);
    fadeTo(banner, 1, 0.3);
    co_await scaleTo(banner.object(), 1.1f, 0.3);
    co_await scaleTo(banner.object(), 1, 0.15);
    co_await fadeTo(light, 1, 0.3);
    co_await seconds(1);
    fadeTo(light, 0, 0.3);
    co_await scaleTo(banner.object(), 0, 0.3);

    for (Image* image : {&banner, &light}) image->object().setActive(false);
    refreshLv();
}

// Leaving

void TokenWheelSceneController::onClickBack() {
    if (_netFlag) return;
    LogManager::Instance().logTokenWheelExit(_activity.id());
    run(*this, leave());
}

// Out of sight and of reach it waits for the claim, and for the voyages that this may start.
Flow<> TokenWheelSceneController::leave() {
    isLeaving = true;
    co_await exitAnim(true);
    if (!rewardItemList.empty()) {
        FakeHide(true);
        co_await closed(UIManager::Instance().Open<TokenWheelRewardController>(_activity.id(), rewardItemList,
                                                                               nullptr, claimReason));
        // The wait also ends when the game releases everything for a restart; nothing more may be
        // started then.
        if (ReleasedAtRestart::isReleasing()) co_return;
        CheckManager::Instance().battlePassShowValueChanged();
    }
    Close();
}
