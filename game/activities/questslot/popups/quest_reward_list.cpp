/*
 * Lays out a quest's stages as passed, current and coming ones, and opens small tips beside a
 * given position. Open fills the list from the activity and keeps a reference to it, because later
 * taps and the tutorial read the quest again. Once the list has been shown, ShowOver may start the
 * tutorial, which leads from the last reward to a stage and ends in the handler that a tap on a
 * stage uses. The two tips open when none of their kind is up, and close by themselves.
 */
#include "game/activities/questslot/popups/quest_reward_list.h"

#include "game/activities/activity_screens.h"
#include "game/cards/opening/single_card_popups.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(ZezizoStageView);
REGISTER_COMPONENT(ZezizoRewardListController);
REGISTER_COMPONENT(ZezizoQuestRewardTipController);
REGISTER_COMPONENT(ZezizoHighBetController);

void ZezizoStageView::show(const ZezizoQuestActivity& activity, int index) {
    const int current = activity.getQuestIndex();
    // The index must lie within the quest's stages; Open checks that before it calls this. At
    // quest index 2, stages 0 and 1 are passed, 2 is current and 3 gets "stage_unlock".
    const QuestItem& item = *activity.getQuestItemList()[index];
    stage->setSprite(activity.getOwnSprite(index == current  ? "stage_current"
                                           : index < current ? "stage_passed"
                                                             : "stage_unlock"));
    numberLabel->setText(std::to_string(index + 1));
    // Passed stages lose their gift box, which matches onShowRewardDetail ignoring taps on them.
    slot->setActive(index >= current);
    giftIcon->setSprite(activity.getGiftBoxSprite(index));
    goldenCard->setActive(item.holds(ItemType::RandomCard) || item.holds(ItemType::DynamicCard));
}

Ref<ZezizoRewardListController> ZezizoRewardListController::createAndPopup(
    const ZezizoQuestActivity& activity) {
    return openActivityScreen<ZezizoRewardListController>(activity.getRewardListPrefab(), activity);
}

void ZezizoRewardListController::Open(const ZezizoQuestActivity& activity) {
    quest = activity;
    const auto& stages = activity.getQuestItemList();
    // back() must not be called on an empty list, hence the empty Items. Each turn overwrites
    // lastGrandPrize, so the last reward of the last stage remains as the tutorial's target, or
    // null when there is none.
    for (const auto& item : stages.empty() ? Items() : stages.back()->rewardList)
        lastGrandPrize = RewardItemController::createRewardItem(*rewardNode, item);
    for (int i = 0; i < std::ssize(stageList); ++i) {
        // Views beyond the number of stages are hidden and not filled. They still get a listener,
        // so the handler checks the index itself.
        stageList[i].object().setActive(i < std::ssize(stages));
        if (i < std::ssize(stages)) stageList[i].show(activity, i);
        stageList[i].clickEvent.listen(*this, [this, i] { onShowRewardDetail(i); });
    }
    for (int i = 0; i < std::ssize(passLineList); ++i)
        passLineList[i].setActive(i < activity.getQuestIndex());
    UIPopupBase::Open();
}

void ZezizoRewardListController::ShowOver() {
    UIPopupBase::ShowOver();
    if (lastGrandPrize && !GuideUtil::IsGuideFinished(GuideStep::ZezizoReward)) run(*this, guideGrandPrize());
}

void ZezizoRewardListController::onShowRewardDetail(int index) {
    // The quest is tested first because the reference can be empty by the time of a tap.
    if (!quest || index < quest->getQuestIndex() || index >= std::ssize(quest->getQuestItemList())) return;
    ZezizoQuestRewardTipController::createAndPopup(quest->getQuestItemList()[index]->rewardList,
                                                   stageList[index].slot->worldPosition());
}

Flow<> ZezizoRewardListController::guideGrandPrize() {
    UIGuider& guide = UIGuider::Instance();
    const GuideStyle hand{.pointer = GuidePointer::Hand, .scale = 0.7f};
    // The callbacks hold copies of these, and setting a copy wakes the co_await on the original.
    const Later<bool> prizeTapped, cardSeen, stageTapped;
    guide.GuideCircle({lastGrandPrize->object(), Vec2(150)}, hand, [prizeTapped] { prizeTapped.set(true); });
    co_await prizeTapped;
    guide.Hide();
    if (lastGrandPrize->getItemType() != ItemType::DynamicCard) co_return lastGrandPrize->onClickInfo();
    DynamicCardShowController::createAndPopup([cardSeen] { cardSeen.set(true); }, 0);
    co_await cardSeen;

    if (!quest) co_return guide.Hide();
    // The quest index equals the number of stages once all are done. With ten views and index 10,
    // this takes view 9 instead of reading past the end.
    const int next = std::min(quest->getQuestIndex(), static_cast<int>(std::ssize(stageList)) - 1);
    const GuideTip tip{.text = LocaleManager::L(EnumTextKey::skerrin_quest_guide_4), .above = 1.5f};
    guide.GuideWithTip({*stageList[next].slot, Vec2(120)}, tip, hand,
                       [stageTapped] { stageTapped.set(true); });
    co_await stageTapped;
    GuideUtil::SetGuideFinished(GuideStep::ZezizoReward);
    guide.Hide();
    onShowRewardDetail(next);
}

void ZezizoQuestRewardTipController::createAndPopup(const Items& items, Vec3 fromPos) {
    UIManager& ui = UIManager::Instance();
    if (!ui.FindUI<ZezizoQuestRewardTipController>()) ui.Open<ZezizoQuestRewardTipController>(items, fromPos);
}

void ZezizoQuestRewardTipController::Open(const Items& items, Vec3 fromPos) {
    for (const auto& item : items) RewardItemController::createRewardItem(*rewardNode, item);
    // Three items give a width of 40 + 300 = 340; an empty list still gets 140, as for one item.
    OpenBeside(fromPos, 0.5f, {40 + 100 * std::max<std::size_t>(items.size(), 1), 146});
    after(*this, 3, [this] { Close(); });
}

void ZezizoHighBetController::createAndPopup(Vec3 fromPos) {
    UIManager& ui = UIManager::Instance();
    if (!ui.FindUI<ZezizoHighBetController>()) ui.Open<ZezizoHighBetController>(fromPos);
}

void ZezizoHighBetController::Open(Vec3 fromPos) {
    OpenBeside(fromPos, 0.5f, {330, 90});
    after(*this, 1.5, [this] { Close(); });
}
