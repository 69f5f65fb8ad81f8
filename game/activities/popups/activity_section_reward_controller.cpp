/*
 * Shows the reward of a section, with a second one beside it if the event has a boom item, and
 * claims it on a tap. Opening keeps the event and its section, fills the reward nodes and starts
 * `flyIn`, which sets `clickFlag` as its last step, so taps count only once the entrance is over.
 * The claim runs in a static flow on copies of the event and section. What it pays goes on to
 * `fly`, while a refusal refreshes the listeners and closes the popup.
 */
#include "game/activities/popups/activity_section_reward_controller.h"

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/analytics/log_manager.h"
#include "game/app/game_manager.h"
#include "game/content/audio_manager.h"
#include "game/core/event_manager.h"
#include "game/core/game_util.h"
#include "game/data/records/collect_item.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/slot/slot_activity_controller.h"
#include "game/slot/slot_manager.h"
#include "game/ui/locale/locale_manager.h"

namespace {

constexpr float besideBoom = 1.3f;  // how far both items stand from the middle, in world units

// Takes the place of an icon of the slot's bar, and flies from there to a place on the middle line.
void flyFromBar(Object& node, Object& icon, Vec3 bend, float endX, Vec2 scales, double seconds,
                double delay) {
    // `scales` holds the starting scale in x and the final one in y. The node is put in place
    // before the icon is hidden, and during a delay it waits there, so the icon seems never to
    // leave the bar.
    node.setWorldPosition(EffectManager::placeOf(icon));
    node.setScale(scales.x);
    icon.setActive(false);
    // The first point, with y at 0, is the place on the middle line; the other two are worked out
    // from `bend`. For a bend at (4, 2) and an `endX` of -1.3 they are (2, 2) and (-1.3, 1).
    const std::vector<Vec3> path{{endX, 0, 1}, {bend.x / 2, bend.y, 1}, {endX, bend.y / 2, 1}};
    pathTo(node, path, seconds).ease(Ease::InOutSine).delay(delay);
    scaleTo(node, scales.y, seconds).ease(Ease::InOutSine).delay(delay);
}

void fadeIn(Image& image, double seconds) {
    image.setAlpha(0);
    fadeTo(image, 1, seconds);
}

}  // namespace

Ref<ActivitySectionRewardController> ActivitySectionRewardController::createAndPopup(
    const std::string& path, const ActivityBase& activity, Callback callback) {
    const auto popup = openActivityScreen<ActivitySectionRewardController>(path, activity, callback);
    // Without a popup nothing will ever close, so the callback is told of the error here instead.
    if (!popup && callback) callback(true);
    return popup;
}

void ActivitySectionRewardController::Open(const ActivityBase& event, Callback callback) {
    ClaimPopup::Open(event.getActivityName());
    backAlpha = 210;
    activity = event;
    // Built at opening and copied into the claim on the tap.
    section = ActivityClaim::ShownSection(event);
    // `isError` is read when the popup closes, not now, so the callback gets the final state.
    if (callback) onClosed.listen(nobody, [this, callback] { callback(isError); });
    view = object().getOrAdd<ActivityRewardHelper>();
    view->clickEvent.listen(*this, [this] { onClickCollect(); });
    view->tapLabel->setText(LocaleManager::L(EnumTextKey::card_chest_tap1));
    view->tipLabel->setText(LocaleManager::L(EnumTextKey::event_collect_rewards));
    refreshUI(event);
}

void ActivitySectionRewardController::refreshUI(const ActivityBase& event) {
    // This local hides the field `section`, which is kept for the claim. Either item may be null,
    // and its node then gets no cell.
    const Shared<CollectItem> section = event.getCurrentSectionItem();
    const Shared<Item> boomItem = event.getRewardsBoomItem();
    isRewardBoomOpen = boomItem != nullptr;
    if (section)
        RewardItemBigController::createRewardItem(*view->rewardTransform, section->item).disableClick();
    if (boomItem) RewardItemBigController::createRewardItem(*view->rewardsBoomNode, boomItem).disableClick();
    view->rewardsBoomNode->setActive(isRewardBoomOpen);
    view->addNode->setActive(isRewardBoomOpen);
    // The title and the tap label stay hidden until `flyIn` brings them in.
    view->rewardsBoomTitle->object().setActive(false);
    view->tapLabel->object().setActive(false);

    AudioManager::Instance().playSound(AudioNames::ActReward);
    // One full turn takes 120 seconds, that is 3 degrees a second. The linear ease keeps the speed
    // even where one round passes into the next.
    for (Image* light : {&*view->effectLight, &*view->rewardsBoomEffectLight})
        turnTo(light->object(), {0, 0, -360}, 120).ease(Ease::Linear).loop();
    const Ref<SlotManager>& slot = GameManager::Instance().slotManager;
    run(*this, flyIn(slot ? slot->ActivityController() : nullptr));
}

