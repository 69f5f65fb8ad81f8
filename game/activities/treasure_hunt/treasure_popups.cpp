/*
 * Shows the treasure hunt's prizes, tip and rules, and claims its bag. A static creator hands its
 * arguments to a screen, whose Open() prepares it from the items or the activity. The two prize
 * popups run timed flows: a flag drops clicks that come too early or twice, the items appear, and
 * they fly off to a place the caller gave before the popup closes. Those flights are only for
 * show; claimBag() is what asks the server and passes on the records it answers with.
 */
#include "game/activities/treasure_hunt/treasure_popups.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/activity_claim.h"
#include "game/activities/activity_screens.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/treasure_hunt/treasure_main_controller.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/res_manager.h"
#include "game/net/messages/collection.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(TreasureFinalBoxController);
REGISTER_COMPONENT(TreasureHuntRewardController);

// The prize of a level

Ref<UIBase> TreasureSectionRewardPopController::createAndPopup(const std::string& path, const Items& items,
                                                               TreasureMainController& controller) {
    return openActivityScreen<TreasureSectionRewardPopController>(path, items, controller);
}

void TreasureSectionRewardPopController::Open(const Items& items, TreasureMainController& controller) {
    backAlpha = 210;
    UIPopupBase::Open();
    _controller = controller;
    view = object().getOrAdd<TreasureRewardPopHelper>();
    view->closeEvent.listen(*this, [this] { onClose(); });
    view->tipLabel->setActive(false);
    for (const Shared<Item>& item : items) {
        auto& cell = RewardItemBigController::createRewardItem(
            *view->rewardNode, item, ResManager::Instance().RewardItemFinalPrefab());
        // Scale zero keeps the cell out of sight until present() pops it in after the burst.
        cell.object().setScale(0.0f);
        cell.showEffectLightAnim();
        cell.disableClick();
        rewardList.push_back(cell);
    }
    run(*this, present());
}

// The two waits make 2.1 seconds (1.35 and 0.75) after the tip has popped in. Only then does
// _clickFlag let onClose() act.
Flow<> TreasureSectionRewardPopController::present() {
    _controller->playSound("big_reward");
    co_await treasurePopIn(*view->tipNode);
    view->animator->play("burst");
    co_await seconds(1.35);
    // Not awaited, so the cells pop in together while the flow goes on to its next wait.
    for (const auto& cell : rewardList) treasurePopIn(cell->object());
    co_await seconds(0.75);
    view->tipLabel->setActive(true);
    _clickFlag = true;
}

void TreasureSectionRewardPopController::onClose() {
    // Taking the flag lets a single click through: the close event does nothing before present()
    // has ended, nor when it comes again during the flight.
    if (!std::exchange(_clickFlag, false)) return;
    view->tipLabel->setActive(false);
    for (const auto& cell : rewardList) {
        Object& node = cell->object();
        node.setParent(&object(), Keep::World);  // out of its row
        // Without a controller there is no landing place, and the item just shrinks where it
        // stands.
        if (_controller) worldMoveTo(node, _controller->landingOf(cell->getItemType()), 0.5);
        scaleTo(node, 0.3f, 0.5).onDone([&node] { node.setActive(false); });
    }
    // Outlasts the half-second flight by 0.1, so the popup does not close with items still in the
    // air.
    after(*this, 0.6, [this] { Close(); });
}

// The tip and the rules

void TreasureTipController::createAndPopup(const TreasureHuntActivity& activity, Vec3 position) {
    openActivityScreen<TreasureTipController>(activity.getViewPath("TipPop"), activity, position);
}

void TreasureTipController::Open(const TreasureHuntActivity& activity, Vec3 position) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt({position.x, position.y - 0.6f, 0});
    for (const Shared<Item>& item : activity.getFinalRewards())
        RewardItemController::createRewardItem(*object().getOrAdd<TreasureTipHelper>().rewardNode, item,
                                               true);
}

void TreasureIntroduceController::createAndPopup(const TreasureHuntActivity& activity) {
    openActivityScreen<TreasureIntroduceController>(activity.getIntroducePath(), activity);
}

