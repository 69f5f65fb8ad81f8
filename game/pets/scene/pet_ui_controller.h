/*
 * Declares the scene that puts one pet full size in front and its neighbours at half size beside
 * it. A tap comes in through an Action, which calls a plain handler or starts a Flow; the
 * handlers, animations and tutorial steps are members of one class, so they work on the same
 * state. petShowId says which pet is in front, and the placing, the scaling and the tutorial go by
 * it. AnimFlag and netFlag tell whether something is still going on.
 */
#pragma once

#include "engine/motion/flow.h"
#include "engine/widgets/widgets.h"
#include "game/data/records/item_type.h"
#include "game/data/records/pet.h"
#include "game/ui/ui_base.h"

// These types appear below just inside Field, Ref or references, so their headers are left to the
// sources that use their members.
class CardPackItem;
class ExperienceBar;
class LevelUpShow;
class PetCellItemController;
class StarController;
struct ItemChangeEventParam;
struct SwipingScreenEventParam;

// The screen of the pets: three side by side and one in front, which is hatched, fed and taken into battle here.
class PetUIController : public UISceneBase {
public:
    void Open();
    // Looks at AnimFlag alone: a request that still waits for its answer makes isBusy true but
    // doesn't hold the player in the scene by this test.
    bool canLeaveScene() const { return !AnimFlag; }
    void onHatchEgg(int petId);

    // Public, unlike netFlag. Setting it is enough to make isBusy true and canLeaveScene false at
    // once, so whoever sets it must also clear it.
    bool AnimFlag = false;  // something is being shown, and the player waits for its end

    void update(float) override;
    void destroyed() override;

private:
    static constexpr float CellGap = 335, otherPetScale = 0.5f;

    bool isBusy() const { return AnimFlag || netFlag; }
    // Pet ids count from 1 and the vector from 0, so pet 1 is petCells[0]. There is no range
    // check: the cells must exist and petShowId must lie between 1 and their number.
    PetCellItemController& frontCell() const { return *petCells[petShowId - 1]; }
    // The place is relative to the pet in front. With petShowId 2, pet 1 stands at -335, pet 2 at
    // 0 and pet 3 at 335, so a change of petShowId gives new places to the whole row.
    Vec3 placeOfCell(int petId) const { return {(petId - petShowId) * CellGap, 0, 0}; }
    float scaleOfCell(int petId) const { return petId == petShowId ? 1 : otherPetScale; }

    // What it shows
    void fitToScreen();
    void initPetList();
    void refreshPetInfo();
    void refreshArrows();
    void showSkill();
    void showHowToHatch();
    void refreshBtns();
    void refreshTime();
    void refreshFreeFood();
    std::int64_t secondsToFreeFood() const;
    void onItemChanged(const ItemChangeEventParam& change);

    // What the player does: pet_ui_actions.cpp
    void onClickFreeFood();
    // Also called by the tutorial once its tip is tapped, so a guided feeding takes the same way
    // through eat as a tap on the button.
    void onClickFood() { eat(ItemType::PetFoodComm); }
    void onClickExp() { eat(ItemType::PetExp); }
    void eat(ItemType foodType);
    Flow<> feed(ItemType foodType);
    void gotoStore(ItemType foodType);
    void onClickAdd();
    Flow<> onSelect();
    Flow<> hatch();
    Flow<> onClickCollect();
    Flow<> changePet(int step);
    void onSwiped(const SwipingScreenEventParam& swipe);
    Flow<> onClickInfo();
    void onClickBack();

    // How it moves: pet_ui_animations.cpp
    Flow<> showEatFoodAnim(ItemType foodType);
    Flow<> showEatExpAnim();
    Flow<> progressAnim(int diffStar);
    Flow<> showPetActiveAnim();
    Flow<> showUnlockAnim();
    Flow<> petChangeAnim();

    // The tutorial: pet_ui_guide.cpp. A step that shows says so.
    struct Tip;
    // The result is set when the tip is tapped, so a flow can co_await it. Tip is defined in the
    // tutorial's source, and other sources can't build one.
    Later<bool> showTip(const Tip& tip);
    void guideEgg();
    Flow<> guideFood();
    // True means that a tutorial flow was started, not that it has ended; false means that nothing
    // was started.
    bool guideAfterFeeding(ItemType foodType);
    Flow<> guideSkillAndExp();
    Flow<> guideLevelAndInfo();

