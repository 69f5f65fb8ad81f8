/*
 * Puts the voyage into the popup queues, with two checks at login and one on return to the island.
 * Each opens a popup, waits for its answer and tells the queue to go on or to stop. At login a
 * voyage under way is offered for resuming, while the poster is for a player who may still set
 * out. On return the loot is shown and handed over before the end of the voyage is announced.
 */
#include <fmt/format.h>

#include "game/activities/voyage/voyage_popups.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/app/scenes/scene_base.h"
#include "game/core/event_manager.h"
#include "game/flow/bet_popups.h"
#include "game/flow/popup_order.h"
#include "game/rewards/popups/voyage_multi_reward_controller.h"
#include "game/ui/ui_manager.h"

namespace {

Shared<VoyageTreasureActivity> playableVoyage() {
    auto voyage = VoyageTreasureActivity::getVoyageTreasureActivity();
    // Null unless all four conditions hold, so the login checks need only one test.
    return voyage && voyage->isOpen() && voyage->isMeetVersion() && voyage->reachIsland() ? voyage : nullptr;
}

bool isUnderWay(const VoyageTreasureActivity& voyage) {
    return voyage.isItemToActivity() || voyage.hasSetOut();
}

}  // namespace

// Who sets sail skips the queue's end too: it would use the next ticket in the middle of this voyage.
Flow<Then> checkVoyageTreasure(CheckRun&) {
    const auto voyage = playableVoyage();
    if (!voyage || !isUnderWay(*voyage)) co_return Then::GoOn;
    const Later<bool> gaveUp;
    VoyageTreasureArchiveController::createAndPopup(voyage->getArchivePopPath(), voyage,
                                                    [gaveUp](bool answer) { gaveUp.set(answer); });
    // Also true when the popup can't be opened, so the queue isn't held up by a missing view.
    if (co_await gaveUp) co_return Then::GoOn;
    UIManager::Instance().CloseUI<SuperBetShowController>();
    co_return Then::Stop;
}

Flow<Then> checkVOTNormal(CheckRun&) {
    const auto voyage = playableVoyage();
    if (!voyage || voyage->isItemToActivity()) co_return Then::GoOn;
    const Later<bool> staysAshore;
    voyage->showIntroduce([staysAshore](bool answer) { staysAshore.set(answer); });
    // Only a player who really enters the voyage stops the queue. Closing the poster lets the next
    // popup come.
    co_return co_await staysAshore ? Then::GoOn : Then::Stop;
}

Flow<Then> checkVoyageTreasureReward(CheckRun& run) {
    const auto voyage = VoyageTreasureActivity::getVoyageTreasureActivity();
    // Doesn't ask for a playable voyage, as the loot is due even when time ran out at sea.
    if (run.prevSceneType != SceneType::Voyage || !voyage || !isUnderWay(*voyage)) co_return Then::GoOn;
    if (!voyage->getFinalRewards().empty()) {
        const Later<bool> collected;
        VoyageMultiRewardController::createAndPopup(
            Item::copyItems(voyage->getFinalRewards()), voyage->getCardPackRewards(),
            [collected] { collected.set(true); },
            fmt::format("{}_{}", voyage->getActivityName(), voyage->getActivityId()));
        voyage->handOverLoot();
        co_await collected;
    }
    // In this order: a listener may start the next ticket's voyage, which has the same id. One that the player hasn't
    // quit goes on, as long as there is time.
    if (!voyage->isOpen() || voyage->getLeftTime() <= 0) voyage->clearCurrentVoyageTreasure(true);
    EventManager::Instance().TriggerEvent(EventKeys::VoyageOver);
    co_return Then::GoOn;
}

static const PopupCheck runningVoyageAtLogin{LoginCheck::VoyageTreasure, checkVoyageTreasure};
static const PopupCheck newVoyageAtLogin{LoginCheck::VOTNormal, checkVOTNormal};
static const PopupCheck lootOnReturn{ReturnCheck::VoyageTreasureReward, checkVoyageTreasureReward};
