#pragma once

#include "engine/widgets/widgets.h"
#include "game/activities/boat_race/boat_race_activity.h"
#include "game/ui/ui_popup_base.h"
#include "game/ui/ui_tips_base.h"

// A popup of the race. Its callback runs once: when it is gone or can't open, unless it has handed that on.
class BoatRacePopup : public UIPopupBase {
public:
    using Callback = std::function<void()>;
    void DestroySelf() override;

protected:
    void begin(const BoatRaceActivity& event, Callback callback);
    Callback handOnCallback() { return std::exchange(_callback, {}); }

    ActivityRef<BoatRaceActivity> _activity;

private:
    Callback _callback;
};

// The poster whose button starts a race.
class BoatRaceIntroduceController : public BoatRacePopup {
public:
    static void createAndPopup(const BoatRaceActivity& event, Callback callback);
    void Open(const BoatRaceActivity& event, Callback callback);

private:
    void onClick();
    void onStarted(bool started);
    void onClickInfo();

    Field<Text> timeLabel{this, "timeLabel"};
    Field<Object> infoBtn{this, "infoBtn"};
    Action click{this, "onClick", [this] { onClick(); }};
    Action clickInfo{this, "onClickInfo", [this] { onClickInfo(); }};
    bool starting = false;
};

// The rules, and what attacks, raids and spins bring.
class BoatRaceInfoController : public BoatRacePopup {
public:
    static void createAndPopup(const BoatRaceActivity& event, Callback callback);
    void Open(const BoatRaceActivity& event, Callback callback);

private:
    Field<Object> attackNode{this, "attackNode"}, raidNode{this, "raidNode"}, slotNode{this, "slotNode"};
    Field<Text> attackBetLabel{this, "attackBetLabel"}, attackBlockBetLabel{this, "attackBlockBetLabel"};
    Field<Text> raidBetLabel{this, "raidBetLabel"}, raidPerfectBetLabel{this, "raidPerfectBetLabel"};
    Field<Text> slot3SymbolLabel{this, "slot3SymbolLabel"};
    Action onClose{this, "onClose", [this] {
                       if (_clickFlag) Close();
                   }};
    bool _clickFlag = false;
};

// What a place wins, beside its marker.
class BoatRaceRankRewardTipController : public UITipsBase {
public:
    void Open(const Items& items, Vec3 fromPos, int rank);  // from 1

private:
    Field<Object> rewardTransform{this, "rewardTransform"};
    Field<Text> tipLabel{this, "tipLabel"};
};
