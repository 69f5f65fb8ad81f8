/*
 * Declares the screen that shows the event's progress and from which levels are started.
 * createAndPop opens it through Open, which has to run before the other methods since it supplies
 * the scene and the activity. The scene then calls enterOver and showRewardAnim, while the pieces
 * in pathList call back for rewards and to start a level.
 */
#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/activities/counting/count_bar.h"
#include "game/activities/save_dog/save_the_dog_activity.h"
#include "game/ui/ui_base.h"

class SaveTheDogPath;
struct ItemChangeEventParam;

// The main screen of save the dog: time, energy, the bar that pays it, the next big prize and the path of stages.
class SaveTheDogMainUIController : public UISceneBase {
public:
    static Ref<SaveTheDogMainUIController> createAndPop(SaveTheDogSceneController& scene,
                                                        const SaveTheDogActivity& event);
    void Open(SaveTheDogSceneController& scene, const SaveTheDogActivity& event);
    void enterOver();

    Shared<Item> getLeveLReward(int level) const;
    // May be null, so SaveTheDogPath tests it before asking for the atlas.
    SaveTheDogActivity* getActivity() const { return activity.get(); }
    void startGame(int level);
    void showRewardAnim(const Items& items, const List<Shared<Reward>>& cardPackRewards);

    void lateUpdate(float) override;  // hides the pieces of the path that are out of view

private:
    void refreshUI();
    void refreshLevel();
    void refreshEnergy(bool anim);
    void refreshBigReward();
    void OnItemChanged(const ItemChangeEventParam& change);
    void onLevelChanged();

    void initPath();
    void refreshViewSize();
    void locateScrollview();
    Object& currentStage() const;

    void refreshProgress(bool anim);
    // Built anew on each call; the count shown last is kept by the activity instead.
    CountBar bar() const { return {*progress, *progressLabel}; }
    // Expects last and end between 0 and max, which refreshProgress ensures by clamping.
    Flow<> fillBar(int last, int end, int max);

    void checkGuide();
    void guideLevel();
    void guideInfo();
    void onClickInfo();
    void onClose();

    Field<Text> energyLabel{this, "energyLabel"};
    Field<ScrollView> scrollView{this, "scrollView"};
    Field<Object> bigPrizeSign{this, "bigPrizeSign"}, rewardNode{this, "rewardNode"};
    Field<Image> progress{this, "progress"};
    Field<Text> countLabel{this, "countLabel"};
    Field<Text> progressLabel{this, "progressLabel"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> infoBtn{this, "infoBtn"};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};
    Action clickClose{this, "onClose", [this] { onClose(); }};

    Ref<SaveTheDogSceneController> saveTheDogSceneController;
    ActivityRef<SaveTheDogActivity> activity;
    // Ranges from 1 to 551, where 551 means that all 550 levels are finished.
    int levelId = 1;  // the first that is not finished
    // The piece at index i starts at level i * 8 + 1, which lets currentStage find a stage by
    // division.
    std::vector<Ref<SaveTheDogPath>> pathList;
    int originEnergy = 0;
};
