/*
 * Draws one piece of the path and passes clicks on its stages to the main screen. init runs once
 * for a piece, since it adds click listeners, and ends with refreshPath, which the screen calls
 * again whenever the current level changes.
 */
#include "game/activities/save_dog/screens/save_the_dog_path.h"

#include "game/activities/save_dog/screens/save_the_dog_main_ui_controller.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(SaveTheDogPath);

void SaveTheDogPath::init(SaveTheDogMainUIController& screen, int current, int start, int total) {
    controller = screen;
    startLevel = start;
    totalLevel = total;
    for (int i = 0; i < static_cast<int>(stageList.size()); ++i) {
        stageList[i].object().getOrAdd<Button>().onClick.listen(*this, [this, i] { onClick(i); });
        levelLabelList[i].setText(std::to_string(start + i));
    }
    // With eight stages and 550 levels, the piece from 545 reaches 553 and shows the goal; the one
    // from 537 reaches 545 and doesn't.
    goal->setActive(start + static_cast<int>(stageList.size()) > total);
    UIManager::AddButtonClickSound(object());
    refreshPath(current);
}

void SaveTheDogPath::refreshPath(int current) {
    currentLevel = current;
    const Ref<Atlas> atlas =
        controller->getActivity() ? controller->getActivity()->getActivityAtlas() : nullptr;
    // Hidden first and shown again only if this piece holds the current level. At level 551 no
    // piece shows it.
    marker->setActive(false);
    for (std::size_t i = 0; i < pathLineList.size(); ++i) {
        const int level = startLevel + static_cast<int>(i);
        pathList[i].setActive(level <= totalLevel);
        // The last level gets no line even when passed, as no stage follows it.
        pathLineList[i].setActive(level < current && level < totalLevel);
        // In the last piece this leaves out 551 and 552, whose nodes have just been hidden.
        if (level > totalLevel) continue;
        const char* look = level < current    ? "dog_stage_passed"
                           : level == current ? "dog_stage_current"
                                              : "dog_stage_unlock";
        if (atlas) stageList[i].setSprite(atlas->sprite(look));
        showReward(i, level);
        if (level != current) continue;
        currentStage = static_cast<int>(i);
        marker->setActive(true);
        marker->setWorldPosition(getStage(currentStage).worldPosition());
    }
}

void SaveTheDogPath::showReward(std::size_t index, int level) {
    // A passed stage gets null here, which hides its icon and label below.
    const Shared<Item> item = level >= currentLevel ? controller->getLeveLReward(level) : nullptr;
    rewardImageList[index].object().setActive(item != nullptr);
    rewardLabelList[index].object().setActive(item != nullptr);
    if (!item) return;
    rewardImageList[index].setSprite(UIUtil::getItemSprite(item->itemType, false, item->itemId));
    rewardLabelList[index].setText(UIUtil::getItemCountValue(item->itemType, item->itemCount, item->itemId));
    rewardLabelList[index].setColor(UIUtil::getItemColor(item->itemType));
}

void SaveTheDogPath::onClick(int index) {
    // With a start of 9 and a current level of 12, indexes 0 to 3 react and higher ones do
    // nothing.
    if (controller && currentLevel >= startLevel + index) controller->startGame(startLevel + index);
}
