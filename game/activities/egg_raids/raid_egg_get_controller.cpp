/*
 * Shows the egg that a raid turned up and passes it on to the event. Open multiplies the egg by
 * the bet, animates it into view and leaves its kind and number in the activity, from where the
 * entrance icon takes them later. createAndPopup returns when the popup has closed, or at once
 * without an egg.
 */
#include "game/activities/egg_raids/raid_egg_get_controller.h"

#include <algorithm>

#include "game/activities/activity_manager.h"
#include "game/activities/egg_raids/egg_raids_activity.h"
#include "game/analytics/log_manager.h"
#include "game/content/res_manager.h"
#include "game/core/saturate.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(RaidEggGetController);

Flow<> RaidEggGetController::createAndPopup(Shared<Item> egg, int bet) {
    if (egg) co_await closed(UIManager::Instance().Open<RaidEggGetController>(*egg, bet));
}

void RaidEggGetController::Open(const Item& egg, int bet) {
    RewardGridPopup::Open({}, {});
    // A copy, so that the multiplied count doesn't get into the caller's item.
    const auto eggItem = std::make_shared<Item>(egg);
    eggItem->itemCount = saturatedProduct(egg.itemCount, bet);
    holdPaid({.items = std::vector{eggItem}});

    auto& cell = RewardItemBigController::createRewardItem(*nest, eggItem,
                                                           ResManager::Instance().RewardItemFinalPrefab());
    cell.effectLight->setScale(0.7f);
    cell.showEffectLightAnim();
    cell.rewardLabel->object().setPosition({0, -90, 0});
    cell.disableClick();
    Object& node = cell.object();
    node.setScale(0.0f);
    node.setPosition({0, -55, 0});
    // Both sequences wait 0.5 and then take 0.64, so the bouncing and the growing end together.
    Sequence(node)
        .wait(0.5)
        .append(moveYTo(node, 72, 0.16))
        .append(moveYTo(node, -22, 0.16))
        .append(moveYTo(node, 0, 0.32));
    Sequence(node).wait(0.5).append(scaleTo(node, 1.15f, 0.32)).append(scaleTo(node, 1, 0.32));

    if (auto* event = ActivityManager::getOpen<EggRaidsActivity>(ActivityType::EGG_RAIDS)) {
        // The count is wider than an int, so it is cut to the range before the cast: 3000000000
        // becomes 2147483647 instead of a negative number.
        const int count = static_cast<int>(std::clamp<std::int64_t>(eggItem->itemCount, 0, INT32_MAX));
        event->setChangedValue(egg.itemId, count);
        LogManager::Instance().logEggRaidGain(event->getActivityId(), egg.itemId, count);
    }
}
