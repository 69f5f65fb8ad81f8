#pragma once

#include "game/activities/activity_manager.h"
#include "game/activities/counting/payout_board.h"
#include "game/rewards/tips/icon_tip.h"
#include "game/ui/ui_popup_base.h"

class TournamentActivity;

// Tells a player who isn't ranked yet how many points that takes.
class TournamentIntroduceController : public UIPopupBase {
public:
    void Open(const TournamentActivity& event);
};

// The payout board of a competition, beside the button that has opened it. Any tap closes it after a second.
class TournamentCommonDesController : public UIPopupBase {
public:
    static void createAndPopup(const ActivityBase& event, Vec3 worldPos);
    void Open(const ActivityBase& event, Vec3 worldPos);

private:
    Field<Object> background{this, "background"};
    Field<CollectInfoBoardHelper> infoNode{this, "infoNode"};
    Action onClickAnywhere{this, "onClickAnywhere", [this] {
                               if (canClose) Close();
                           }};
    bool canClose = false;
};

// What a gift box of the bar holds and the points that it takes, or the grand prize. One shows at a time.
class TournamentCommonRewardTipController : public IconTip {
public:
    static void createAndPopup(const ActivityBase& event, const CollectItem& section, Vec3 worldPos,
                               bool isFinal, float closeTime);
    void Open(const ActivityBase& event, const CollectItem& section, Vec3 worldPos, bool isFinal,
              float closeTime);

private:
    Field<Object> normalNode{this, "normalNode"};
    Field<Object> finalNode{this, "finalNode"};
    Field<Text> collectLabel{this, "collectLabel"};
    Field<Object> rewardNode{this, "rewardNode"};
    Field<Image> activityIcon{this, "activityIcon"};
};