    Field<Object> stage{this, "stage"};
    Field<Object> petNode{this, "petNode"};
    Field<Object> animLayer{this, "animLayer"};
    Field<Object> leftNode{this, "leftNode"}, rightNode{this, "rightNode"};
    Field<Object> topLeftNode{this, "topLeftNode"}, topRightNode{this, "topRightNode"},
        bottomNode{this, "bottomNode"};
    Field<Object> selectNode{this, "selectNode"}, selectedNode{this, "selectedNode"},
        hungryNode{this, "hungryNode"};
    Field<Text> nameLabel{this, "nameLabel"};
    Field<ExperienceBar> expBar{this, "expBar"};
    Field<StarController> starCtrl{this, "starCtrl"};

    Field<Image> skillIcon{this, "skillIcon"};
    Field<Text> skillInfoLabel{this, "skillInfoLabel"}, currentSkillLabel{this, "currentSkillLabel"};
    Field<Text> nextSkillLabel{this, "nextSkillLabel"}, starLabel{this, "starLabel"},
        skillCDLabel{this, "skillCDLabel"};
    Field<Object> starNode{this, "starNode"}, btnInfoNode{this, "btnInfoNode"},
        activeEffectObj{this, "activeEffectObj"};

    Field<Button> btnFoodFree{this, "btnFoodFree"};
    Field<Object> btnFood{this, "btnFood"}, btnExp{this, "btnExp"}, iconAd{this, "iconAd"};
    Field<Image> freeFoodImg{this, "freeFoodImg"};
    Field<Object> foodImage{this, "foodImage"}, expImage{this, "expImage"};
    Field<Text> petFoodFreeLabel{this, "petFoodFreeLabel"}, petFoodLabel{this, "petFoodLabel"};
    Field<Text> expEnergyLabel{this, "expEnergyLabel"};

    Field<Object> lockNode{this, "lockNode"};
    Field<CardPackItem> cardPackItem{this, "cardPackItem"};
    Field<Text> lockLabel{this, "lockLabel"}, nameUnlockLabel{this, "nameUnlockLabel"};
    Field<Object> congratulationNode{this, "congratulationNode"}, nameUnlockNode{this, "nameUnlockNode"};
    Field<Object> unlockTipLabel{this, "unlockTipLabel"}, collectNode{this, "collectNode"};
    Field<LevelUpShow> levelUp{this, "levelUp"};

    Setting<Ref<Template>> petCellPrefab{this, "petCellPrefab"};
    Setting<Ref<Template>> petFlyFoodPrefab{this, "petFlyFoodPrefab"},
        petFlyExpPrefab{this, "petFlyExpPrefab"};
    Setting<Ref<Template>> petEatFoodPrefab{this, "petEatFoodPrefab"},
        petLvUpEffectPrefab{this, "petLvUpEffectPrefab"};

    // The lambda decides what a tap does, not the text beside it. Handlers that return a Flow go
    // through run with this scene as the owner; the plain ones are called directly.
    Action backTap{this, "onClickBack", [this] { onClickBack(); }};
    Action freeFoodTap{this, "onClickFreeFood", [this] { onClickFreeFood(); }};
    Action foodTap{this, "onClickFood", [this] { onClickFood(); }};
    Action expTap{this, "onClickExp", [this] { onClickExp(); }};
    Action addTap{this, "onClickAdd", [this] { onClickAdd(); }};
    Action infoTap{this, "onClickInfo", [this] { run(*this, onClickInfo()); }};
    Action selectTap{this, "onSelect", [this] { run(*this, onSelect()); }};
    // Lower ids stand to the left by placeOfCell, hence -1 for this arrow and +1 for the other.
    Action leftTap{this, "onClickLeft", [this] { run(*this, changePet(-1)); }};
    Action rightTap{this, "onClickRright", [this] { run(*this, changePet(1)); }};
    Action collectTap{this, "onClickCollect", [this] { run(*this, onClickCollect()); }};

    // In the order of the pet ids, because frontCell finds a cell by its id less one.
    std::vector<Ref<PetCellItemController>> petCells;
    int petShowId = 1;
    // 0 fits no pet, since the ids start at 1, and so stands for no such egg.
    int hatchPetId = 0;       // the egg that must be hatched before anything else
    Shared<PetInfo> petInfo;  // of the pet in front, as it is shown
    bool netFlag = false;     // a request waits for its answer
    bool onceFlag = false;    // the player has asked to leave
};
