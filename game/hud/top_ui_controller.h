#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "game/hud/counters/card_entry_controller.h"
#include "game/hud/counters/currency_controller.h"
#include "game/hud/counters/equip_entrance_controller.h"
#include "game/hud/counters/island_progress_controller.h"
#include "game/hud/counters/island_shop_entry_controller.h"
#include "game/hud/counters/star_controller.h"
#include "game/store/ads/video_entrances.h"
#include "game/ui/ui_base.h"

class ActivityBase;
class ActivityEntranceBase;
struct ItemChangeEventParam;
struct OpenMenuEventParam;
struct joinActivityParam;

// The bar over the slot, the island and the daily wheel: what the player owns, the ways between the three, the
// entrances of the features, and a column of icons at each edge. Closing only hides it.
class TopUIController : public UIPanelBase {
public:
    static void OpenAndInit();          // each time the player's scene is entered
    static TopUIController* Current();  // hidden or not; none before the first entry

    void Init() override;
    void Refresh();       // counters, shields and entrances
    void RefreshGuide();  // the buttons that a newcomer doesn't have yet
    void refreshIslandRedDot();
    void refreshMenuRedPoint();

    void OnClickMenu();
    void onClickSlotsButton();
    void onClickIslandButton();
    void onClickDailyWheel();
    void OnClickIslandShop();
    void OnIslandMsgRealTime();  // for testers: as if somebody attacked

    // The tutorial
    void GuideSwipeDown();
    void GuideSwipeUp(std::function<void()> onFinish = {});  // calls back when its dialog is confirmed
    bool GuidingSwipeToIsland() const { return _guidingSwipeToIsland; }
    bool DisableClickingIslandShopEntry = false;

    // Shields, and the protection that the island's wheel gives: top_ui_shields.cpp
    void refreshShield();
    void showShieldAnim(int shield, int toSpins);  // ends with "SlotItemAnimEnd"
    void refreshAttackProtect();
    void onClickAttackProtect();

    // The two columns of icons: top_ui_columns.cpp
    void createPackIcon();
    void removeTriggerPack();
    void createActivityIcon(bool fromLogin);
    void updateActivityIconPos();
    void hideActivityStorage();
    bool hasActivityEntrance(int activityId) const;
    bool hasRoutineActivity(int activityType) const;    // one that shows, and that no item has opened
    Vec3 getActivityEntrancePos(int activityId) const;  // in the world; without one, the column's
    void showEdgeNode(bool show, bool anim);            // slides all of the bar in or out

    // Where rewards fly to and tutorials point at
    Field<CurrencyController> currencyController{this, "currencyController"};
    Field<StarController> starCtrl{this, "starCtrl"};
    Field<Image> shieldBack{this, "shieldBack"};
    Field<Object> menuBtnObj{this, "menuBtnObj"};
    Field<IslandShopEntryController> islandShopEntry{this, "islandShopEntry"};
    Field<CardEntryController> cardEntry{this, "cardEntry"};
    Field<EquipEntranceController> equipEntrance{this, "equipEntrance"};
    Field<IslandProgressController> islandProgressController{this, "islandProgressController"};
    Field<VideoSpinEntranceController> videoSpinController{this, "videoSpinController"};
    Field<VideoCoinEntranceController> videoCoinController{this, "videoCoinController"};
    Field<Object> guideSwipeDown{this, "guideSwipeDown"};
    Field<Object> activityNode{this, "activityNode"};
    Setting<Ref<Atlas>> topUIAtlas{this, "topUIAtlas"};

private:
    void EnterScene();
    void RegisterEvents();
    void OnMenuOpen(const OpenMenuEventParam& menu);
    void OnItemChanged(const ItemChangeEventParam& change);
    void OnEnterPlayerIsland();
    void OnExitPlayerIsland();
    void OnEnterDailyWheel();
    void OnExitDailyWheel();
    void OnInitDailyWheel();
    void showWays(bool atSlot);
    void showEntrancesOfSlot();

    void startAttackProtectShow();
    void endAttackProtectShow();
    void refreshTimer();

    void initEdges();
    void stackColumns();
    void onCreateNewActivity();
    void onJoinActivity(const joinActivityParam& joined);
    void addEntrance(const ActivityBase& activity, ActivityEntranceBase& entrance);

    Fields<Image> shieldArr{this, "shieldArr"};
    Field<Object> attackProtectNode{this, "attackProtectNode"};
    Field<Text> attackProtectLabel{this, "attackProtectLabel"};
    Field<Object> guideSwipeUp{this, "guideSwipeUp"};
    Field<Object> buttonGoSlots{this, "buttonGoSlots"};
    Field<Object> buttonGoIsland{this, "buttonGoIsland"};
    Field<Object> buttonGoDailyWheel{this, "buttonGoDailyWheel"};
    Field<Object> rechargeNode{this, "rechargeNode"};
    Field<Object> activityStorage{this, "activityStorage"};
    Fields<Object> EdgeNodeList{this, "EdgeNodeList"};

    Action menuTap{this, "OnClickMenu", [this] { OnClickMenu(); }};
    Action slotsTap{this, "onClickSlotsButton", [this] { onClickSlotsButton(); }};
    Action islandTap{this, "onClickIslandButton", [this] { onClickIslandButton(); }};
    Action wheelTap{this, "onClickDailyWheel", [this] { onClickDailyWheel(); }};
    Action protectionTap{this, "onClickAttackProtect", [this] { onClickAttackProtect(); }};

    bool _guidingSwipeToIsland = false;
    bool shieldAnimFlag = false;
    std::int64_t attackProtectEndTime = 0;  // in the server's time; 0: no protection
    std::map<std::string, Ref<UIBase>> rechargeIconDic;
    std::map<int, Ref<ActivityEntranceBase>> activityIconDic;  // by the id of their event
    std::array<Vec3, 6> edgeIconOriginOffset{};
};
