/*
 * Runs the target shooting screen as a small state machine: Idle until the gun is loaded, Ready
 * until a target is pressed, Busy while a flow or the claim runs. load() covers the standing
 * targets; shoot() asks the server, settles the records in takeShot() and only then plays the
 * result with shootAnim(). The activity remembers which targets have fallen, and the item
 * controllers draw them. Two kinds of index must not be mixed: a target's place on the board, and
 * the reward index that the server names.
 */
#include "game/activities/target_shooting/target_shooting_main_controller.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/activities/activity_screens.h"
#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/activities/target_shooting/target_shooting_popups.h"
#include "game/activities/token_wheel/token_wheel_reward_controller.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/flow/check_manager.h"
#include "game/flow/popup_turn.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/flights.h"
#include "game/net/messages/quest.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/until_answered.h"

REGISTER_COMPONENT(TargetShootingMainHelper);

void TargetShootingMainController::Open(TargetShootingActivity& event) {
    logicCanCloseFlag = false;
    backAlpha = 0;
    UIPopupBase::Open();
    activity = event;
    view = object().getOrAdd<TargetShootingMainHelper>();
    view->closeEvent.listen(*this, [this] { onClickBack(); });
    view->shootEvent.listen(*this, [this] { onClickShooting(); });
    view->infoEvent.listen(*this, [this] {
        if (activity && shootingStatus != Status::Busy)
            openActivityScreen<TargetShootingInfoPopController>(activity->getViewPath("InfoPopup"));
    });
    for (const Ref<TargetShootingItemHelper>& holder : view->itemList) {
        // The position in the list is the target's place for good: the key in the select map, and
        // the source of its row and column in targetShuffleAnim().
        const int index = static_cast<int>(itemControllerList.size());
        itemControllerList.push_back(Target::addComponent(*holder, event));
        holder->clickEvent.listen(*this, [this, index] { onShootItem(index); });
    }
    // Starts from the rewards not yet claimed, so the number on the bag can be above zero before
    // the first shot.
    rewardGainNum = static_cast<int>(event.getPendingReward().size());
    dealBoard();
    refreshUI();
    LogManager::Instance().logTokenWheelEnter(event.getActivityId());
}

// The board

void TargetShootingMainController::refreshUI() {
    view->countLabel->setText(fmt::format("x{}", KProfileManager::Instance().Tokens2()));
    view->rewardNumLabel->setText(std::to_string(rewardGainNum));
}

// Fallen places come from the select map; the others show unused rewards in random order. That is
// display only: the server's answer decides what a hit wins, whatever the target showed.
void TargetShootingMainController::dealBoard() {
    if (!activity) return;
    const RememberedBoard::Places& fallen = activity->getSelectMap();
    std::vector<int> rewardsLeft = shuffledRewardsLeft();
    for (int index = 0; index < std::ssize(itemControllerList); ++index) {
        if (fallen.contains(index)) itemControllerList[index]->resetToFallen();
        else itemControllerList[index]->resetToShowReward(drawFrom(rewardsLeft));
    }
}

TargetShootingItemController::Prize TargetShootingMainController::prizeOf(int rewardIndex) const {
    if (!activity) return {};
    return {activity->getTargetItemByIndex(rewardIndex), activity->isBigReward(rewardIndex)};
}

// The last one stays, for a board with more targets than rewards.
TargetShootingItemController::Prize TargetShootingMainController::drawFrom(
    std::vector<int>& rewardsLeft) const {
    // With 3 and 5 left, in that order, three calls give 5, then 3, then 3 again. An empty list
    // gives an empty prize.
    if (rewardsLeft.empty()) return {};
    const int rewardIndex = rewardsLeft.back();
    if (rewardsLeft.size() > 1) rewardsLeft.pop_back();
    return prizeOf(rewardIndex);
}

std::vector<int> TargetShootingMainController::shuffledRewardsLeft() const {
    std::vector<int> left = activity ? activity->getUnUsedIndexArray() : std::vector<int>();
    Util::shuffle(left);
    return left;
}

