#pragma once

#include "game/activities/activity_manager.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/view_holder.h"

class EggRaidsActivity;

// A trade on the meadow. Its eggs are pictures of the template, in the order of its group's kinds.
struct EggRaidsCellHelper : ViewHolder {
    Fields<Text> eggLabelList{this, "eggLabelList"};
    Fields<Image> eggImageList{this, "eggImageList"};
    Field<Text> limitLabel{this, "limitLabel"};
    Field<Button> boxBtn{this, "boxBtn"};
    Field<Image> arrowImage{this, "arrowImage"};
    Signal<int> clickEvent;

    void setIndex(int index) { _index = index; }

private:
    Action onClickBox{this, "onClickBox", [this] { clickEvent(_index); }};
    int _index = 0;
};

struct EggRaidsInfoHelper : ViewHolder {
    Field<Text> timeLabel{this, "timeLabel"};
    Fields<EggRaidsCellHelper> cellHelperList{this, "cellHelperList"};
    Fields<Text> curEggLabelList{this, "curEggLabelList"};
    Field<Object> eggNode{this, "eggNode"}, infoBtn{this, "infoBtn"};
    Event<> closeEvent{this, "onClose"}, infoEvent{this, "onClickInfo"};
};

struct EggRaidsConfirmHelper : ViewHolder {
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Image> boxImage{this, "boxImage"};
    Field<Button> exchangeBtn{this, "exchangeBtn"};
    Field<Text> btnLabel{this, "btnLabel"}, exchangedLabel{this, "exchangedLabel"};
    Event<> closeEvent{this, "onClose"}, exchangeEvent{this, "onExchange"};
};

struct EggRaidsDesHelper : ViewHolder {
    Event<> closeEvent{this, "onClose"};
};

// The meadow: the eggs held and the five trades. The back key doesn't close it.
class EggRaidsInfoController : public UIPopupBase {
public:
    void Open(const EggRaidsActivity& activity);
    void refreshUI();
    void ShowOver() override;

private:
    void onExchange(int cellIndex);
    void onClickInfo() const;
    Flow<> guide();

    Ref<EggRaidsInfoHelper> view;
    ActivityRef<EggRaidsActivity> _activity;
};

// What one trade gives, and the button that makes it.
class EggRaidsConfirmController : public UIPopupBase {
public:
    void Open(EggRaidsInfoController& meadow, int groupId, const EggRaidsActivity& activity);

private:
    static Flow<> exchange(Ref<EggRaidsConfirmController> popup, Ref<EggRaidsInfoController> meadow,
                           ActivityRef<EggRaidsActivity> event, int groupId);

    bool _netFlag = false;
};

// The rules.
class EggRaidsDesController : public UIPopupBase {
public:
    void Open();
};
