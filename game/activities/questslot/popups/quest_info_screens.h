#pragma once

#include "game/activities/activity_screens.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/flow/daily_wheel/wheel_coins.h"
#include "game/ui/ui_tips_base.h"

// The screens that come with the quest and only show something. Each is none when its template is missing.

// The poster, whose button enters the scene.
class ZezizoIntroduceController : public IntroductionBase {
public:
    static void createAndPopup(const ZezizoQuestActivity& activity);
    void Open(const ZezizoQuestActivity& activity);

private:
    void onClick() override;

    Field<Text> timeLabel{this, "timeLabel"};
    Field<Text> tipsLabel1{this, "tipsLabel1"};
    Event<> clickEvent{this, "onClick"};
    Event<> closeEvent{this, "onClose"};

    ActivityRef<> quest;
};

// Three pages: how the quest goes, what the symbols pay, and the wheel and the protection.
class ZezizoQuestPayTableController : public UIPopupBase {
public:
    static Ref<ZezizoQuestPayTableController> createAndPopup(const ZezizoQuestActivity& activity);
    void Open(const ZezizoQuestActivity& activity);

private:
    void listPayouts(const ZezizoQuestActivity& activity);
    void showPage(int page);

    Fields<Object> infoNodeList{this, "infoNodeList"};
    Field<Object> leftBtn{this, "leftBtn"};
    Field<Object> rightBtn{this, "rightBtn"};
    Field<Object> payRows{this, "payRows"};
    Setting<Ref<Template>> rowView{this, "rowView"};
    Action onLeft{this, "onClickLeft", [this] { showPage(infoType - 1); }};
    Action onRight{this, "onClickRight", [this] { showPage(infoType + 1); }};

    int infoType = 1;
};

// A banner, fireworks and a wave of coins, during which nothing takes a touch.
class ZezizoQuestBigWinController : public UITipsBase {
public:
    static Ref<ZezizoQuestBigWinController> createAndPopup(const ZezizoQuestActivity& activity);
    void Open();

private:
    Flow<> celebrate();

    Field<WheelCoins> effectNode{this, "effectNode"};
    Field<Object> fireworksNode{this, "fireworksNode"};
    Field<Object> bigWinImage{this, "bigWinImage"};
    Field<Group> lights{this, "lights"};
};
