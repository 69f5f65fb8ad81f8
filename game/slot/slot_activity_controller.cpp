/*
 * Shows the progress and reward of the open collect event and plays the animation when its count
 * grows. initCollectActivity draws the present state at once, while showIconAnim runs collectAnim,
 * which flies the icons in, lets progressAnim fill the bar section by section, and then opens a
 * reward popup if one is due. The caller's callback waits in a member and is taken out before it
 * is called, so it runs once, whether the animation ends, gives way to a new one or finds the
 * event gone. Across waits the routines carry the event's id, not a pointer.
 */
#include "game/slot/slot_activity_controller.h"

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/activities/collect/collect_activity.h"
#include "game/activities/collect/collect_reward_popups.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/widgets/countdown.h"
#include "game/net/messages/daily.h"
#include "game/net/request.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/slot/slot_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/notice_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(KSlotActivityController);

namespace {

// An event may end or be replaced at any wait, so it is looked up anew after each.
CollectActivity* ifOpenCollect(ActivityBase* activity) {
    // The cast also gives null for a null pointer, so callers need one test for a missing, closed
    // or dataless event.
    auto* collect = dynamic_cast<CollectActivity*>(activity);
    return collect && collect->isOpen() && collect->getActivityData() ? collect : nullptr;
}
CollectActivity* openCollect(int id) { return ifOpenCollect(ActivityManager::Instance().getActivity(id)); }
CollectActivity* currentCollect() {
    return ifOpenCollect(ActivityManager::Instance().getCurrentCollectActivity());
}

}  // namespace

// What it shows

void KSlotActivityController::created() {
    every(*this, 1, [this] { refreshTime(); });
}

void KSlotActivityController::initCollectActivity(bool isLogin) {
    CollectActivity* activity = currentCollect();
    object().setActive(activity != nullptr);
    if (!activity) {
        _animation.stop();
        // The stopped animation can no longer reach its own end, so whoever waits for it is called
        // back here.
        return activityEndToCallback();
    }
    refreshProgress(activity->getActivityData()->collectCount, activity->getActivityData()->collectMax);
    refreshReward(*activity, isLogin);
    // The exchange stores the new id and gives the old one. Count and reward are drawn on each
    // call, the pictures only when the event is another one.
    if (std::exchange(currentActivityId, activity->getActivityId()) == activity->getActivityId()) return;

    const std::pair<Image*, std::string_view> pictures[] = {
        {&*iconBack, ActivityBase::iconBackName},
        {&*activityIcon, ActivityBase::activityIconName},
        {&*activityProgress, ActivityBase::progressName},
        {&*activityProgressBack, ActivityBase::progressBackName}};
    for (const auto& [image, name] : pictures)
        if (const Ref<Sprite> sprite = activity->getSpriteByName(name)) {
            // An image for which the event has no picture keeps the one it had.
            image->setSprite(sprite);
            image->setNativeSize();
        }
}

void KSlotActivityController::refreshProgress(int value, int max) {
    // The count may exceed the section: 12 of 10 is shown as 10 of 10. The stored value is where
    // the next count up starts.
    progressValue = std::min(value, max);
    bar().show(progressValue, max);
}

void KSlotActivityController::refreshReward(CollectActivity& activity, bool isLogin) {
    constexpr int iconSize = 75;
    rewardIcon->object().setActive(true);
    const auto section = activity.getCurrentSectionItem();
    // Without a section the label and the boosted reward stay as they were.
    if (!section) return;
    activity.showRewardSmallIcon(section->item, &*rewardIcon, *rewardLabel, iconSize);

    const Shared<Item> boom = activity.getRewardsBoomItem();
    showRewardsBoom(boom != nullptr);
    if (!boom) return;
    activity.showRewardSmallIcon(boom, &*rewardsBoomIcon, *rewardsBoomLabel, iconSize);
    rewardsBoomEndTime = activity.getRewardsBoomEndTime();
    // Writes the time now; the timer's next tick could be up to a second away.
    refreshTime();
    activity.autoShowRewardsBoomTip(EffectManager::placeOf(rewardsBoomIcon->object()), isLogin);
}

