/*
 * Declares the panel that ties the quest and its scene controller to the bar's labels and icons.
 * The panel holds references to both for its whole stay, and its two actions lead the named clicks
 * to private methods.
 */
#pragma once

#include <map>

#include "engine/widgets/widgets.h"
#include "game/activities/activity_manager.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/ui/ui_base.h"

class ZezizoSceneController;

// The top bar of the quest's scene: coins, the time left, the badge against raids, and the offers' icons.
class ZezizoQuestTopController : public UIPanelBase {
public:
    static Ref<ZezizoQuestTopController> createAndPop(const ZezizoQuestActivity& activity,
                                                      ZezizoSceneController& scene);
    void Open(const ZezizoQuestActivity& activity, ZezizoSceneController& scene);
    void Close() override;

    void refreshRaidProtect();

    Field<Object> btnInfo{this, "btnInfo"};

    void update(float seconds) override;

private:
    void refreshTime();
    void createPackIcon();
    void createActivityIcon();
    void onClose();
    void onClickInfo();

    Field<Object> rechargeNode{this, "rechargeNode"};
    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> raidProtectNode{this, "raidProtectNode"};
    Action closeAction{this, "onClose", [this] { onClose(); }};
    Action infoAction{this, "onClickInfo", [this] { onClickInfo(); }};

    ActivityRef<ZezizoQuestActivity> quest;
    Ref<ZezizoSceneController> controller;
    Ref<UIBase> achievementPackIcon;
    // Keyed by the activity's id, with one icon at most for each. An entry may be null when no
    // icon could be made.
    std::map<int, Ref<ActivityEntranceBase>> activityIconDic;
    // Goes from false to true once and is not reset, so a panel asks for the scene switch a single
    // time.
    bool isLeaving = false;
};
