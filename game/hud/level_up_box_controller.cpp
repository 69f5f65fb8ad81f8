/*
 * Plays the chest of a finished island from opening to closing. The caller opens the panel, picks
 * the chest with setIslandId and then starts the flow with setNewIslandReward. The flow lifts the
 * lid, pops the items up in one row and closes the panel after the last has vanished, and closing
 * runs the callback.
 */
#include "game/hud/level_up_box_controller.h"

#include "engine/widgets/animator.h"
#include "game/content/audio_manager.h"
#include "game/data/records/reward.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(LevelUpBoxController);

namespace {

// Takes 2.55 seconds after the delay, whatever the scale. The cell is set to zero at once, so it
// stays unseen while it waits its turn.
Tween popUpAndVanish(Object& cell, float scale, double delay) {
    cell.setScale(0);
    return Sequence(cell)
        .wait(delay)
        .call([] { AudioManager::Instance().playEffectSound(AudioNames::CardFly); })
        .append(scaleTo(cell, 1.1f * scale, 0.25))
        .append(scaleTo(cell, 0.95f * scale, 0.1))
        .append(scaleTo(cell, scale, 0.1))
        .wait(1.7)
        .append(scaleTo(cell, 1.1f * scale, 0.15))
        .append(scaleTo(cell, 0, 0.25))
        .asTween();
}

}  // namespace

Ref<LevelUpBoxController> LevelUpBoxController::createLevelUpBoxController() {
    return UIManager::Instance().Open<LevelUpBoxController>();
}

void LevelUpBoxController::setIslandId(int islandId) {
    const auto island = TableManager::GetIslandById(islandId);
    // An island that isn't in the table gets the plain chest, like one with reward level 0.
    const bool isRich = island && island->rewardLevel != 0;
    box1->setActive(!isRich);
    box2->setActive(isRich);
    _currChest = isRich ? *box2 : *box1;
}

void LevelUpBoxController::setNewIslandReward(std::shared_ptr<Reward> reward,
                                              std::function<void()> callback) {
    _closeCallback = std::move(callback);
    run(*this, OpenChest(std::move(reward)));
}

Flow<> LevelUpBoxController::OpenChest(std::shared_ptr<Reward> reward) {
    AudioManager::Instance().playEffectSound(AudioNames::CardChestOpen);
    fadeTo(*shade, 0.6f, 0.3);
    // If setIslandId wasn't called there is no chest to animate, and the items appear all the
    // same.
    if (Animator* lid = _currChest ? _currChest->get<Animator>() : nullptr) lid->setTrigger("open");
    co_await seconds(0.5);

    std::vector<Shared<Item>> items;
    // Copies the pointers into a list of its own, so dropping the nulls leaves the reward as it
    // was.
    if (reward) items.assign(reward->items.begin(), reward->items.end());
    std::erase(items, nullptr);
    // Items beyond one full row are not shown.
    const int count = std::min(static_cast<int>(items.size()), RewardGrid::mostInRow);

    Tween last;
    for (int i = 0; i < count; ++i) {
        Object& cell = RewardItemBigController::createRewardItem(*otherContentNode, items[i]).object();
        cell.setPosition({RewardGrid::rowX(i, count), 0, 0});
        // Cells start 0.25 seconds apart and last equally long, so the final one also ends last
        // and is the only one to wait for. With three items it starts at 0.5 and ends at 3.05
        // seconds.
        last = popUpAndVanish(cell, RewardGrid::rowScale(count), i * 0.25);
    }
    co_await last;
    Close();
}

void LevelUpBoxController::Close() {
    // Taken out before closing, so a second Close finds nothing to call and the callback runs
    // once. It is called from a local after the panel has closed, and may thus open the next
    // screen.
    const auto callback = std::exchange(_closeCallback, {});
    UIPanelBase::Close();
    if (callback) callback();
}