TargetShootingItemController* TargetShootingMainController::firstStanding() const {
    for (const Ref<Target>& target : itemControllerList)
        if (!target->isKnockedDown()) return target.get();
    return nullptr;
}

// Loading

void TargetShootingMainController::onClickShooting() {
    // hasToken() stands last because it opens a popup when it fails, which a press in the wrong
    // state must not do.
    if (shootingStatus == Status::Idle && firstStanding() && hasToken()) run(*this, load());
}

bool TargetShootingMainController::hasToken() const {
    if (KProfileManager::Instance().Tokens2() >= 1) return true;
    if (activity) openActivityScreen<TargetShootingTipPopController>(activity->getViewPath("TipPopup"));
    return false;
}

Flow<> TargetShootingMainController::load() {
    // Set before the first wait, so a second press can't start another load.
    shootingStatus = Status::Busy;
    view->gunAnimator->setTrigger("Load");
    playSound("load");
    co_await seconds(0.7);
    co_await targetShuffleAnim(false);
    shootingStatus = Status::Ready;
    // Index 4 is row 1, column 1 of the three by three. The guide's flag is spent by the exchange
    // even if the board has no such target.
    constexpr std::size_t middle = 4;
    if (std::exchange(guideFlag, false) && middle < itemControllerList.size())
        wakeGuide(itemControllerList[middle].get());
}

// The rows slide out of the booth, to alternate sides, and come back covered or with a new board.
Flow<> TargetShootingMainController::targetShuffleAnim(bool isNewBoard) {
    // Index 5 is row 5 / 3 = 1 and column 5 % 3 = 2. Fallen targets stay put while the board goes
    // on, but a new board moves them all.
    const auto slide = [&](auto placeOf) {
        for (int index = 0; index < std::ssize(itemControllerList); ++index)
            if (isNewBoard || !itemControllerList[index]->isKnockedDown())
                moveXTo(itemControllerList[index]->object(), placeOf(index / 3, index % 3), 0.6);
        return seconds(0.6);
    };
    playSound("shuffle");
    co_await slide([](int row, int) { return row == 1 ? 600.0f : -600.0f; });
    // Dealt between the two slides, so the targets change their looks while away from their
    // columns.
    if (isNewBoard) dealBoard();
    for (const Ref<Target>& target : itemControllerList)
        if (!isNewBoard && !target->isKnockedDown()) target->resetToHitable();
    co_await nextFrame();
    // Columns 0, 1 and 2 land at x = -200, 0 and 200.
    co_await slide([](int, int column) { return 200.0f * static_cast<float>(column - 1); });
}

// A shot

void TargetShootingMainController::onShootItem(int clientIndex) {
    if (shootingStatus != Status::Ready) return;
    view->hand->setActive(false);
    // Loading takes no token, only a shot does, so the count is tested again here.
    if (hasToken()) run(*this, shoot(clientIndex));
}

Flow<> TargetShootingMainController::shoot(int clientIndex) {
    shootingStatus = Status::Busy;
    C2SRunTokenWheel ask;
    ask.activityId = activity.id();
    // takeShot() moves the sequence on after a good answer; a failed request doesn't get that far.
    ask.seq = ProtocolSequencer::TokenSeq();
    Answer<S2CRunTokenWheel> answer = co_await requestUntilAnswered<S2CRunTokenWheel>(ask);
    if (answer.succeeded() && !answer->activityData) answer.reply = nullptr;  // it doesn't say what was won
    if (!answer.succeeded()) {
        co_await noticeRead(answer.errorText());
        // Back to Ready, not Idle: no token was taken here and the gun is still loaded, so a
        // target can be pressed again.
        shootingStatus = Status::Ready;
        co_return;
    }
    // The token, the record and the select map are settled before the animation's first wait, so a
    // flow cut short loses only the show.
    const Target::Prize prize = takeShot(clientIndex, *answer.reply);
    co_await shootAnim(itemControllerList[clientIndex], prize, answer->reset == 1);
    shootingStatus = Status::Idle;
}

