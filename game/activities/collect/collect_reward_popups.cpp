/*
 * Claims full sections and draws the track of sections. The claim popup shows the expected items,
 * sends the request, puts the answer into the activity records and hands back what was really
 * paid; success or refusal, it reports through one callback after it has gone. The track popup
 * shows a window of cells, a cursor, a fill and the last section's item as the grand prize. Each
 * cell draws one reward, or a reward with its bonus.
 */
#include "game/activities/collect/collect_reward_popups.h"

#include <algorithm>

#include "game/activities/activity_claim.h"
#include "game/activities/collect/collect_activity.h"
#include "game/activities/collect/collect_introduction.h"
#include "game/activities/countdown.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/game_util.h"
#include "game/data/records/collect_item.h"
#include "game/net/messages/activity.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CollectActivityRewardController);
REGISTER_COMPONENT(CollectActivityRewardCellController);
REGISTER_COMPONENT(CollectActivityRewardDetailController);

// The claim

void CollectActivityRewardController::createAndPopup(int activityId, const Items& items, Callback callback) {
    // If the popup can't open, nothing else would run the callback, and a flow waiting for it
    // would never go on.
    if (!UIManager::Instance().Open<CollectActivityRewardController>(activityId, items, callback) && callback)
        callback(true);
}

void CollectActivityRewardController::Open(int activityId, const Items& items, Callback callback) {
    const ActivityBase* event = ActivityManager::Instance().getActivity(activityId);
    _activityId = activityId;
    pace = 0.7;
    const auto onGone = [this, callback] {
        // Copied before the event goes out, so no listener can change what the callback is told.
        const bool failed = isError;
        EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh);
        if (callback) callback(failed);
    };
    RewardGridPopup::Open(items, onGone, event ? event->getActivityName() : "");
}

// Static and given only the id, so the request doesn't depend on the popup staying alive while it
// waits.
Flow<Claim> CollectActivityRewardController::claimSections(int activityId) {
    C2SClaimCollectActivityReward ask;
    ask.activityId = activityId;
    const RequestOptions options{.spinner = Spinner::WhenSlow, .timeout = 20};
    const auto answer = co_await request<S2CClaimCollectActivityReward>(ask, options);
    // No answer and an answer that says no are different failures, and each is turned into a claim
    // in its own way.
    if (!answer) co_return Claim::of(answer);
    if (!answer.succeeded()) co_return ActivityClaim::refused(answer);

    // Looked up anew for each use: the event may have gone during the wait, and taking the records
    // may change it.
    const auto event = [activityId] {
        return dynamic_cast<CollectActivity*>(ActivityManager::Instance().getActivity(activityId));
    };
    // The log walks from the server's section to the client's. It has to come before the new
    // record, which moves the server's section on and would leave nothing to log.
    if (event()) event()->logActivityCollect();
    ActivityClaim::takeRecords(activityId, answer->activityData, answer->activityList);
    if (event()) event()->clearChangedValue();  // what is left over has flown already
    AudioManager::Instance().playEffectSound("act_reward_close");
    co_return Claim{.items = GameUtil::mergeItems({}, answer->items),
                    .cardPackRewards = answer->cardPackRewards};
}

void CollectActivityRewardController::onRefused() {
    // Clears the pending change as a successful claim does, then tells the listeners before the
    // popup closes.
    if (ActivityBase* event = ActivityManager::Instance().getActivity(_activityId))
        event->clearChangedValue();
    EventManager::Instance().TriggerEvent(EventKeys::CollectActivityRefresh);
    EventManager::Instance().TriggerEvent(EventKeys::SlotItemAnimEnd);
    Close();
}

// The track

