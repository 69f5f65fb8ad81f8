#pragma once

#include "game/activities/entrances/activity_entrance_controller.h"

class TournamentActivity;
class TournamentProgressController;
struct TournamentEntranceHelper;

// The tournament's icon, with the player's rank. Points fly into it, and a tap opens the ranking.
class TournamentEntranceController : public ActivityEntranceController {
public:
    void setActivity(int id) override;
    void DestroySelf() override;

private:
    TournamentActivity* tournament() const;
    void refreshTime() override;
    void refreshRank();
    void onClick() override;
    Flow<> openTournamentMain(bool firstInRank);  // until it is closed
    Flow<> showActivityAnim() override;

    Ref<TournamentEntranceHelper> holder;
    Ref<TournamentProgressController> progressController;
    int nowRank = 0;  // as shown, 0 for none
    bool rankNetFlag = false;
};
