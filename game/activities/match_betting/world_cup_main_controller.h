#pragma once

#include <array>

#include "game/activities/activity_manager.h"
#include "game/rewards/tips/icon_tip.h"
#include "game/ui/ui_popup_base.h"

class WorldCupActivity;
struct ItemChangeEventParam;
struct WorldCupMainHelper;

// The betting screen: the matches to come, the results, and the player's bets. The back key doesn't close it.
class WorldCupMainController : public UIPopupBase {
public:
    static Ref<WorldCupMainController> createAndPopup(const WorldCupActivity& cup);
    void Open(const WorldCupActivity& cup);
    void ShowOver() override;
    void DestroySelf() override;

    // Its rows ask,
    void onBet(int matchId, int result);
    void onClaim(int matchId, int result, int returnGems);
    // and their popups tell what the event has booked.
    void updateBetInfo();
    void updateClaimStatus();

private:
    enum Tab { Upcoming, Finished, MyBets, TabCount };

    void selectTab(Tab tab);
    Flow<> createFinishedTab();
    void createRows(Tab tab);
    void refreshEmptyTab();
    void refreshRedDot();
    void onWorldCupMatchsUpdate();
    void onItemChanged(const ItemChangeEventParam& param);
    Flow<> guideWorldCup();

    Ref<WorldCupMainHelper> view;
    ActivityRef<WorldCupActivity> _activity;
    Tab _tabType = Upcoming;
    std::array<bool, TabCount> createdList{};
    Routine fetching;  // the finished matches
    Routine guide;
    int betRedDotNum = 0;  // bets placed since their tab was last shown
};

// The rules, over the button that asks for them. One shows at a time.
class WorldCupRuleController : public IconTip {
public:
    static void createAndPopup(const std::string& path, Vec3 worldPos, float heightOffset);
    void Open(Vec3 worldPos, float heightOffset) { OpenBeside(worldPos, heightOffset, rootNode->size()); }
};