TargetShootingItemController::Prize TargetShootingMainController::takeShot(int clientIndex,
                                                                           const S2CRunTokenWheel& reply) {
    KProfileManager& player = KProfileManager::Instance();
    const int won = reply.activityData->lastIndex;
    // Logged ahead of CostTokens2(), so the token count sent still includes the one being spent.
    LogManager::Instance().logTokenWheelSpin(activity.id(), won, ++spin_count, reply.activityData->totalCount,
                                             player.Tokens2());
    ProtocolSequencer::AddSequence(ProtocolSequencer::Token);
    player.CostTokens2(1, "target_shooting");
    refreshUI();
    ActivityManager::Instance().updateOneActivity(reply.activityData, true);
    // Tested after the update, since the steps below need the event as it stands now. Without it
    // the shot has an empty prize.
    if (!activity) return {};

    const Target::Prize prize = prizeOf(won);  // of the board that was shot at
    // Keeps the map's size in step with the used indexes, which getSelectMap() compares. It must
    // come before the clearing below, or the last shot would mark a target as fallen on the new
    // board.
    activity->setSelectIndex(clientIndex, won);
    if (reply.reset == 1 && !reply.rewards.empty()) {
        activity->updateTargetItems(reply.rewards);
        activity->clearSelectMap();
    }
    return prize;
}

Flow<> TargetShootingMainController::shootAnim(Ref<Target> target, Target::Prize prize, bool isNewBoard) {
    view->gunAnimator->setTrigger("Fire");
    playSound("fire");
    co_await seconds(0.18);
    co_await flyBallAnim(target->object().worldPosition());
    co_await target->hitAnim(prize);

    // takeShot() has already updated the record, so these are the rewards left after the shot.
    std::vector<int> rewardsLeft = shuffledRewardsLeft();
    // These flows run side by side and aren't awaited; each shows its reward after 0.25 s, well
    // within the 0.8 s below. The target that was hit is left out, as hitAnim() has marked it.
    for (const Ref<Target>& other : itemControllerList)
        if (!other->isKnockedDown()) run(*this, other->shuffleItem(drawFrom(rewardsLeft)));
    co_await seconds(0.8);
    // Comes before the fall, which destroys whatever is still in the reward node. For a prize
    // without an item this passes null, and the flight is skipped.
    co_await rewardFlyAnim(target->getRewardItem());
    co_await target->fallAnim();
    if (!isNewBoard) co_return;
    co_await seconds(0.3);
    co_await targetShuffleAnim(true);
}

Flow<> TargetShootingMainController::flyBallAnim(Vec3 to) {
    Object& ball = view->flyBall->object();
    // The previous flight left the ball at its target and shrunk to 0.3.
    ball.resetTransform();
    ball.setActive(true);
    view->flyBall->setAlpha(0);
    fadeTo(*view->flyBall, 1, 0.3);
    scaleTo(ball, 0.3f, 0.6);
    worldMoveXTo(ball, to.x, 0.6).ease(Ease::OutSine);
    // A target at y = 0 takes the first curve, one at y = -0.5 or lower the near one. The curve
    // shapes only y; x has its own easing over the same 0.6 s, and together they bend the path.
    const Curve arc = to.y > -0.5f ? view->cannonBallFlyCurve.get() : view->cannonBallFlyNearCurve.get();
    co_await worldMoveYTo(ball, to.y, 0.6).ease(arc);
    ball.setActive(false);

    if (const auto prefab =
            activity ? ResManager::Instance().LoadActivityPrefab(activity->getActivityName(), "boom")
                     : nullptr) {
        Object& boom = prefab->instantiate(ball.parent());
        boom.setWorldPosition({to.x, to.y - 0.37f, 0});
        // Nothing here keeps hold of the blast, so its removal is arranged at once.
        boom.destroyAfter(1);
    }
    playSound("hit");
    co_await seconds(0.2);
}

