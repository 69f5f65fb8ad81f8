#pragma once

#include "engine/widgets/widgets.h"

class SaveTheDogMainUIController;

// A piece of the path, with eight stages from the bottom up.
class SaveTheDogPath : public Component {
public:
    void init(SaveTheDogMainUIController& screen, int current, int start, int total);
    void refreshPath(int current);
    int getCurrentStageIndex() const {
        return currentStage;
    }  // -1 until the current level has been one of them
    Object& getStage(int index) const { return stageList[index].object(); }
    void onClick(int index);

private:
    void showReward(std::size_t index, int level);

    Fields<Object> pathList{this, "pathList"};
    Fields<Object> pathLineList{this, "pathLineList"};  // the paw prints behind a stage that is passed
    Fields<Image> stageList{this, "stageList"};
    Fields<Text> levelLabelList{this, "levelLabelList"};
    Fields<Image> rewardImageList{this, "rewardImageList"};
    Fields<Text> rewardLabelList{this, "rewardLabelList"};
    Field<Object> goal{this, "goal"};  // at the end of the last piece
    Field<Object> marker{this, "marker"};

    int currentLevel = 0;
    int startLevel = 0;
    int totalLevel = 0;
    Ref<SaveTheDogMainUIController> controller;
    int currentStage = -1;
    Action onClickDog{this, "onClickDog", [this] { onClick(currentStage); }};
};
