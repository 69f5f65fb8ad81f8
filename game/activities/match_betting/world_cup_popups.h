#pragma once

#include "game/activities/activity_manager.h"
#include "game/ui/ui_popup_base.h"

class WorldCupActivity;
class WorldCupMainController;
struct WorldCupBetHelper;

// A popup about one result of one match. Its request runs for the `ActivityManager`, so that what the server has
// booked arrives whatever becomes of the popup.
class WorldCupGuessPopup : public UIPopupBase {
protected:
    struct Guess {
        ActivityRef<WorldCupActivity> cup;
        Ref<WorldCupMainController> screen;
        int matchId = 0;
        int result = 0;
    } guess;
    bool _netFlag = false;
};

// Chooses the stake and places the bet. Too few gems lead to the store.
class WorldCupBetController : public WorldCupGuessPopup {
public:
    static void createAndPopup(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId,
                               int result);
    void Open(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId, int result);

private:
    void refreshBet(int index);
    void onClickBet();
    static Flow<> place(Ref<WorldCupBetController> popup, Guess guess, int stake);

    Ref<WorldCupBetHelper> view;
    List<std::int32_t> betList;
    int betIndex = 0;
    int _odds = 0;
};

// Shows what a bet has won, and claims it.
class WorldCupClaimController : public WorldCupGuessPopup {
public:
    static void createAndPopup(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId,
                               int result, int returnGems);
    void Open(const WorldCupActivity& cup, WorldCupMainController& screen, int matchId, int result,
              int returnGems);

private:
    void onClaim();
    static Flow<> claim(Ref<WorldCupClaimController> popup, Guess guess);
};
