#pragma once

#include <map>

#include "game/activities/activity_manager.h"
#include "game/activities/treasure_hunt/treasure_holders.h"
#include "game/ui/ui_popup_base.h"

class TreasureHuntActivity;
class TreasureJarItem;
struct ItemChangeEventParam;
struct S2CHuntTreasure;

// The tomb of the treasure hunt: the jars of one level, and what a hammer finds in them.
class TreasureMainController : public UIPopupBase {
public:
    static Ref<UIBase> createAndPopup(const TreasureHuntActivity& activity);
    void Open(const TreasureHuntActivity& activity);

    void onClickJarItem(int jarIndex);
    void playSound(std::string_view name) const;
    Vec3 landingOf(ItemType type) const;  // the hammers' counter, or the bag

    void Close() override;  // through the doors and the claim, also by the back key

    // The levels, from 0, that the five markers of the strip stand for.
    static std::array<int, 5> levelsShown(int level, int levelCount);

private:
    // The room: treasure_main_controller.cpp
    Flow<> enter();
    Flow<> leave();
    void refreshUI();
    void refreshLabel();
    void refreshLevel();
    TreasureLevelItem* markerOf(int level) const;
    double jarShowAnim();  // answers how long it takes
    void onItemChanged(const ItemChangeEventParam& change);
    void onClickBox() const;

    // A hammer and what it finds: treasure_main_hunt.cpp
    Flow<> hunt(int jarIndex);
    void offerHammers() const;
    void takeReply(int jarIndex, const S2CHuntTreasure& reply);
    Flow<> refreshJar(Ref<TreasureJarItem> jar, Shared<S2CHuntTreasure> reply);
    Flow<> showSmallReward(Shared<Item> item, Vec3 place);
    Flow<> showEmptyJar(Vec3 place);
    Flow<> showLevelPrize(Vec3 place);
    Flow<> goOnAfterPrize(Shared<S2CHuntTreasure> reply);
    void logReward(const char* rewardType) const;

    // Doors, and the way to the next level: treasure_main_levels.cpp
    Flow<> changeSceneAnim(std::function<void()> cover);
    Flow<> changeToNextLevel();
    void showProgressPre();
    Flow<> progressAnim();
    Flow<> passLevel(int level);
    Flow<> showGrandReward(Items grandReward);

    // The first visit: treasure_main_controller.cpp
    void checkGuide();
    void guideClick();
    void guideBigReward();
    void guideGrandPrize();

    Ref<TreasureMainHelper> view;
    ActivityRef<TreasureHuntActivity> _activity;
    std::map<int, Ref<TreasureJarItem>> _jarItems;
    int _levelIndex = 0, _levelCount = 0;  // as the strip shows them
    int _hammerCount = 0;                  // as the label does
    bool _netFlag = false, _guideFlag = false, leaving = false;
};

// 1.1, 0.95, 1: how everything in the tomb appears.
Tween treasurePopIn(Object& node);
