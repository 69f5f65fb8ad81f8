/*
 * Gives a prize for each island finished while the event runs. The event parses the prize from its
 * config, and a tap on its icon opens an introduction that lists the items. The check on a new
 * island takes the reward from CheckManager instead of the config and presents it in the
 * completion popup, or flies it in directly when the event or the popup is not to be had.
 */
#include "game/activities/island_prizes/island_master_activity.h"

#include "game/activities/activity_screens.h"
#include "game/activities/small_event_holders.h"
#include "game/content/res_manager.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/reward.h"
#include "game/flow/check_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/rewards/popups/claim_popup.h"
#include "game/ui/locale/locale_manager.h"

class IslandMasterIntroduceController
    : public Introduction<IslandMasterActivity, IslandMasterIntroduceHelper> {
    void refreshUI(View& view, const IslandMasterActivity& master) override;
};

// Presents the prize for a finished island.
class IslandMasterCompleteController : public ClaimPopup {
public:
    void Open(const Items& items);
};

namespace {

constexpr auto masterReason = "island_master";

// A long row shrinks to what the popup holds.
void makeRoomFor(Object& row, const Items& items) {
    // Two items get 190 each, 380 in all, and fit. Four get 150 each, 600 in all, so a row at
    // scale 1 shrinks to 500 / 600, about 0.83. A row that fits keeps the scale it has.
    const float width = (items.size() < 3 ? 190.0f : 150.0f) * static_cast<float>(items.size());
    row.setSize({width, 100});
    if (const float room = 500; width * row.scale().x > room) row.setScale(room / width);
}

}  // namespace

Flow<Then> checkIslandMasterReward(CheckRun&) {
    const Shared<Reward> reward = CheckManager::Instance().takeNewIslandReward();
    const IslandMasterActivity* master = IslandMasterActivity::getIslandMasterActivity();
    if (!reward || reward->items.empty()) co_return Then::GoOn;
    // The check goes on only after the popup has closed, whereas the direct flight below is not
    // waited for.
    if (master) co_await closed(master->openCompletePopup(*reward));
    else EffectManager::Instance().showRewardAnim(reward->items, masterReason);  // it has ended meanwhile
    co_return Then::GoOn;
}

static const ActivityClass<IslandMasterActivity> islandMasterClass{ActivityType::ISLAND_MASTER};
static const PopupCheck masterOnNewIsland{NewIslandCheck::IslandMasterReward, checkIslandMasterReward};

IslandMasterActivity* IslandMasterActivity::getIslandMasterActivity() {
    const auto all = ActivityManager::getAll<IslandMasterActivity>();
    // Should there be several, the first one counts.
    return all.empty() ? nullptr : all.front();
}

Items IslandMasterActivity::getRewardItem() const {
    return islandMasterReward ? islandMasterReward->items : nullptr;
}

Ref<UIBase> IslandMasterActivity::openCompletePopup(const Reward& reward) const {
    const auto popup =
        openActivityScreen<IslandMasterCompleteController>(getViewPath("CompletePopup"), reward.items);
    // Without the popup the prize is still shown, under the same reason that the popup passes on.
    if (!popup) EffectManager::Instance().showRewardAnim(reward.items, masterReason);
    return popup;
}

void IslandMasterActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    islandMasterReward = Reward::Parse(member(config, "islandMasterReward"));
}

void IslandMasterActivity::onEntranceClicked() { introduce<IslandMasterIntroduceController>(*this); }

void IslandMasterIntroduceController::refreshUI(View& view, const IslandMasterActivity& master) {
    view.textLabel1->setText(LocaleManager::L(EnumTextKey::island_master_desc));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_got_it));
    const Items items = master.getRewardItem();
    makeRoomFor(*view.rewardNode, items);
    for (const Shared<Item>& item : items) RewardItemController::createRewardItem(*view.rewardNode, item);
}

void IslandMasterCompleteController::Open(const Items& items) {
    ClaimPopup::Open(masterReason);
    // The items are held before the button is wired, so a tap that reaches collect finds them in
    // place.
    holdPaid({.items = items});
    auto& view = object().getOrAdd<IslandMasterCompleteHelper>();
    view.clickEvent.listen(*this, [this] { collect(); });
    view.textLabel1->setText(LocaleManager::L(EnumTextKey::common_congratulations));
    view.textLabel2->setText(LocaleManager::L(EnumTextKey::island_master_reward_desc));
    view.buttonLabel->setText(LocaleManager::L(EnumTextKey::common_collect));

    makeRoomFor(*view.rewardNode, items);
    for (const Shared<Item>& item : items) {
        auto& cell = RewardItemBigController::createRewardItem(
            *view.rewardNode, item, ResManager::Instance().RewardItemFinalPrefab());
        // This multiplies with the scale of the row: four items in a row shrunk from 1 to 0.83
        // appear at about 0.67 of their size.
        cell.object().setScale({0.8f, 0.8f, 1});
        if (cell.effectLight) cell.effectLight->setScale({0.6f, 0.6f, 1});
    }
}