// Brings the rewards in, either by flight from the bar or, when no slot or no bar exists, by
// setting the final state at once.
Flow<> ActivitySectionRewardController::flyIn(Ref<KSlotActivityController> bar) {
    Object& tapLabel = view->tapLabel->object();
    Object& boomTitle = view->rewardsBoomTitle->object();
    if (!bar) {
        // Local positions count a hundred to the world unit here: beside a boom item the reward
        // stands at -130, which matches the -1.3 where a flight would end.
        view->rewardTransform->setPosition({isRewardBoomOpen ? -100 * besideBoom : 0, 0, 0});
        boomTitle.setActive(isRewardBoomOpen);
        // The assignment inside the call shows the label and lets taps through in one step.
        tapLabel.setActive(clickFlag = true);
        co_return;
    }

    // The flights share this bend, taken from the reward's icon, even those that start from
    // another icon.
    const Vec3 bend = EffectManager::placeOf(bar->rewardIcon->object());
    flyFromBar(*view->rewardTransform, bar->rewardIcon->object(), bend, isRewardBoomOpen ? -besideBoom : 0,
               {0.24f, isRewardBoomOpen ? 0.8f : 1}, 0.45, 0);
    fadeIn(*view->effectLight, 1);
    if (isRewardBoomOpen) {
        flyFromBar(*view->rewardsBoomNode, bar->rewardsBoomIcon->object(), bend, besideBoom, {0.24f, 0.8f},
                   0.5, 0.15);
        // The plus sign is looked up by name and may be missing; `addNode` then keeps its place
        // and scale without a flight.
        if (Object* plus = bar->object().findBelow("rewardsBoomAdd"))
            flyFromBar(*view->addNode, *plus, bend, 0, {0.5f, 1}, 0.4, 0.15);
        fadeIn(*view->rewardsBoomEffectLight, 1.5);
    }
    // Leaves 0.1 seconds after the last landing: with a boom item that is 0.15 of delay plus 0.5
    // of flight, so 0.75 in all; alone it is 0.45, so 0.55.
    co_await seconds(isRewardBoomOpen ? 0.75 : 0.55);

    if (isRewardBoomOpen) {
        boomTitle.setActive(true);
        boomTitle.setScale(2);
        fadeIn(*view->rewardsBoomTitle, 0.35);
        co_await scaleTo(boomTitle, 1, 0.35);
    }
    tapLabel.setActive(true);
    tapLabel.setScale(0.0f);
    co_await scaleTo(tapLabel, 1.2f, 0.2);
    co_await scaleTo(tapLabel, 1, 0.1);
    clickFlag = true;
}

void ActivitySectionRewardController::onClickCollect() {
    // A tap during the entrance is dropped, not remembered for later.
    if (clickFlag) collect();
}

// Works only on its own copies and never touches the popup, which may be gone when the answer
// arrives. An event that has vanished or isn't joined gives a default `Claim` without a request.
Flow<Claim> ActivitySectionRewardController::claimSection(ActivityRef<> event,
                                                          ActivityClaim::ShownSection section) {
    if (!event || !event->isJoinActivity()) co_return {};
    // Held across the wait, because the log needs the counts of the section being paid, and the
    // event's data may be newer once the claim returns.
    const Shared<ActivityData> before = event->getActivityData();
    const std::string name = event->getActivityName();
    const Claim claim = co_await ActivityClaim::claimSection(section);
    if (claim.outcome == Claim::Outcome::Paid) {
        LogManager::Instance().logActivityCollect(before->collectCount, before->collectRewardIndex, name,
                                                  event.id(), before->collectMax);
        AudioManager::Instance().playSound(AudioNames::ActRewardClose);
    }
    co_return claim;
}

// Two currencies fly at once, each from where it stood.
Finish ActivitySectionRewardController::fly(const Claim& paid) {
    const Items& items = paid.items;
    // The size is tested before the items are indexed. Only two currencies that can merge take the
    // double flight: the first item starts from the section's reward and the second from the boom
    // item, so their order matters. Every other case is left to the base class.
    if (!isRewardBoomOpen || items.size() != 2 || !GameUtil::canMerge(items[0]->itemType) ||
        !GameUtil::canMerge(items[1]->itemType))
        return ClaimPopup::fly(paid);
    return EffectManager::Instance().showMultiRewardAnim(
        items, {view->rewardTransform->worldPosition(), view->rewardsBoomNode->worldPosition()}, _reason);
}

void ActivitySectionRewardController::onRefused() {
    EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh);
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    Close();
}

// Appended steps follow one another, and joined ones run along with the step before. The label is
// gone after 0.3 seconds, the items shrink from 0.4 to 0.65, and the title, tip and boom title are
// gone at 1.0.
Tween ActivitySectionRewardController::shrinkAway() {
    return Sequence(*this)
        .append(scaleTo(view->tapLabel->object(), 1.2f, 0.12))
        .append(scaleTo(view->tapLabel->object(), 0, 0.18))
        .wait(0.1)
        .append(scaleTo(*view->rewardTransform, 0, 0.25))
        .join(scaleTo(*view->rewardsBoomNode, 0, 0.25))
        .join(scaleTo(*view->addNode, 0, 0.25))
        .append(scaleTo(view->titleSprite->object(), 0, 0.35))
        .join(scaleTo(view->tipLabel->object(), 0, 0.35))
        .join(scaleTo(view->rewardsBoomTitle->object(), 0, 0.35));
}
