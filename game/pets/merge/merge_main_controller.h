#pragma once

#include <map>
#include <set>

#include "engine/motion/flow.h"
#include "game/ui/ui_popup_base.h"

class BubbleItemController;
class CountingLabel;
class StarController;
class WeaponItemController;
struct ItemChangeEventParam;
struct mergeErrorParam;
struct mergeNewEquipParam;
struct mergeSpeedUpParam;
struct mergeUpgradeParam;

// The screen of the merge board. `MergeManager` makes every change; the views here follow it.
class MergeMainController : public UIPopupBase {
public:
    static void createAndPopup(std::function<void()> closeCallback = {});
    void Open();
    void Close() override;

    // For its pieces and bubbles
    void OnClickItemFree(WeaponItemController& piece);
    void onClickBubble(BubbleItemController& bubble);

    // For the presentation of a better weapon
    Field<StarController> starCtrl{this, "starCtrl"};
    Field<Image> weaponIcon{this, "weaponIcon"};

    void pointerClick(const Pointer& pointer) override;
    void dragBegin(const Pointer& pointer) override;
    void drag(const Pointer& pointer) override;
    void dragEnd(const Pointer& pointer) override;

private:
    using Tiles = std::vector<int>;
    static constexpr float tileWidth = 90, bubbleInterval = 70;

    Vec2 tileToLocalPos(int tile) const;
    int getTouchIndex(Vec2 screen) const;  // -1 beside the board
    WeaponItemController* viewOn(int tile) const;

    void adaptUI();
    void createGrid();
    void refreshUI();
    WeaponItemController* createWeapon(int tile);
    void createBubbles();
    void refreshTab();
    void showTab(bool ofShovels);
    int weaponOfTab() const;
    void updateUpgradeTime();
    void refreshMapEquipInfo(int tile);
    void addMoveTips(const std::string& text);
    void lockTouchesFor(double duration);

    void onItemChanged(const ItemChangeEventParam& change);
    void onMergeError(const mergeErrorParam& error);
    void onSpeedEnd(const mergeSpeedUpParam& speedUp);
    void onUpgradeEnd(const mergeUpgradeParam& upgrade);
    void onGetNewEquip(const mergeNewEquipParam& offer);
    Flow<> offerWeaponsOfBoard();
    Flow<> presentWeapon(int itemId, std::string equipType, int tile);
    void showUpgradeEffect();
    void onClickTip();
    void onClickStore();

    // Dragging: merge_main_dragging.cpp
    void showMergeAnim(int target);
    void stopMergeAnim(bool force);
    bool moveWeapon(int from, int to);
    void mergeWeapons(const Tiles& group);

    // The tutorial: merge_main_guide.cpp
    struct GuidedMerge {
        int from, to;           // what the hand shows
        int first, last;        // the tiles that take the piece
        std::string_view done;  // for the log
    };
    void CheckGuideMerge();
    void CheckGuideMerge5();
    void CheckGuideNewEquip();
    void showGuidedDrag(const GuidedMerge& merge);
    void CheckEndGuideMerge();

    Field<Object> closeBtnRect{this, "closeBtnRect"};
    Field<Object> CentralNode{this, "CentralNode"};
    Field<Object> contentNode{this, "contentNode"};
    Field<Object> backGroundLayer{this, "backGroundLayer"};
    Field<Object> dragLayer{this, "dragLayer"};
    Field<Object> guideMergeObj{this, "guideMergeObj"};
    Field<Object> bubbleNode{this, "bubbleNode"};
    Field<Object> hintNode{this, "hintNode"};  // in the row of the bubbles, while there is none
    Field<Object> btnInfoTransform{this, "btnInfoTransform"};
    Field<Object> starIcon{this, "starIcon"};
    Fields<Object> tabBtns{this, "tabBtns"};  // both as chosen, then both as not chosen
    Field<Text> tipLabel{this, "tipLabel"};
    Field<Text> levelLabel{this, "levelLabel"};
    Field<Text> currentLabel{this, "currentLabel"};
    Field<Text> nextLabel{this, "nextLabel"};
    Field<CountingLabel> gemLabel{this, "gemLabel"};
    Setting<Ref<Atlas>> mergeAtlas{this, "mergeAtlas"};
    Setting<Ref<Template>> weaponItemPrefab{this, "weaponItemPrefab"};
    Setting<Ref<Template>> bubbleItemPrefab{this, "bubbleItemPrefab"};
    Action cannonTab{this, "onClickTabCannon", [this] { showTab(false); }};
    Action shovelTab{this, "onClickTabShovel", [this] { showTab(true); }};
    Action weaponTip{this, "onClickTip", [this] { onClickTip(); }};
    Action store{this, "onClickStore", [this] { onClickStore(); }};
    Action info{this, "onClickInfo", [this] { onClickInfo(); }};
    void onClickInfo();

    std::map<int, Ref<WeaponItemController>> weaponDic;  // by tile
    std::vector<Ref<Image>> flashItems;                  // one for each tile
    std::vector<Ref<BubbleItemController>> bubbleList;
    std::set<int64_t> upgradeDic;  // the guids whose finish is asked for

    int dragFrom = -1;        // the tile of the piece under the finger
    int mergeAnimIndex = -1;  // and the one that it is over
    Tiles previewed;
    std::optional<GuidedMerge> guidedMerge;
};
