#include "game/hud/level_up_box_controller.h"

#include "engine/widgets/animator.h"
#include "game/content/audio_manager.h"
#include "game/data/records/reward.h"
#include "game/data/table_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(LevelUpBoxController);

namespace {

// How one to five items stand over the chest.
struct ItemRow {
    std::array<float, 5> x;
    float scale;
};
constexpr ItemRow itemRows[] = {{{0}, 0.7f},
                                {{-120, 120}, 0.7f},
                                {{-200, 0, 200}, 0.7f},
                                {{-200, -66, 66, 200}, 0.6f},
                                {{-200, -100, 0, 100, 200}, 0.45f}};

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
    if (Animator* lid = _currChest ? _currChest->get<Animator>() : nullptr) lid->setTrigger("open");
    co_await seconds(0.5);

    std::vector<Shared<Item>> items;
    if (reward) items.assign(reward->items.begin(), reward->items.end());
    std::erase(items, nullptr);
    items.resize(std::min(items.size(), std::size(itemRows)));

    Tween last;
    for (std::size_t i = 0; i < items.size(); ++i) {
        const ItemRow& row = itemRows[items.size() - 1];
        Object& cell = RewardItemBigController::createRewardItem(*otherContentNode, items[i]).object();
        cell.setPosition({row.x[i], 0, 0});
        last = popUpAndVanish(cell, row.scale, i * 0.25);
    }
    co_await last;
    Close();
}

void LevelUpBoxController::Close() {
    const auto callback = std::exchange(_closeCallback, {});
    UIPanelBase::Close();
    if (callback) callback();
}