Flow<> TargetShootingMainController::rewardFlyAnim(Ref<Object> reward) {
    if (!reward) co_return;
    Object& bag = *view->bagNode;
    // Takes the reward out of the target's node, so the fall can't destroy it, while its place on
    // the screen stays the same.
    reward->setParent(&bag, Keep::World);
    co_await Flights::intoBag(reward, bag, 0.7);
    // Counted on arrival, so a shot without an item doesn't raise the number.
    ++rewardGainNum;
    refreshUI();
    Sequence(*this)
        .append(scaleTo(*view->bagImage, 1.1f, 0.08).ease(Ease::Linear))
        .append(scaleTo(*view->bagImage, 1, 0.08).ease(Ease::Linear));
    // Long enough for the bag's pop of 2 x 0.08 = 0.16 s.
    co_await seconds(0.2);
}

// Leaving claims what an earlier visit has left in the bag, too.
void TargetShootingMainController::onClickBack() {
    // Refuses to leave during a load or a shot. Otherwise the state stays Busy from here on, so a
    // second press can't start a second claim.
    if (std::exchange(shootingStatus, Status::Busy) == Status::Busy) return;
    LogManager::Instance().logTokenWheelExit(activity.id());
    if (!activity || activity->getPendingReward().empty()) return Close();

    FakeHide(true);
    // The screen may be gone when the claim ends, so it is tested before closing; the battle pass
    // is told either way.
    const auto onClaimed = [self = Ref<UIPopupBase>(this)] {
        CheckManager::Instance().battlePassShowValueChanged();
        if (self) self->Close();
    };
    TokenWheelRewardController::createAndPopup(
        activity.id(), activity->getPendingReward(), onClaimed,
        fmt::format("{}:{}", activity->getActivityName(), activity.id()));
}

// The guide and the idle hand

void TargetShootingMainController::ShowOver() {
    UIPopupBase::ShowOver();
    openInTurn(*this, [this] { guideLoading(); });
}

void TargetShootingMainController::guideLoading() {
    // A token is required, or the guided press would end in the tip popup of hasToken().
    if (shootingStatus != Status::Idle || GuideUtil::IsGuideFinished(GuideStep::TargetShootingStart) ||
        KProfileManager::Instance().Tokens2() < 1)
        return;
    UIGuider::Instance().GuideCircle({*view->shootBtn, Vec2(150)}, {.pointer = GuidePointer::Hand},
                                     [self = Ref<TargetShootingMainController>(this)] {
                                         UIGuider::Instance().Hide();
                                         // Comes before the test of `self`, so the step counts as
                                         // finished even when the screen has gone.
                                         GuideUtil::SetGuideFinished(GuideStep::TargetShootingStart);
                                         if (!self) return;
                                         // Must be set before onClickShooting(), as load() reads
                                         // it to point the hand at the middle target.
                                         self->guideFlag = true;
                                         self->onClickShooting();
                                     });
}

void TargetShootingMainController::update(float seconds) {
    // The time is added last in the test, so it grows only while the gun is loaded and the hand is
    // hidden. It pauses rather than restarts: 2 s in one loading and 3 s in the next bring up the
    // hand.
    if (shootingStatus != Status::Ready || view->hand->isActive() || (guideTimer += seconds) < 5) return;
    guideTimer = 0;
    wakeGuide(firstStanding());
}

void TargetShootingMainController::wakeGuide(const Target* target) {
    if (!target) return;
    view->hand->setActive(true);
    view->hand->setWorldPosition(target->object().worldPosition());
}

void TargetShootingMainController::playSound(std::string_view name) const {
    // A name that isn't in the audio list plays nothing, so a view may leave a sound out.
    if (const Ref<SoundClip> sound = ActivityAudio::find(view->audioList, name))
        AudioManager::Instance().playEffectSound(sound);
}