void KSlotActivityController::showRewardsBoom(bool shown) {
    for (Object* part : {&rewardsBoomBack->object(), &rewardsBoomIcon->object(), &*rewardsBoomAdd})
        part->setActive(shown);
    // Zero makes refreshTime return early. Showing the parts doesn't set a time, so refreshReward
    // must do that afterwards.
    if (!shown) rewardsBoomEndTime = 0;
}

void KSlotActivityController::refreshTime() {
    if (rewardsBoomEndTime == 0) return;
    const int64_t left = timeUntil(rewardsBoomEndTime);
    timeLabel->setText(leftTimeText(left));
    if (left == 0) showRewardsBoom(false);
}

// The collect animation

void KSlotActivityController::showIconAnim(const ActivityBase& activity, std::function<void()> callback) {
    // The order matters: the old run is stopped, its callback is called, and only then is the new
    // one stored. Storing first would overwrite the old callback and leave its caller waiting.
    _animation.stop();
    activityEndToCallback();
    _activityEndCallback = std::move(callback);
    _animation = run(*this, collectAnim(activity.getActivityId(), activity.getChangedValue(),
                                        activity.getFlyIconPrefab()));
}

void KSlotActivityController::activityEndToCallback() {
    // The member is emptied before the call, so a callback that leads back here finds nothing to
    // call twice.
    if (const auto callback = std::exchange(_activityEndCallback, nullptr)) callback();
}

Flow<> KSlotActivityController::collectAnim(int activityId, int count, Ref<Template> flyIcon) {
    Hold lock = UIManager::Instance().LockTouches();
    const std::vector<Vec3> path{EffectManager::placeOf(activityIcon->object()), Vec3(-1.05f, -0.04f, 1),
                                 Vec3(-1.58f, 0.71f, 1)};
    const Finish landed = EffectManager::Instance()._tokenFlyAnim(count, flyIcon, Vec3(0), path);
    co_await landed;

    Object& label = collectLabel->object();
    collectLabel->setText(std::to_string(count));
    label.setActive(true);
    // Grows from nothing, stays and shrinks: 0.14 + 0.5 + 0.07, so the bar starts to count 0.71
    // seconds after the landing.
    label.setScale({0, 0, 1});
    const Tween popped = Sequence(label)
                             .append(scaleTo(label, 1, 0.14))
                             .wait(0.5)
                             .append(scaleTo(label, 0.1f, 0.07))
                             .call([&label] { label.setActive(false); });
    co_await popped;
    co_await progressAnim(activityId);

    // Touches are locked from the flight to the end of the count. The popup needs them back, as
    // this routine waits until it is closed.
    lock.release();
    if (CollectActivity* activity = openCollect(activityId); activity && activity->hasSectionReward()) {
        // The popup's callback holds a copy that shares its state with this one. Which value it
        // brings makes no difference here.
        const Later<bool> closed;
        activity->showRewardPopup([closed](bool) { closed.set(true); });
        co_await closed;
    }
    _animation = {};  // what the callback does can't stop it any more
    activityEndToCallback();
}

Flow<> KSlotActivityController::progressAnim(int activityId) {
    // Each round fills one section. With 7 shown, a maximum of 10 and 15 collected, the bar counts
    // from 7 to 10, and sectionFullAnim moves on and empties it. If the next section then has 5 of
    // 20, the bar counts from 0 to 5 and the loop ends, as 5 is less than 20.
    while (const CollectActivity* activity = openCollect(activityId)) {
        const int max = activity->getCollectMax(), end = std::min(max, activity->getCollectLeftCount());
        // A maximum of 0 would make the end 0 too, which counts as full, and the loop would not
        // stop.
        if (max < 1) co_return;

        // The bar may already show more than the end; starting no higher than that keeps it from
        // counting down.
        const int current = std::min(progressValue, end);
        const double time = CountBar::usualTime(current, end, max);
        // A section that fills up counts a quarter of a second faster, but takes at least 0.1: a
        // usual 1.0 becomes 0.75, and 0.3 becomes 0.1.
        const double countTime = end == max ? std::max(0.1, time - 0.25) : time;
        bar().countUp(current, end, max, countTime);
        co_await seconds(countTime);
        refreshProgress(end, max);
        if (end < max) co_return;
        co_await sectionFullAnim(activityId);
    }
}