void CollectActivityRewardCellController::showReward(const Shared<Item>& reward, const Shared<Item>& bonus,
                                                     bool isLock, std::int64_t endTime) {
    const auto place = [](RewardItemController& cell) {
        cell.object().setScale(0.75f);
        cell.object().setPosition({0, 5, 0});
    };
    // Exactly one of the two layouts is on: a single cell without a bonus, a pair with one.
    normalNode->setActive(!bonus);
    rewardsBoomNode->setActive(bonus != nullptr);
    for (const Ref<Object>& back : lockedBack) back->setActive(isLock);
    for (const Ref<Object>& back : reachedBack) back->setActive(!isLock);

    auto& cell = RewardItemController::createRewardItem(bonus ? *rewardsBoom1 : *normalNode, reward);
    place(cell);
    if (bonus) place(RewardItemController::createRewardsBoomItem(*rewardsBoom2, bonus, endTime));
    else cell.setSeasonCardPackExpand();
}

void CollectActivityRewardDetailController::createAndPopup(const CollectActivity& activity,
                                                           const Bonuses& boomItems) {
    UIManager::Instance().Open<CollectActivityRewardDetailController>(activity, boomItems);
}

void CollectActivityRewardDetailController::Open(const CollectActivity& activity, const Bonuses& boomItems) {
    UIPopupBase::Open();
    _activity = activity;
    showEndsIn(*timeLabel, activity);
    timeLabel->object().setActive(!activity.isPermanentActivity());
    showTrack(activity, boomItems);
    // The last section is the grand prize; showTrack leaves it out of the cells.
    if (const auto sections = activity.getCollectItems(); !sections.empty())
        showGrandPrize(sections.back()->item);
    if (const Ref<Sprite> title = activity.getSpriteByName("introduceTitle")) {
        titleImage->setSprite(title);
        // The size follows the sprite, so it is set after it. Without a sprite of its own the
        // event keeps the image already there.
        titleImage->setNativeSize();
    }
}

// Shows up to five sections before the grand prize, starting at the current one but moved back
// near the end so the window stays full. With 12 sections last is 11: at section 3 the cells are 3
// to 7, at section 9 they are 6 to 10. With only 4 sections the cells are 0 to 2 and the other two
// are hidden.
void CollectActivityRewardDetailController::showTrack(const CollectActivity& activity,
                                                      const Bonuses& boomItems) {
    constexpr int cells = 5;
    constexpr float itemProgress = 0.16f;
    const List<Shared<CollectItem>> sections = activity.getCollectItems();
    const int current = activity.getCollectIndex(), last = static_cast<int>(sections.size()) - 1;
    const int start = std::max(std::min(current, last - cells), 0);
    for (int cell = 0; cell < cells; ++cell) {
        const int section = start + cell;
        const bool exists = section < last, locked = current < section;
        cellControllers[cell].object().setActive(exists);
        lockNode[cell].setActive(exists && locked);
        finishNode[cell].setActive(exists && !locked);
        if (exists)
            cellControllers[cell].showReward(sections[section]->item,
                                             boomItems.contains(section) ? boomItems.at(section) : nullptr,
                                             locked, activity.getRewardsBoomEndTime());
    }
    cursorNode->setActive(current < last);
    // At section 9 of 12 the window starts at 6, so the fill is 3 * 0.16 = 0.48. From the grand
    // prize on it is full.
    progressImage->setFill(current < last ? itemProgress * static_cast<float>(current - start) : 1);
    // While current is below last, current - start lies between 0 and 4, so it is a valid cell.
    if (current < last)
        cursorNode->setPosition({cursorNode->position().x, lockNode[current - start].position().y, 0});
}

void CollectActivityRewardDetailController::showGrandPrize(const Shared<Item>& prize) {
    auto& cell = RewardItemBigController::createRewardItem(*finalNode, prize,
                                                           ResManager::Instance().RewardItemFinalPrefab());
    cell.object().setScale(0.8f);
    cell.effectLight->setScale(0.9f);
    cell.showEffectLightAnim();
    cell.disableClick();
}

void CollectActivityRewardDetailController::onClickInfo() {
    // The popup can outlive the event, so the reference is tested first.
    if (_activity) CollectActivityRuleController::createAndPopup(*_activity.get(), infoNode->worldPosition());
}
