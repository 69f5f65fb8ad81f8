/*
 * Fills two popups that explain a symbol collection. The larger one binds its view and clicks,
 * sizes itself by the payout board, then shows progress, reward and time left. If a boom pays a
 * bonus, showReward makes room for it and stores its end time, which switches on the refresh that
 * runs every second and later hides it. The smaller one shows just the payout board at a given
 * position. Both close themselves when the board reports a height of 0.
 */
#include "game/activities/collect/collect_introduction.h"

#include "game/activities/activity_screens.h"
#include "game/activities/collect/collect_activity.h"
#include "game/activities/countdown.h"
#include "game/activities/counting/count_bar.h"
#include "game/analytics/log_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/data/records/collect_payout.h"
#include "game/rewards/tips/reward_tip_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(CollectActivityIntroduceHelper);
REGISTER_COMPONENT(CollectActivityRuleController);

void CollectActivityIntroduceController::createAndPopup(const std::string& path, CollectActivity& activity) {
    openActivityScreen<CollectActivityIntroduceController>(path, activity);
}

void CollectActivityIntroduceController::Open(CollectActivity& activity) {
    UIPopupBase::Open();
    _activity = activity;
    view = object().getOrAdd<CollectActivityIntroduceHelper>();
    // The view is bound before anything else because all later steps, and the handlers themselves,
    // go through it.
    view->clickEvent.listen(*this, [this] { Close(); });
    view->clickRewardImageEvent.listen(*this, [this] { onClickRewardImage(); });
    view->clickRewardsBoomEvent.listen(*this, [this] {
        if (_activity) _activity->showRewardsBoomTip(view->rewardsBoomIcon->object().worldPosition(), 3);
    });
    LogManager::Instance().logActivityShow(activity.getActivityName());

    const bool anyThree = activity.getCollectSymbolId() == CollectPayout::anySymbol;
    const float board = view->infoBoardHelper->show(activity, anyThree);
    const Shared<ActivityData>& record = activity.getActivityData();
    // Without a board or a record there is nothing to lay out, so the popup closes before the bar,
    // the reward or a timer is set up.
    if (board == 0 || !record) return delayClose();
    // The background grows with the board: a board of 300 gives a height of 790, and the width
    // stays.
    view->background->setSize({view->background->size().x, board + 490});

    CountBar{*view->activityProgress, *view->activityProgressLabel}.show(record->collectCount,
                                                                         record->collectMax);
    // The label is optional, so each use has to test for it.
    if (view->timeLabel) view->timeLabel->object().setActive(view->needShowTime);
    showReward(activity);
    if (_activity && view->timeLabel)
        showTimeLeft(*view->timeLabel, *_activity.get(), EnumTextKey::event_time_left);
    everySecond(*this, [this] { refreshTime(); });
}

// Shows the current section's reward and, while a boom runs, its bonus beside it. To make room the
// reward icon shrinks and moves, and the bar and its back get narrower. Past the last section
// there is no item, so the icon is hidden and the rest is left alone.
void CollectActivityIntroduceController::showReward(CollectActivity& activity) {
    const Shared<CollectItem> section = activity.getCurrentSectionItem();
    Object& icon = view->rewardIcon->object();
    icon.setActive(section && section->item);
    if (!section) return;
    activity.showRewardSmallIcon(section->item, &*view->rewardIcon, *view->rewardLabel, 0, true);

    const Shared<Item> bonus = activity.getRewardsBoomItem();
    if (!bonus) return;
    showBonus(true);
    icon.setScale(0.85f);
    icon.setPosition({126, icon.position().y, 0});
    Object &back = view->activityProgressBg->object(), &bar = view->activityProgress->object();
    back.setSize({320, back.size().y});
    bar.setSize({300, bar.size().y});
    activity.showRewardSmallIcon(bonus, &*view->rewardsBoomIcon, *view->rewardsBoomLabel, 0, true);
    // Set only when a bonus shows; until then refreshTime returns at once.
    rewardsBoomEndTime = activity.getRewardsBoomEndTime();
}

void CollectActivityIntroduceController::showBonus(bool shown) {
    for (Object* part : {&*view->rewardsBoomBack, &view->rewardsBoomIcon->object(), &*view->rewardsBoomAdd})
        part->setActive(shown);
}

void CollectActivityIntroduceController::refreshTime() {
    if (rewardsBoomEndTime == 0) return;
    const std::int64_t left = timeUntil(rewardsBoomEndTime);
    view->rewardsBoomTimeLabel->setText(leftTimeText(left));
    if (left > 0) return;
    showBonus(false);
    // Back to 0, so the bonus is hidden once and later ticks do nothing.
    rewardsBoomEndTime = 0;
}

void CollectActivityIntroduceController::onClickRewardImage() {
    const Shared<CollectItem> section = _activity ? _activity->getCurrentSectionItem() : nullptr;
    // A missing section or item becomes None, which matches no type below, so section->item is
    // read only when it exists.
    const ItemType type = section && section->item ? section->item->itemType : ItemType::None;
    if (type == ItemType::Box || type == ItemType::WildCard || type == ItemType::ItemToActivity)
        RewardTipController::createAndPopup(Items{section->item}, view->rewardIcon->object().worldPosition(),
                                            0.3f);
}

void CollectActivityRuleController::createAndPopup(const ActivityBase& activity, Vec3 position) {
    UIManager::Instance().Open<CollectActivityRuleController>(activity, position);
}

void CollectActivityRuleController::Open(const ActivityBase& activity, Vec3 position) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    const float board = infoBoard->show(activity);
    if (board == 0) return delayClose();
    // The root is 60 higher than the board, so a board of 200 gives 260.
    rootNode->setSize({rootNode->size().x, board + 60});
    standAt(position + Vec3(0, 0.2f, 0));
}