void TreasureIntroduceController::Open(const TreasureHuntActivity& activity) {
    backAlpha = 210;
    UIPopupBase::Open();
    auto& view = object().getOrAdd<TreasureIntroduceHelper>();
    view.closeEvent.listen(*this, [this] { Close(); });

    // The key that ranks a row, and another that shows it too.
    constexpr std::pair<const char*, const char*> keys[] = {{"attackBet", "attackBlockBet"},
                                                            {"raidBet", "raidPerfectBet"},
                                                            {"slot3Symbol", ""},
                                                            {"freeSpins", ""}};
    const Json payout = activity.getCollectPayout();
    std::vector<std::pair<int, std::size_t>> shown;  // payout and row
    for (std::size_t row = 0; row < std::size(keys); ++row) {
        // Either key shows the row, but only the first decides its rank below.
        view.rows[row].setActive(payout.contains(keys[row].first) || payout.contains(keys[row].second));
        if (view.rows[row].isActive()) shown.emplace_back(as<int>(member(payout, keys[row].first)), row);
    }
    // Hides the line of the lowest row on show. This must come before the sort, after which back()
    // would be the row with the highest payout instead.
    if (!shown.empty()) view.lines[shown.back().second].setActive(false);

    // Sorts by payout, lowest first, and equal payouts by row. With attackBet 5, raidBet 3 and
    // slot3Symbol 10, the raid gets rank 1 and a bar of 0.2, the attack rank 2 and 0.4, the slot
    // rank 3 and 0.6.
    std::ranges::sort(shown);
    int rank = 0;
    for (const auto& [bet, row] : shown) {
        // Such a row stays visible and counts for the height, but takes no rank and keeps the
        // label and bar it has.
        if (bet <= 0) continue;
        view.labels[row].setText(LocaleManager::L(fmt::format("treasurehunt_rule{}", ++rank)));
        view.bars[row].setFill(0.2f * static_cast<float>(rank));
    }
    // 80 for each visible row: three rows give 240, so the rule node is 310 high and the root
    // 1000.
    const float height = 80 * static_cast<float>(shown.size());
    view.ruleNode->setSize({500, height + 70});
    view.rootNode->setSize({628, height + 760});
}

// The grand chest

Ref<UIBase> TreasureFinalBoxController::createAndpopup(const std::string& path, Vec3 bag,
                                                       const Items& items) {
    return openActivityScreen<TreasureFinalBoxController>(path, items, bag);
}

void TreasureFinalBoxController::Open(const Items& items, Vec3 bag) {
    logicCanCloseFlag = false;
    backAlpha = 210;
    UIPopupBase::Open();
    _items = items;
    _flyPos = bag;
    AudioManager::Instance().playEffectSound("card_chest_appear");
}

void TreasureFinalBoxController::OnClick() {
    // The order of the tests matters: a tap while animPlaying is set does not use up `opened`, so
    // a later tap can still open the chest.
    if (!animPlaying && !std::exchange(opened, true)) run(*this, DropAndOpen());
}

Flow<> TreasureFinalBoxController::DropAndOpen() {
    tapText->setActive(false);
    chest->setTrigger("drop");
    co_await worldMoveTo(chest->object(), dropTo->worldPosition(), 0.33).ease(Ease::InCubic);
    AudioManager::Instance().playEffectSound("card_chest_open");
    chest->setTrigger("open");
    co_await seconds(0.5);
    co_await ShowItems();
    Close();
}

Flow<> TreasureFinalBoxController::ShowItems() {
    // The row takes at most mostInRow items, the first ones in the list. An empty list shows
    // nothing, yet the flow still runs through its two closing waits.
    const int count = std::min(static_cast<int>(_items.size()), RewardGrid::mostInRow);
    const float scale = RewardGrid::rowScale(count);
    for (int i = 0; i < count; ++i) {
        if (i > 0) co_await seconds(0.15);
        Object& node = RewardItemBigController::createRewardItem(*contentNode, _items[i]).object();
        node.setScale(0.0f);
        // Starts in the chest, by world position, while the target below is a slot local to
        // contentNode. Item i leaves 0.15 * i seconds after the first, so flights overlap.
        node.setWorldPosition(chest->object().worldPosition());
        AudioManager::Instance().playEffectSound("card_fly");
        scaleTo(node, scale, 0.5).ease(Ease::InOutSine);
        moveTo(node, {RewardGrid::rowX(i, count), 0, 0}, 0.5).ease(Ease::InOutSine);
    }
    // Counted from the last launch, whose flight takes 0.5, so the full row rests for about a
    // second.
    co_await seconds(1.5);
    for (Object* node : contentNode->children()) {
        worldMoveTo(*node, _flyPos, 0.5);
        scaleTo(*node, 0.1f, 0.5);
    }
    // Covers the flight to the bag, which is not awaited; DropAndOpen() closes the popup right
    // after.
    co_await seconds(0.6);
}

// The bag

void TreasureHuntRewardController::createAndPopup(int activityId, const Items& items,
                                                  std::function<void()> callback, std::string reason) {
    // If the screen does not open, the callback runs here, so whoever waits for it is not left
    // hanging. An empty callback is allowed.
    if (!UIManager::Instance().Open<TreasureHuntRewardController>(activityId, items, callback, reason) &&
        callback)
        callback();
}

// Static, and given the id by value in claim(), so the request needs nothing of the popup while it
// waits for the server.
Flow<Claim> TreasureHuntRewardController::claimBag(int activityId) {
    C2SClaimTreasure ask;
    ask.activityId = activityId;
    const RequestOptions options{.spinner = Spinner::WhenSlow};
    const auto answer = co_await request<S2CClaimTreasure>(ask, options);
    // Success takes the records over, and a refusal is logged with its error code. When there is
    // no answer at all, nothing is logged; the returned Claim is made from the answer in each
    // case.
    if (answer.succeeded()) ActivityClaim::takeRecords(activityId, answer->activityData, {});
    else if (answer)
        LogManager::Instance().logError(fmt::format("{}_{}", ErrorLogType::ACTIVITY_ERROR, activityId),
                                        fmt::format("claim : {}", answer->errorCode));
    co_return Claim::of(answer);
}