Flow<> KSlotActivityController::sectionFullAnim(int activityId) {
    // The event moves on first, so that the swap below finds the next section's reward. The icons
    // keep the old one until then.
    if (CollectActivity* activity = openCollect(activityId)) activity->addCollectIndex();
    Object &reward = rewardIcon->object(), &boom = rewardsBoomIcon->object();
    const auto scaleIcons = [&](Sequence& steps, float scale, double time) {
        steps.append(scaleTo(reward, scale, time)).join(scaleTo(boom, scale, time));
    };
    rewardEffect->startPulse();
    rewardBoomEffect->startPulse();
    AudioManager::Instance().playEffectSound(AudioNames::CollectReward);

    Sequence pulse(*this);
    scaleIcons(pulse, 1.25f, 0.2);
    scaleIcons(pulse.wait(0.1), 1, 0.5);
    co_await pulse.asTween();

    // After the last section the bar stays full.
    if (const CollectActivity* activity = openCollect(activityId); activity && activity->getCollectMax() > 0)
        refreshProgress(0, activity->getCollectMax());
    // The new reward is set while the icons have no size, so the change isn't seen. Nothing waits
    // for this sequence: progressAnim goes on to the next section while it plays, and the event is
    // looked up again inside it.
    Sequence swap(*this);
    scaleIcons(swap, 0, 0.12);
    swap.call([this, activityId] {
        if (CollectActivity* activity = openCollect(activityId)) refreshReward(*activity, false);
    });
    scaleIcons(swap, 1, 0.16);
}

// Its buttons

void KSlotActivityController::showRewardsBoomTip() {
    if (CollectActivity* activity = currentCollect())
        activity->showRewardsBoomTip(EffectManager::placeOf(rewardsBoomIcon->object()), 3);
}

void KSlotActivityController::showRewardTip() {
    const CollectActivity* activity = currentCollect();
    const auto section = activity ? activity->getCurrentSectionItem() : nullptr;
    if (!section || !section->item) return;
    const ItemType type = section->item->itemType;
    // A tap on a reward of another type does nothing.
    if (type == ItemType::Box || type == ItemType::WildCard || type == ItemType::ItemToActivity)
        RewardTipController::createAndPopup(std::vector{section->item},
                                            EffectManager::placeOf(rewardIcon->object()), 0.3f);
}

void KSlotActivityController::showInfo() {
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    const CollectActivity* activity = currentCollect();
    // canLeaveSlotUI does more than answer: it closes the activity drawer and may stop the auto
    // spin, even if there is no event to show.
    if (!slot || !slot->canLeaveSlotUI(true) || !activity) return;
    if (!activity->isRewardsBoomOpen()) CollectActivityRewardDetailController::createAndPopup(*activity);
    else if (!_infoRequest.isRunning())
        _infoRequest = run(*this, showInfoWithBoom(activity->getActivityId()));
}

Flow<> KSlotActivityController::showInfoWithBoom(int activityId) {
    C2SGetRewardsBoomInfo ask;
    ask.activityId = activityId;
    const auto answer = co_await request<S2CGetRewardsBoomInfo>(ask, {.spinner = Spinner::WhenSlow});
    if (!answer) {
        // Trying again goes through showInfo, so all its conditions are tested anew. The bar may
        // be gone by the time the player answers, hence the reference.
        NoticeController::Show("Notice", answer.errorText(), [bar = Ref<KSlotActivityController>(this)] {
            if (bar) bar->showInfo();
        });
    } else if (UIManager::Instance().TopScreen()) {
        co_return;  // the player has moved on
    } else if (const CollectActivity* activity = openCollect(activityId); activity && answer.succeeded()) {
        CollectActivityRewardDetailController::createAndPopup(*activity, answer->itemDic);
    }
}
